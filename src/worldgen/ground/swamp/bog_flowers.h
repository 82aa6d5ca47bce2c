#pragma once

#include "worldgen/steps/cells.h"

class map_generator;

// Flowers of one kind stand in drifts on the swamp's dry land.
void draw_bog_flowers(const map_generator& map, const worldgen::cell_area& view);
