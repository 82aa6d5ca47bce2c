#pragma once
// What is rare keeps its distance from its like, so that a view has one.

#include "core/geometry.h"

#include <algorithm>
#include <cmath>
#include <vector>

// Takes the place if none of those taken lies within an ellipse that reaches `around` to each side.
inline bool takes_place_apart(std::vector<point>& taken, point place, point around)
{
    const bool is_free = std::ranges::none_of(
        taken, [&](point other) { return std::hypot((other.x - place.x) / around.x, (other.y - place.y) / around.y) < 1; });
    if (is_free)
        taken.push_back(place);
    return is_free;
}
