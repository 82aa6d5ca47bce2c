#pragma once
// The crust that the crystal lays over the ground.

#include "worldgen/steps/cells.h"

#include <functional>

class map_generator;

// `is_crust` is asked when a part of the map is first seen.
void draw_crust(const map_generator& map, const worldgen::cell_area& view, const std::function<bool(point place)>& is_crust);
