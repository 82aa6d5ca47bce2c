#pragma once
// Light and shade over wild land with glades: the sun falls into one clearing a view, around its scene, and the rest lies in cool
// shade.

#include "core/geometry.h"
#include "engine/graphics/draw.h"

class map_generator;

// How much sun falls on a place, from 0 to 1. It falls around the scenes and, in the camp, along streams of flowers.
double sun_on_meadow(point place);

// What becomes of the tint of whatever stands at a place. The ground has the same light.
colour in_light_of_meadow(colour tint, point place);

// The same for grass that grows from the land over yards and ways, so that nothing parts the two.
colour in_light_of_land(const map_generator& map, colour tint, point place);

// Lies over the ground, with an edge of leaves.
void draw_meadow_light(const map_generator& map);
