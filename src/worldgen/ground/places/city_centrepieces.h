#pragma once
// The middle of the city's squares and lawns. Plants or feet have taken a part of most figures.

#include "worldgen/ground/places/centrepiece_parts.h"

// What lies in a stretch of the city. `number` is its place among all stretches.
centrepiece lay_in_the_city(const map_generator& map, worldgen::cell number);
