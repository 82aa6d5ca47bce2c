#pragma once
// What people have painted on the squares of the city: a court, a hopscotch and an old crossing.

#include "ground_pattern.h"

#include <array>

// Clear where nothing was painted. It lies on the slabs, below whatever grows there.
canvas paint_on_squares();

// Where children play, their feet have kept the slabs bare. They also draw there (src/worldgen/ground/town/chalk_drawings.cpp).
constexpr std::array<spot, 8> playgrounds{
    {{253, 302}, {80, 352}, {140, 352}, {80, 480}, {140, 480}, {246, 464}, {306, 464}, {416, 160}}};
