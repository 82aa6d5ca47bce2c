#pragma once
// Terraces of sinter that the water has left on the shores of pools and lakes. They are steps of a finger's height, so that
// people walk over them.

#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

// What is violet at a basin has the colours of sulphur at a hot spring.
struct tones_of_pools {
    colour violet, sulphur;

    colour at(double share_of_sulphur) const { return mix_colours(violet, sulphur, share_of_sulphur); }
};

// A place at the edge of the water, from which terraces spread over the land.
struct shore {
    point at, to_the_land;  // the latter is a direction
    double reach;           // in pixels
    double sulphur;         // 0 where the water is violet, 1 at a hot spring
};

void draw_sinter_terraces(const map_generator& map, const worldgen::cell_area& view, const std::vector<shore>& shores);
