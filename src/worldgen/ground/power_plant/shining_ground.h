#pragma once
// Where the power plant's ground shines by itself at night.

#include "core/geometry.h"

#include <vector>

struct shining_place {
    point place;
    double scale, strength;  // of a round light
    colour tint;
};
std::vector<shining_place> shining_ground_in(const rectangle& area);
