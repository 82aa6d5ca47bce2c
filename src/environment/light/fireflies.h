#pragma once
// Fireflies dance over open land, ponds and woods in clear, warm nights. They light the ground a little and show nobody.

#include "core/geometry.h"

#include <vector>

std::vector<point> swarms_around(const rectangle& area);  // their middles

void draw_fireflies(double strength);  // over the dark
