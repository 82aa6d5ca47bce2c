/*
 * Floods outwards from the train's stop over walkable cells that no solid blocks, so the solids
 * must exist before a walking_range is built.
 */
#include "worldgen/steps/walking_range.h"

#include "engine/space/paths.h"
#include "world/families.h"
#include "worldgen/map_generator.h"

namespace worldgen {

cell train_stop_of(const map_generator& map) { return {map.train_stop_x * tiles_a_way, map.train_stop_y * tiles_a_way}; }

walking_range::walking_range(const map_generator& map)
    : reached(map.grid_tile_w, map.grid_tile_h, false, false), farthest(train_stop_of(map))
{
    path_grid ways(map.plan.area_width, map.map_height);
    ways.block_kind(family::solid);
    std::vector<cell> queue;
    const auto visit = [&](cell c) {
        if (reached.get(c) || !map.is_walkable(c) || !ways.is_free(c.column, c.row))
            return;
        reached.set(c, true);
        // The queue is read in the order it is filled, so cells come in by growing distance and
        // the last one accepted is the farthest. If none is accepted, farthest stays at the stop.
        queue.push_back(farthest = c);
    };
    each_cell(area_of(farthest, tiles_a_way, tiles_a_way), visit);
    for (std::size_t next = 0; next < queue.size(); ++next)
        for (const cell heading : headings)
            visit(queue[next] + heading);
}

}
