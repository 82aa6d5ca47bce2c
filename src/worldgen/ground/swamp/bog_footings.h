#pragma once
// Whatever stands about in the swamp has sunk in: wet soil, cushions of moss and sedge lie around its foot.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_bog_footings(const map_generator& map, const worldgen::cell_area& view);
