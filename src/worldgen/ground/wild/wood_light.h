#pragma once
// Light and shade in the woods: the ground below a stand is dark and cool, and the sun falls into the clearings.

#include "core/geometry.h"
#include "engine/graphics/draw.h"
#include "worldgen/steps/cells.h"

class map_generator;

// How much sun reaches the upper left corner of a cell, from 0 in the shade to 1.
double sun_on(const map_generator& map, worldgen::cell c);

// Lies over the ground, with an edge of leaves and flecks of sun.
void draw_wood_light(const map_generator& map);

// The tint of a crown. A stand is bright where it opens towards the upper left, and dark in its heart and on the far side.
colour light_on_crown(point foot, bool is_poisoned);
