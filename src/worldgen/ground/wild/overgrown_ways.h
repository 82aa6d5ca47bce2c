#pragma once
// Roads and railways through the wild. Green hangs over their edges in long waves, and here and there a meadow in flower has
// crossed them.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_overgrown_ways(const map_generator& map);

// Has the land grown over a way there? The half cell is one of `glade_land`.
bool is_overgrown_way(const map_generator& map, worldgen::cell half);
