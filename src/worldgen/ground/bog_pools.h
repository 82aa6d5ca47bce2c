#pragma once
// Shallow pools of brown water wind through the swamp's floating moss and join. One walks through them, and only sees them.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_bog_pools(const map_generator& map, const worldgen::cell_area& view);
