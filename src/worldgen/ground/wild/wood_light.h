#pragma once
// Light and shade in the woods: the ground below a stand is dark and cool, and the sun falls into the clearings.

#include "core/geometry.h"
#include "engine/graphics/draw.h"

class map_generator;

// Lies over the ground, with an edge of leaves and flecks of sun.
void draw_wood_light(const map_generator& map);

// The tint of a crown. A stand is bright where it opens towards the upper left, and dark in its heart and on the far side.
colour light_on_crown(point foot, bool is_poisoned);
