#pragma once

#include "core/random.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/steps/cells.h"

class map_generator;

// Flowers of one kind stand in drifts on the swamp's dry land.
void draw_bog_flowers(const map_generator& map, const worldgen::cell_area& view);

// A single cushion. `kind` and `size` are those of bog_flower_pictures.h.
laid_picture bog_cushion(int kind, int size, point at, random_source& looks);
