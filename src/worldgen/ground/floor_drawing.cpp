#include "worldgen/ground/floor_drawing.h"

#include "engine/graphics/draw.h"
#include "world/seeds.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <array>

using namespace worldgen;

namespace {

// The pictures hang over into their neighbours' cells; the map's outermost cells show none.
cell_area cells_in_view(const map_generator& map)
{
    const rectangle view = visible_area();
    const cell first = cell_at({view.left, view.top}), last = cell_at({view.right, view.bottom});
    return {std::max(first.column - 1, 1), std::max(first.row - 1, 1), std::min(last.column + 1, map.grid_tile_w - 2),
        std::min(last.row + 1, map.grid_tile_h - 2)};
}

// A cell's variants hang on the map and the cell alone, so they are the same in every frame.
random_source looks_of(cell c) { return random_source(map_seed() + std::uint32_t(c.row << 16 | c.column)); }

void draw_at(sprite_id picture, cell c) { draw_sprite(picture, 0, c.corner().x, c.corner().y); }

// Mirrored and moved a little, so that the edge of a patch doesn't repeat with every cell.
void draw_ragged(sprite_id picture, cell c, random_source& looks)
{
    const point flip{looks.chance(50) ? -1.0 : 1.0, looks.chance(50) ? -1.0 : 1.0};
    const point middle = c.middle() + point{double(looks.whole(-2, 2)), double(looks.whole(-2, 2))};
    draw_sprite(picture, 0, middle.x - flip.x * tile_size / 2, middle.y - flip.y * tile_size / 2, flip.x, flip.y);
}

}

void draw_floor_detail(const map_generator& map)
{
    // By floor_kind.
    const std::array<sprite_id, 10> pictures{"s_floor_dirt", no_sprite, "s_floor_grass_desert", no_sprite, "s_floor_dirt_swamp",
        "s_floor_grass2", "s_floor_dirt2", "s_floor_foglie", "s_floor_dirt_rad", "s_floor_grass_forest_2"};
    const std::array<sprite_id, 3> slabs{"s_floor_concrete", "s_floor_concrete2", "s_floor_concrete3"};
    const sprite_id crack("s_floor_concrete4");
    each_cell(cells_in_view(map), [&](cell c) {
        const floor_kind kind = map.grid_floor2.get(c.column, c.row);
        random_source looks = looks_of(c);
        if (kind == floor_kind::concrete) {
            draw_at(slabs[looks.chance(50) ? 0 : looks.chance(50) ? 1 : 2], c);
            if (looks.chance(3))
                draw_at(crack, c);
        } else if (std::size_t(kind) < pictures.size() && pictures[std::size_t(kind)]) {
            draw_ragged(pictures[std::size_t(kind)], c, looks);
        }
    });
}

void snow_draw::on_draw() const
{
    const map_generator* map = raid_map();
    if (!map || !map->can_draw_surface_snow)
        return;
    const std::array<sprite_id, 4> drifts{"s_floor_snow_1", "s_floor_snow_2", "s_floor_snow_3", "s_floor_snow_4"};
    each_cell(cells_in_view(*map), [&](cell c) {
        if (!map->grid_snow.get(c.column, c.row))
            return;
        random_source looks = looks_of(c);
        draw_ragged(drifts[looks.chance(30) ? 1 : looks.chance(30) ? 2 : looks.chance(5) ? 3 : 0], c, looks);
    });
}
