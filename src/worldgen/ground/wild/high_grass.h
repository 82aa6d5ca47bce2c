#pragma once
// The grass that stands high around the mall's clearings. It covers the ground in waves, and paths lead through it.

#include "core/geometry.h"

#include <vector>

class map_generator;

struct high_tuft {
    point foot;
    int frame;  // of `s_grass_high`
};

// All of it, depending on the map's seed alone. Some milliseconds are spent on it once for a raid.
std::vector<high_tuft> high_grass_on(const map_generator& map);

// How much of the ground at a place lies in its shade, from 0 to 1.
double shade_of_high_grass(const map_generator& map, point place);
