#pragma once
// The terraces that a pool's water has built where it runs over: little basins of pale sinter, each lower than the last. They are
// no higher than a step, and people walk over them.

#include "worldgen/steps/cells.h"

#include <vector>

// A place at the edge of a pool.
struct overflow {
    point at, to_the_land;  // the second one pixel long
    double reach;           // how far its terraces lead away, in pixels
    double sulphur;         // 0 where the water is violet, 1 at a hot spring
};

void draw_sinter(const worldgen::cell_area& view, const std::vector<overflow>& shore);
