#pragma once
// What people have painted on the squares of the city, and their children have drawn with chalk.

#include "ground_pattern.h"

#include <array>

// Clear where nothing was painted. It lies on the slabs, below whatever grows there.
canvas paint_on_squares();

// Where children have drawn, their feet have kept the slabs bare.
constexpr std::array<spot, 5> playgrounds{{{253, 302}, {77, 353}, {80, 480}, {130, 484}, {262, 466}}};
