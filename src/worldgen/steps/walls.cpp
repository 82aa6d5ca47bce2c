// The rock between the clearings: its cells, its tiles and the solids along its edge.

#include "engine/world/layers.h"
#include "world/families.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/steps.h"

#include <string>

namespace worldgen {

namespace {

using namespace rock_tiles;

// One layer for each row of cells, so that walls sort in depth with whoever walks before and behind them. Each holds its own row
// and the one below, where the front of the wall stands.
class rock_layers {
public:
    explicit rock_layers(const map_generator& map)
    {
        const sprite_id tile_set(map.plan.area_tileset_wall);
        for (int row = 0; row < map.grid_tile_h; ++row) {
            const std::string layer = "wall_row_" + std::to_string(row);
            create_layer(layer, -(row + 2) * tile_size);
            rows_.push_back(&create_tile_map(layer, cell{0, row}.corner(), tile_set, tile_size, map.grid_tile_w, 2));
        }
    }

    void set(cell c, tile own_row) const
    {
        if (c.row >= 0)
            rows_[c.row]->set(c.column, 0, own_row);
    }
    void set_front(cell foot, tile upper, tile lower) const
    {
        if (foot.row == 0)
            return set(foot, lower);
        rows_[foot.row - 1]->set(foot.column, 0, upper);
        rows_[foot.row - 1]->set(foot.column, 1, lower);
    }

private:
    std::vector<tile_map*> rows_;
};

// Rock with floor on one side only: `side` is 1 for the right, -1 for the left.
void tile_flank(const map_generator& map, const rock_layers& layers, cell c, int side)
{
    const bool right = side > 0;
    const tile flank = right ? side_right : side_left;
    layers.set(c, map.is_walkable(c + cell{side, 1}) ? flank : right ? side_right_ends : side_left_ends);
    if (map.is_walkable(c + cell{side, -1}))
        return;
    layers.set(c + cell{0, -1}, flank);
    layers.set(c + cell{0, -2}, right ? side_right_begins : side_left_begins);
}

void tile_rock(const map_generator& map, const rock_layers& layers, cell c)
{
    const neighbours floor(c, [&](cell near) { return map.is_walkable(near); });
    if (floor.down) {
        const int side = floor.right ? 1 : floor.left ? -1 : 0;
        layers.set_front(c, upper_front + side, front + side);
    } else if (floor.left && floor.right) {
        return;
    } else if (floor.up) {
        const int side = floor.right - floor.left;
        layers.set(c + cell{0, -1}, back + side);
        layers.set(c, behind_back + side);
    } else if (floor.left || floor.right) {
        tile_flank(map, layers, c, floor.right - floor.left);
    } else {
        layers.set(c, top);
    }
}

}

void dalla_griglia_map_alla_griglia_tile(map_generator& map)
{
    each_cell(whole(map.grid_map), [&](cell coarse) {
        if (map.grid_map.get(coarse) == walkable)
            fill(map.grid_tile, block_of(coarse, 2), walkable);
    });
}

void autotiling_terrain(map_generator& map)
{
    if (!map.plan.has_walls)
        return;
    const rock_layers layers(map);
    // Cells write into the rows above them, and the lower cell has the last word.
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (!map.is_walkable(c))
            tile_rock(map, layers, c);
    });
}

void create_solid(map_generator& map)
{
    constexpr int ring = map_generator::offset_solid_dai_margini;
    const auto is_floor = [&](cell c) { return map.is_walkable(c); };
    each_cell(whole(map.grid_tile).grown(-1), [&](cell c) {
        const bool closes_map =
            c.column == ring || c.column == map.grid_tile_w - ring || c.row == ring || c.row == map.grid_tile_h - ring;
        if (closes_map || (map.plan.has_walls && !is_floor(c) && neighbours(c, is_floor).any()))
            create(family::solid, c.corner());
    });
}

}
