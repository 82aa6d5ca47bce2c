#pragma once
// The grass that stands high around the mall's clearings and on the meadows in its car parks. It covers the ground in waves, and
// paths lead through it.

#include "worldgen/steps/cells.h"

#include <vector>

class map_generator;

struct high_tuft {
    point foot;
    int frame;  // of `s_grass_high`
};

// All of a map, which depends on its seed alone. Some of it lies where nothing can grow, as that takes long to find out: whoever
// draws it asks `takes_high_grass` about those in view.
std::vector<high_tuft> high_grass_on(const map_generator& map);
bool takes_high_grass(const map_generator& map, point foot);
