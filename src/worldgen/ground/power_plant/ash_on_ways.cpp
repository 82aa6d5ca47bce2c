#include "worldgen/ground/power_plant/ash_on_ways.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/map_generator.h"

#include <vector>

using namespace worldgen;

namespace {

room_state<kept_for_view<std::vector<laid_picture>>> kept;

// Where a car park ends without a kerb, ash has buried its edge. A road breaks up into plates.
void lay_on_ends(const map_generator& map, const cell_area& view, std::vector<laid_picture>& found)
{
    const sprite_id bank("s_floor_ash_bank"), plates("s_floor_road_end");
    const auto has_road = [&](cell way) { return map.layer_tileset_road->get(way.column, way.row) != 0; };
    const auto has_parking = [&](cell way) { return map.layer_tileset_parking->get(way.column, way.row) != 0; };
    const auto ends_beside = [&](cell way, cell next) {
        const bool is_upright = has_road(way + cell{0, -1}) || has_road(way + cell{0, 1});
        return !has_road(next) && !has_parking(next) && (has_parking(way) || (has_road(way) && !is_upright));
    };
    const cell first = cell_at(cell{view.left, view.top}.corner(), way_size),
               last = cell_at(cell{view.right, view.bottom}.corner(), way_size);
    each_cell(cell_area{first.column, first.row, last.column, last.row}.grown(1), [&](cell way) {
        random_source looks = looks_of(way + cell{0, 78});
        for (const int side : {-1, 1})
            if (ends_beside(way, way + cell{side, 0})) {
                const point edge{(way.column + (side > 0)) * double(way_size), way.row * double(way_size)};
                if (has_road(way))
                    found.push_back({plates, any_frame(plates, looks), edge + point{0, way_size / 2}, double(side)});
                else
                    found.push_back({bank, any_frame(bank, looks), edge, double(-side)});
            }
    });
}

// Ash settles on open paving alone: neither on rails and water nor at the foot of a wall.
bool has_room_for_ash(const map_generator& map, point middle)
{
    constexpr double across = 60, down = 24, mesh = 12;
    for (double x = middle.x - across; x <= middle.x + across; x += mesh)
        for (double y = middle.y - down; y <= middle.y + down; y += mesh) {
            const cell c = cell_at({x, y}), way = cell_at({x, y}, way_size);
            if (!map.is_walkable(c.column, c.row) || map.grid_fence.get(c.column, c.row)
                || map.layer_tileset_railroad->get(way.column, way.row) != 0 || distance_from_ways(map, {x, y}) > 1
                || ground_shown_on(map, c).floor == floor_kind::radioactive_dirt)
                return false;
        }
    return true;
}

// The wind has driven them over the edges of ways, a few in a view. The rest of a way is clear.
std::vector<laid_picture> tongues_in(const map_generator& map, const cell_area& view)
{
    constexpr box_of_places boxes{8, 6, 60};
    constexpr int salt = 77, tries = 6;
    constexpr double deepest = -2.6, edge = -0.4;  // cells
    const sprite_id tongues("s_floor_ash_tongues");
    std::vector<laid_picture> found;
    each_large_place(view, boxes, salt, [&](cell first, random_source& looks) {
        for (int i = 0; i < tries; ++i) {
            const cell c = first + cell{int(looks.whole(-5, 5)), int(looks.whole(-3, 3))};
            const double frame = any_frame(tongues, looks);
            if (!map.grid_tile.inside(c.column, c.row))
                continue;
            if (const double onto = distance_from_ways(map, c.middle());
                onto > deepest && onto < edge && has_room_for_ash(map, c.middle())) {
                found.push_back({tongues, frame, c.middle()});
                return;
            }
        }
    });
    lay_on_ends(map, view, found);
    return found;
}

}

void draw_ash_on_ways(const map_generator& map)
{
    const cell_area view = cells_in_view(map, 0);
    draw_all(kept->in(view, [&] { return tongues_in(map, view); }));
}
