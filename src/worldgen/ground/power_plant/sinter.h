#pragma once
// What a pool's water has left where it runs over: a crust of sinter that has broken into flat plates. They are no higher than a
// step, and people walk over them.

#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

// A place at the edge of a pool.
struct overflow {
    point at, to_the_land;  // the second one pixel long
    double reach;           // how far its terraces lead away, in pixels
    double sulphur;         // 0 where the water is violet, 1 at a hot spring
};

void draw_sinter(const map_generator& map, const worldgen::cell_area& view, const std::vector<overflow>& shore);
