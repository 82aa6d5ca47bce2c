#pragma once
// The power plant's shining pools, violet basins and turquoise springs. The crystal has melted them out of the ground.

#include "engine/graphics/draw.h"
#include "worldgen/ground/power_plant/pool_depths.h"

#include <vector>

class map_generator;

// `is_soaked` is asked when a part of the map is first seen.
void draw_crystal_pools(const map_generator& map, const worldgen::cell_area& view, const pool_test& is_soaked);

// 0 outside the pools, 1 at their edge. Only what has been drawn counts.
int depth_of_crystal_pool(point place);
bool is_dry_crystal_pool(point place);  // whose water has left plates of crust
// The same, wherever it is.
int depth_of_crystal_pool(point place, const pool_test& is_soaked);

// Places from which the light of the pools spreads in the dark. Those that haven't been seen have none.
std::vector<point> glows_of_pools_in(const rectangle& area);

// The glowing places at the bottom of the pools.
std::vector<point> hearts_of_pools_in(const rectangle& area);

// Basins shine violet, springs turquoise.
colour light_of_pool_at(point place);
