#pragma once
// Walks of planks that fishermen have laid over the swamp's soft land, from hut to hut. They have sunk in, broken up and grown
// over, and lie flat on the soil, so that nobody is stopped by them.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_boardwalks(const map_generator& map, const worldgen::cell_area& view);
