#pragma once
// What people have left in the meadows: the railway and the mills around the works, and gardeners in the park of the mall.

#include "worldgen/ground/places/centrepiece_parts.h"

// What lies in a stretch of such a map. `number` is its place among all stretches.
centrepiece lay_on_meadows(const map_generator& map, worldgen::cell number);

constexpr int length_of_siding = 13;  // cells from the middle of a turntable, farther than anything else reaches

// On the widest lawns of the works, people have played football.
bool lies_on_a_football_field(const map_generator& map, worldgen::cell c);
