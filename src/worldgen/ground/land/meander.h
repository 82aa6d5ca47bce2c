#pragma once
// Bends the straight lines of the map's grids when they are drawn. It only changes how a map looks.

#include "core/geometry.h"
#include "world/seeds.h"

#include <cmath>

// A number from -1 to 1 that changes smoothly over some cells.
inline double meander(point at)
{
    const double shift = map_seed() % 64;
    return 0.6 * std::sin(at.x / 23 + at.y / 37 + shift) + 0.4 * std::sin(at.y / 15 - at.x / 19 + 2 * shift);
}
