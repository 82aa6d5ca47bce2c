#pragma once
// The crust that the crystal lays over the ground.

#include "worldgen/steps/cells.h"

#include <functional>
#include <vector>

class map_generator;

// `is_crust` is asked when a part of the map is first seen.
void draw_crust(const map_generator& map, const worldgen::cell_area& view, const std::function<bool(point place)>& is_crust);

// Places in the pools that have been seen, from which their light spreads; `depth` goes from 2 to 4.
struct crust_glow {
    point place;
    int depth = 0;
};
std::vector<crust_glow> crust_glows_in(const rectangle& area);
