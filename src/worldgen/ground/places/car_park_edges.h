#pragma once

#include "worldgen/steps/cells.h"

class map_generator;

bool is_bed_in_a_car_park(worldgen::cell c);  // in one of its bays

// Islands of flowers in the bays of car parks, and the kerb around those of the mall. Grass has crept over it in long waves, so
// that they don't end along a ruler.
void draw_car_park_edges(const map_generator& map);
