#pragma once

#include "worldgen/steps/cells.h"

class map_generator;

// The carpet of moss on the swamp's lawns, in the light that falls on them.
void draw_moss(const map_generator& map, const worldgen::cell_area& view);
