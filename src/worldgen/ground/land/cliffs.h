#pragma once
// The tiles of rock, which of its cells show its front, and where a front meets a flank.

#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

namespace worldgen {

namespace rock_tiles {
// clang-format off
enum : tile {
    back_left = 1, back, back_right, top, side_left, behind_back, side_right, side_right_ends,
    upper_front_left, upper_front, upper_front_right, side_left_ends,
    front_left, front, front_right,
    side_right_begins, side_left_begins,
};
// clang-format on
}

inline bool is_rock(const map_generator& map, cell c) { return map.grid_tile.get(c) == wall && !map.is_water(c); }
inline bool is_cliff_front(const map_generator& map, cell c)
{
    return is_rock(map, c) && is_rock(map, c + cell{0, -1}) && map.is_walkable(c + cell{0, 1});
}
// The rock goes on towards the viewer here, with a front beside it. The ground shows between the two, since the flank is ragged.
inline bool is_cleft(const map_generator& map, cell c)
{
    return is_rock(map, c) && !is_cliff_front(map, c)
        && (is_cliff_front(map, c + cell{-1, 0}) || is_cliff_front(map, c + cell{1, 0}));
}

}
