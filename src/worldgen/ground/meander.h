#pragma once
// What bends the straight lines of the map's grids when they are drawn. Looks only.

#include "core/geometry.h"
#include "world/seeds.h"

#include <cmath>

// From -1 to 1, changing over some cells.
inline double meander(point at)
{
    const double shift = map_seed() % 64;
    return 0.6 * std::sin(at.x / 23 + at.y / 37 + shift) + 0.4 * std::sin(at.y / 15 - at.x / 19 + 2 * shift);
}
