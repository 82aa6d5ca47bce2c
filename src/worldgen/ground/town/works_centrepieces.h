#pragma once
// What the railway and the mills have left in the meadows around the works.

#include "worldgen/ground/centrepiece_parts.h"

// What lies in a stretch of the industrial area. `number` is its place among all stretches.
centrepiece lay_by_the_works(const map_generator& map, worldgen::cell number);

constexpr int length_of_siding = 13;  // cells from the middle of a turntable, farther than anything else reaches
