#pragma once
// Where it always rains, water stands in the ruts of roads and parking spaces and mirrors the sky. In other places the crystal
// has burst them.

#include "core/geometry.h"

#include <vector>

class map_generator;

void draw_wet_roads(const map_generator& map);

// Its veins light the road in the dark.
std::vector<point> shining_veins_in(const rectangle& area);
