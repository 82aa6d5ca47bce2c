#pragma once

#include "worldgen/ground/land/greenery.h"
#include "worldgen/steps/cells.h"

class map_generator;

// Moss and flowers have crept over the swamp's railway from both sides, and in places all across it.
greenery moss_on_rails(const map_generator& map, const worldgen::cell_area& view);
