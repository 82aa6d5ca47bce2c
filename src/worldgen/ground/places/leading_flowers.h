#pragma once
// Which flowers lead in a part of a map with glades, so that one sees few kinds together.

#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/places/meadow_scenes.h"

// The flowers of a scene's colour, and the largest of their sizes.
struct flowers_of_a_colour {
    flower_field::bloom kind;
    int largest;
};
flowers_of_a_colour flowers_in(leading_colour colour);

// The kind that leads on the mall's land, which is the same one for several views.
flower_field::bloom bloom_that_leads(point place);

// The first of the three frames of `s_floor_flower_field` with the flowers that grow around a place.
int flowers_that_lead(point place);
