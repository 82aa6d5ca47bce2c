#pragma once
// Drifts of heather, cotton grass and asphodel on the swamp's dry land.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_bog_flowers(const map_generator& map, const worldgen::cell_area& view);
