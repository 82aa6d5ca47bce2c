#pragma once
// Smooth hills out of chance. Whatever differs from place to place follows contour lines of its own hills.

#include "core/geometry.h"
#include "core/grid.h"
#include "world/seeds.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace worldgen {

// From 0 to 1, unrelated from one lattice point to the next.
inline double height_of(int column, int row, std::uint32_t seed)
{
    std::uint32_t bits = std::uint32_t(column) * 0x9e3779b1u ^ (std::uint32_t(row) + seed) * 0x85ebca77u;
    bits = (bits ^ bits >> 16) * 0x7feb352du;
    bits = (bits ^ bits >> 15) * 0x846ca68bu;
    return (bits ^ bits >> 16) / 4294967296.0;
}

// How high the hills with a number are, from 0 to 1. They lie `size` pixels apart. New ones take the next number: 0 to 48 are in
// use, some below 20 by two hills of different sizes.
inline double hills(point place, double size, std::uint32_t number)
{
    const auto ease = [](double share) { return share * share * (3 - 2 * share); };
    const std::uint32_t seed = map_seed() + number;
    const int column = cell_of(place.x, size), row = cell_of(place.y, size);
    const double across = ease(place.x / size - column), down = ease(place.y / size - row);
    const double above = std::lerp(height_of(column, row, seed), height_of(column + 1, row, seed), across);
    const double below = std::lerp(height_of(column, row + 1, seed), height_of(column + 1, row + 1, seed), across);
    return std::lerp(above, below, down);
}

// The hills have straight flanks along their lattice. The lattice is turned against the map's cells, so that nobody notices
// them.
constexpr point turned(point p, double sine) { return {0.9 * p.x - sine * p.y, sine * p.x + 0.9 * p.y}; }

// How thickly something grows that stands in drifts some 100 px wide, from 0 to 1. They begin where the land is higher than
// `bare`, and are thickest from `full` on.
inline double thickness_in_drifts(point place, double bare, double full)
{
    const double broad = hills(turned(place, -0.5), 130, 11), narrow = hills(turned(place, 0.25), 30, 12);
    return std::clamp((0.8 * broad + 0.2 * narrow - bare) / (full - bare), 0.0, 1.0);
}

}
