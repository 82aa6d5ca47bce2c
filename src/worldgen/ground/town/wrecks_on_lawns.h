#pragma once
// How cars and buses have come to stand on the city's lawns, and what has grown around them since.

#include "worldgen/steps/cells.h"

class map_generator;

void draw_wrecks_on_lawns(const map_generator& map, const worldgen::cell_area& view);
