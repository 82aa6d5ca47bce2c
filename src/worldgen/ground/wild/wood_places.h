#pragma once
// The places that lead the eye through the dense wood on the rock: a mighty old tree, a misty hollow with silver trees, and a gap
// through which the light falls.

#include "core/geometry.h"

#include <vector>

class map_generator;

enum class wood_place { mighty_tree, misty_hollow, sunny_gap };

struct place_in_wood {
    wood_place kind;
    point middle;  // the foot of the mighty tree
    int variant;
};

std::vector<place_in_wood> places_in_wood(const map_generator& map);
