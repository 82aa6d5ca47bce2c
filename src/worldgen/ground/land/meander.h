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

// A place a little beside this one. Where land is asked for there, its edges wander and never run straight down a view.
inline point wandering(point at)
{
    constexpr double far = 26, little = 17;
    const point bend{meander(at * 0.7), meander({at.y * 0.8, at.x * 0.8})},
        bay{meander(at * 2), meander({at.y * 2.2, at.x * 2.2})};
    return at + bend * far + bay * little;
}
