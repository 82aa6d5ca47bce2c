#pragma once
// What one remembers a wide yard of the works by: a sign as large as a lorry, a field of grain, an overgrown siding.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_yard_composition(const map_generator& map);
bool lies_on_a_yard_figure(const map_generator& map, worldgen::cell c);
