#pragma once
// What lies and grows flat on the soil: pale trails, grass, flowers and ferns, and the litter below trees.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_undergrowth(const map_generator& map, const worldgen::cell_area& view);

// In the industrial area, leaves and needles also lie on what has grown over yards and roads, so they are drawn after it.
void draw_litter_on_yards(const map_generator& map);
