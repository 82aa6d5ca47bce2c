#pragma once
// The sidings of the works. Nothing runs on them any more, and willowherb has come up between their rails.

#include "worldgen/steps/cells.h"

class map_generator;

// One that lies across a yard, as wide as a view. There is none beside the tracks that belong to a building.
void draw_siding(const map_generator& map, const worldgen::cell_area& view, worldgen::cell middle);
void draw_flowers_on_tracks(const map_generator& map, const worldgen::cell_area& view);
