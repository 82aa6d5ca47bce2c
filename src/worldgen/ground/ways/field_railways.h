#pragma once
// Rusty narrow-gauge rails, on which trolleys once ran from works to works. They lead through the meadows, and here and there
// grass has closed over them.

#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

void add_field_railways(const map_generator& map, const worldgen::cell_area& view, std::vector<laid_picture>& laid);
