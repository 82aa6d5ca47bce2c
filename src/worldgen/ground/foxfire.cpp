/*
 * Finds places for glowing fungi in the swamp and draws those around the view. The map is divided
 * into boxes, and the corner of a box seeds both the spot and the roll for it. A place therefore
 * doesn't depend on the area that was asked for.
 */
#include "worldgen/ground/foxfire.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

using namespace worldgen;

// Gives an empty list without a map or outside the swamp. The boxes searched go one beyond the
// area on each side, so some places may lie outside it.
std::vector<point> foxfire_around(const rectangle& area)
{
    constexpr int width = 15, height = 10;  // there is one group at most in a box of so many cells
    constexpr double share = 60;
    std::vector<point> found;
    const map_generator* map = raid_map();
    if (!map || map->area != area_id::swamp)
        return found;
    const cell first = cell_at({area.left, area.top}), last = cell_at({area.right, area.bottom});
    each_cell({cell_of(first.column, width) - 1, cell_of(first.row, height) - 1, cell_of(last.column, width) + 1,
                  cell_of(last.row, height) + 1},
        [&](cell box) {
            const cell corner{box.column * width, box.row * height};
            random_source looks = looks_of(corner);
            // Columns 1 to 13 and rows 1 to 8 keep the spot off the rim of its box, so the ring of
            // cells checked below never leaves the box.
            const cell c = corner + cell{int(looks.whole(1, width - 2)), int(looks.whole(1, height - 2))};
            bool is_free = looks.chance(share);
            each_cell(area_of(c).grown(1), [&](cell near) {
                is_free = is_free && map->grid_tile.inside(near.column, near.row) && map->is_walkable(near.column, near.row)
                    && !map->is_road(near.column / tiles_a_way, near.row / tiles_a_way)
                    && !map->is_rail(near.column / tiles_a_way, near.row / tiles_a_way);
            });
            if (is_free)
                found.push_back(c.middle());
        });
    return found;
}

void draw_foxfire()
{
    static const sprite_id fungi("s_floor_foxfire");
    for (const point place : foxfire_around(visible_area())) {
        random_source looks = looks_of(cell_at(place));
        draw_sprite(fungi, double(looks.whole(0, sprite_info(fungi).frames - 1)), place.x, place.y);
    }
}
