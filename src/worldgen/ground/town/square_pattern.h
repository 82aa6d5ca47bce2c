#pragma once
// Where the pattern of the city's paving (s_floor_setts) shows slabs alone, so that something else may lie on them.

#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>

inline bool is_plain_paving(worldgen::cell c)
{
    constexpr int side = 32, reach = 1;
    // The rails, the walk of bricks, two sunken beds, hopscotch and a child's drawing.
    constexpr std::array<worldgen::cell_area, 6> figures{
        {{17, 0, 24, 31}, {0, 21, 31, 27}, {11, 1, 18, 3}, {27, 12, 29, 20}, {15, 15, 16, 22}, {2, 14, 5, 15}}};
    const worldgen::cell own{c.column % side, c.row % side};
    return std::ranges::none_of(
        figures, [&](const worldgen::cell_area& figure) { return figure.grown(reach).contains(own); });
}
