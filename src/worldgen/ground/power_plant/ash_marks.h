#pragma once
// What draws the eye on the power plant's open land: a crater, a star of glowing cracks, a ring of mushrooms and others.
// There is one at most in a view.

#include "worldgen/ground/power_plant/pool_depths.h"

#include <vector>

void draw_ash_marks(const map_generator& map, const pool_test& is_soaked);

// The middles of craters and stars, which light the ground in the dark.
std::vector<point> shining_marks_in(const rectangle& area);
// The same for rings of mushrooms, whose light is turquoise.
std::vector<point> mushroom_rings_in(const rectangle& area);
