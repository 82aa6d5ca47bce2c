/*
 * Blocks the ground that can't be walked in the room's path grid, copies the result into
 * `grid_motion`, and then keeps the two in step by writing each later change to both.
 */
#include "worldgen/motion_grid.h"

#include "engine/space/paths.h"
#include "environment/hazards/anomalies.h"
#include "world/families.h"
#include "world/room_services.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

using namespace worldgen;

static_assert(tile_size == path_grid::cell_size);

void make_motion_grid()
{
    path_grid& grid_move = *room_path_grid();
    grid_move.block_kind({family::solid, family::solid_can_see});
    if (const map_generator* map = raid_map())
        each_cell(whole(map->grid_indoor), [&](cell c) {
            // Rows numbered below `grid_tile_h` are judged by walkability; from there on lie the
            // interiors, where a cell without floor is closed.
            const bool closed =
                c.row < map->grid_tile_h ? !map->is_walkable(c) : map->layer_tileset_floor_indoor->get(c) == void_tile;
            if (closed)
                grid_move.block_cell(c.column, c.row);
        });
    // Taken after the blocking above, or the closed cells would be missing from the copy.
    this_room().grid_motion = grid_move.motion_grid();
    anomaly_grid_block_all();
}

void block_motion_cell(point at)
{
    const auto [column, row] = cell_at(at);
    this_room().grid_motion.set(column, row, -1);
    if (path_grid* grid_move = room_path_grid())
        grid_move->block_cell(column, row);
}

void free_motion_cell(point at)
{
    const auto [column, row] = cell_at(at);
    this_room().grid_motion.set(column, row, 0);
    if (path_grid* grid_move = room_path_grid())
        grid_move->free_cell(column, row);
}

void free_motion_cells(const rectangle& box)
{
    // Right and bottom edges are excluded: a box two tiles wide and one high frees two cells.
    for (double y = box.top; y < box.bottom; y += tile_size)
        for (double x = box.left; x < box.right; x += tile_size)
            free_motion_cell({x, y});
}
