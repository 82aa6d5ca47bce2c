#pragma once
// Small, wet cobbles that the water has washed up on the shores of pools and lakes. People step over them.

#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

// Stones lie around a place at the edge of the water.
struct shore {
    point at;
    double reach;    // in pixels
    double sulphur;  // 0 where the water is violet, 1 at a hot spring
};

void draw_cobbles(const map_generator& map, const worldgen::cell_area& view, const std::vector<shore>& shores);
