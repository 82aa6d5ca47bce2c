/*
 * Finds the left and right ends of roads and car parks in view, and lays a picture of plates or
 * ash on each such edge. The list is kept for the view, so `ends_in` runs only when `kept` has
 * nothing that fits.
 */
#include "worldgen/ground/power_plant/ash_on_ways.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/map_generator.h"

#include <vector>

using namespace worldgen;

namespace {

room_state<kept_for_view<std::vector<laid_picture>>> kept;

// Where a car park ends without a kerb, ash has buried its edge. A road breaks up into plates.
std::vector<laid_picture> ends_in(const map_generator& map, const cell_area& view)
{
    std::vector<laid_picture> found;
    const sprite_id bank("s_floor_ash_bank"), plates("s_floor_road_end");
    const auto has_road = [&](cell way) { return map.layer_tileset_road->get(way) != 0; };
    const auto has_parking = [&](cell way) { return map.layer_tileset_parking->get(way) != 0; };
    // A road ends here only if none runs on above or below it, so the long sides of an upright
    // road stay bare. A car park has no such condition.
    const auto ends_beside = [&](cell way, cell next) {
        const bool is_upright = has_road(way + cell{0, -1}) || has_road(way + cell{0, 1});
        return !has_road(next) && !has_parking(next) && (has_parking(way) || (has_road(way) && !is_upright));
    };
    // Ways have a grid of their own, so the view's corners are turned into ways first. One more
    // way on each side catches ends whose pictures reach into view.
    const cell first = cell_at(cell{view.left, view.top}.corner(), way_size),
               last = cell_at(cell{view.right, view.bottom}.corner(), way_size);
    each_cell(cell_area{first.column, first.row, last.column, last.row}.grown(1), [&](cell way) {
        random_source looks = looks_of(way + cell{0, 78});
        for (const int side : {-1, 1})
            if (ends_beside(way, way + cell{side, 0})) {
                // For a way in column 3, the left edge lies at 3 and the right one at 4 times
                // `way_size`.
                const point edge{(way.column + (side > 0)) * double(way_size), way.row * double(way_size)};
                if (has_road(way))
                    found.push_back({plates, any_frame(plates, looks), edge + point{0, way_size / 2}, double(side)});
                else
                    found.push_back({bank, any_frame(bank, looks), edge, double(-side)});
            }
    });
    return found;
}

}

void draw_ash_on_ways(const map_generator& map)
{
    const cell_area view = cells_in_view(map, 0);
    draw_all(kept->in(view, [&] { return ends_in(map, view); }));
}
