#pragma once
// Where the pattern of the city's paving (s_floor_setts) shows slabs alone, so that something else may lie on them.

#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

constexpr double size_of_squares = 512;  // px, after which the pattern repeats

// How far the tram's track lies from the left edge of the pattern, at each row of it.
inline double middle_of_the_tram(double row)
{
    const double turn = 2 * std::numbers::pi * row / size_of_squares;
    return 330 + 30 * std::sin(turn + 2.1) + 9 * std::sin(3 * turn + 2.1);
}

inline bool lies_on_the_tram(point place)
{
    constexpr double half_a_track = 17;
    const double from_left = place.x - std::floor(place.x / size_of_squares) * size_of_squares;
    return std::abs(from_left - middle_of_the_tram(place.y)) < half_a_track;
}

inline bool is_plain_paving(worldgen::cell c)
{
    constexpr int side = 32;
    constexpr std::array<worldgen::cell_area, 11> figures{{
        {20, 0, 24, 3}, {18, 4, 22, 11}, {17, 12, 20, 17}, {18, 18, 22, 23}, {20, 24, 23, 31},  // rails
        {0, 24, 13, 26}, {14, 22, 19, 25}, {20, 21, 27, 24}, {28, 23, 31, 26},                  // a walk of bricks
        {11, 1, 18, 3}, {27, 12, 29, 20},                                                       // sunken beds
    }};
    const worldgen::cell own{c.column % side, c.row % side};
    return std::ranges::none_of(figures, [&](const worldgen::cell_area& figure) { return figure.contains(own); });
}
