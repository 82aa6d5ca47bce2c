#pragma once
// Which cells of the rock show its front, and where a front meets a flank.

#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

namespace worldgen {

inline bool is_rock(const map_generator& map, cell c)
{
    return map.grid_tile.get(c.column, c.row) == wall && !map.is_water(c.column, c.row);
}
inline bool is_cliff_front(const map_generator& map, cell c)
{
    return is_rock(map, c) && is_rock(map, c + cell{0, -1}) && map.is_walkable(c.column, c.row + 1);
}
// The rock goes on towards the viewer here, with a front beside it. The ground shows between the two, since the flank is ragged.
inline bool is_cleft(const map_generator& map, cell c)
{
    return is_rock(map, c) && !is_cliff_front(map, c)
        && (is_cliff_front(map, c + cell{-1, 0}) || is_cliff_front(map, c + cell{1, 0}));
}

}
