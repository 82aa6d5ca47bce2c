#include "worldgen/ground/wild/trodden_yards.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/places/leading_flowers.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <vector>

using namespace worldgen;

namespace {

room_state<kept_by_cell<bool>> known_yards;  // of the forest

sprite_id pattern()
{
    static const sprite_id yard("s_floor_yard");
    return yard;
}

// Gravel between houses is part of their yard.
bool is_yard(const map_generator& map, cell c)
{
    const floor_kind floor = ground_shown_on(map, c).floor;
    const bool is_railway = map.is_rail({cell_of(c.column, tiles_a_way), cell_of(c.row, tiles_a_way)});
    if (floor == floor_kind::rail_bed && !is_railway)
        return true;
    return map.area == area_id::forest ? is_yard_in_the_woods(map, c) : floor == floor_kind::dirt;
}

// The forest's yards are dry and sandy, whatever soil they lie on.
void spread_sand(const map_generator& map, point corner, point size, double share)
{
    constexpr colour sand = rgb(126, 108, 76);
    constexpr double thick = 0.6;
    if (map.area != area_id::forest)
        return;
    const draw_scope scope;
    drawing().colour = sand;
    drawing().alpha = thick * share;
    draw_rectangle(corner.x, corner.y, corner.x + size.x - 1, corner.y + size.y - 1);
}

// How much of the yard shows at a place, from 0 to 1. It ends in two clear steps with an uneven edge, or its paths would break
// off along the cells beside it.
double share_at(point place, const std::vector<point>& cells_beside)
{
    constexpr double bend = 1.6;
    double share = 1;
    for (const point beside : cells_beside)
        share = std::min(share, distance(place, beside) / tile_size - 0.5);
    share += bend * sun_through_leaves(place);
    return share > 0.5 ? 1 : share > 0.24 ? 0.5 : 0;
}

void draw_end_of_yard(const map_generator& map, cell c, const std::vector<point>& cells_beside)
{
    constexpr double piece = 2;
    const auto share_of_piece = [&](double across, double down) {
        return share_at(c.corner() + point{across + piece / 2, down + piece / 2}, cells_beside);
    };
    for (double down = 0; down < tile_size; down += piece)
        for (double across = 0, next; across < tile_size; across = next) {  // pieces of the same share are drawn as one
            const double share = share_of_piece(across, down);
            next = across + piece;
            while (next < tile_size && share_of_piece(next, down) == share)
                next += piece;
            if (share == 0)
                continue;
            const point at = c.corner() + point{across, down};
            spread_sand(map, at, {next - across, piece}, share);
            draw_sprite_part(
                pattern(), frame_of_pattern(pattern(), c), across, down, next - across, piece, at, 1, 1, white, share);
        }
}

// Nobody walks along the edge of a yard. Flowers stand there in long drifts, of the kind that leads around it.
void draw_flowers_along(const map_generator& map, const std::vector<cell>& ends)
{
    using namespace flower_field;
    constexpr double chance = 80, bare_below = 0.2, fullness = 2.4;
    constexpr int yard = 24;                     // cells, over which one kind leads
    constexpr colour calm = rgb(206, 208, 204);  // so that people stand out
    static const sprite_id flowers("s_floor_flower_field");
    for (const cell c : ends) {
        const double thickness = meander(c.middle() * 0.6) - bare_below;
        random_source looks = looks_of(c);
        if ((c.column + c.row) % 2 || thickness < 0 || !map.is_walkable(c) || !looks.chance(chance))
            continue;
        const auto [kind, largest] =
            flowers_in(flowers_around(cell{cell_of(c.column, yard), cell_of(c.row, yard)}.middle() * yard));
        const double flip = either_way(looks), frame = frame_of(kind, std::clamp(int(fullness * thickness), 0, largest));
        draw_sprite(flowers, frame, c.middle(), flip, 1, 0, calm);
    }
}

}

bool is_yard_in_the_woods(const map_generator& map, cell c)
{
    if (map.area != area_id::forest || !map.grid_tile.inside(c))
        return false;
    return known_yards->at(c, map.grid_tile_w, map.grid_tile_h, [&] {
        const cell beside = cell_at(wandering(c.middle()));  // yards are planned as rectangles
        return map.grid_building.get(beside) == occupied && !map.is_water(beside) && map.is_walkable(c)
            && is_natural_soil(map, c);
    });
}

void draw_trodden_yards(const map_generator& map, const cell_area& view)
{
    std::vector<cell> ends;
    each_cell(view.grown(2), [&](cell c) {
        if (!is_yard(map, c))
            return;
        std::vector<point> cells_beside;  // the middles of those that aren't part of the yard
        each_cell(area_of(c).grown(1), [&](cell near) {
            if (!is_yard(map, near))
                cells_beside.push_back(near.middle());
        });
        if (!cells_beside.empty()) {
            ends.push_back(c);
            return draw_end_of_yard(map, c, cells_beside);
        }
        spread_sand(map, c.corner(), {tile_size, tile_size}, 1);
        draw_patterned(pattern(), c);
    });
    draw_flowers_along(map, ends);
}
