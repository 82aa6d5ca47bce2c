#pragma once
// Between the scenes of the camp's and the forest's meadows, low flowers run through the grass in long, winding streams, and the
// sun lies on them.

#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

// How much of the sun lies on a place beside a stream, from 0 to 1.
double sun_along_streams(point place);

void add_flower_streams(const map_generator& map, const worldgen::cell_area& view, std::vector<laid_picture>& laid);
