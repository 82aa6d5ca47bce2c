#pragma once
// Shallow pools wind through the swamp's floating moss and join, and cushions of golden moss rise between them.
// One walks over all of it, and only sees it.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_bog_pools(const map_generator& map, const worldgen::cell_area& view);
bool lies_in_a_bog_pool(const map_generator& map, point place);
