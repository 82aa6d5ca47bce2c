#pragma once
// The grass that stands high around the mall's clearings and on the meadows in its car parks. It covers the ground in waves, and
// paths lead through it.

#include "core/geometry.h"

#include <vector>

class map_generator;

struct high_tuft {
    point foot;
    int frame;  // of `s_grass_high`
};

// All of a map, which depends on its seed alone.
std::vector<high_tuft> high_grass_on(const map_generator& map);
