/*
 * Finds a random open cell by drawing cells and testing them, up to 50000 times, and answers with
 * its middle and its place in the grid.
 */
#include "worldgen/free_spot.h"

#include "worldgen/map_generator.h"
#include "worldgen/objects/decor.h"
#include "worldgen/steps/cells.h"

using namespace worldgen;

std::optional<free_spot> get_random_free_spot()
{
    constexpr int margin = 10;
    const map_generator* map = raid_map();
    if (!map)
        trace_error("get_random_free_spot: there is no map_generator");
    for (int tries = 0; tries < 50000; ++tries) {
        const cell c = draw_cell({margin, margin, map->grid_tile_w - margin, map->grid_tile_h - margin});
        const point corner = c.corner();
        // The box ends one pixel short of the next cell, so decor that only begins there does not
        // count.
        if (map->is_walkable(c) && map->grid_building.get(c) == vacant && !map->grid_prevent_spawn.get(c)
            && !decor_stands_in({corner.x, corner.y, corner.x + tile_size - 1, corner.y + tile_size - 1}))
            return free_spot{c.middle().x, c.middle().y, c.column, c.row};
    }
    return std::nullopt;
}
