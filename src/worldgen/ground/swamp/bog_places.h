#pragma once

#include "worldgen/steps/cells.h"

class map_generator;

// Most views of the swamp have a spring, a sunken punt full of water lilies, a spiral of stones or a ring of toadstools.
void draw_bog_places(const map_generator& map, const worldgen::cell_area& view);
