#pragma once
// The light on the swamp's lawns. It falls slowly from bright to dark green, so that each view has a sunny side and a shady one.

#include "core/geometry.h"
#include "worldgen/steps/cells.h"

class map_generator;

// From 0 in the shade to 1 in the sun. Moss, soil and flowers all ask here.
double sun_on_moor(point place);

colour tint_of_moor(point place);

void draw_moss(const map_generator& map, const worldgen::cell_area& view);
