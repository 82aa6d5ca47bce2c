#pragma once
// Tests of the ground that the steps make before they put something on it.

#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

namespace worldgen {

// The cell and its four neighbours can be walked.
inline bool is_clear_of_walls(const map_generator& map, cell c)
{
    return map.is_walkable(c) && neighbours(c, [&](cell near) { return map.is_walkable(near); }).all();
}

// No cell of the area is built on, reserved or under water.
inline bool is_vacant_and_dry(const map_generator& map, const cell_area& area)
{
    return !holds(map.grid_building, area, occupied) && !holds(map.grid_building, area, reserved)
        && !holds(map.grid_water, area, water);
}

}
