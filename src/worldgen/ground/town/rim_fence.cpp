#include "worldgen/ground/town/rim_fence.h"

#include "engine/graphics/draw.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/fence.h"
#include "worldgen/steps/cells.h"

using namespace worldgen;

sprite_id picture_of_rim_fence()
{
    static const sprite_id fence("s_tileset_fence_concrete1");
    return fence;
}

std::vector<piece_of_rim_fence> rim_fence_in(const map_generator& map, const rectangle& area)
{
    constexpr int ring = map_generator::offset_solid_dai_margini;
    constexpr int away = 3, across = 9, corners[2][2] = {{1, 7}, {2, 8}};  // see fences.cpp for the order of the frames
    std::vector<piece_of_rim_fence> pieces;
    if (map.area != area_id::city && map.area != area_id::power_plant)
        return pieces;
    const int right = map.grid_tile_w - ring, bottom = map.grid_tile_h - ring;
    each_cell(cells_under(area).grown(1), [&](cell c) {
        const bool at_a_side = c.column == ring || c.column == right, at_an_end = c.row == ring || c.row == bottom;
        const bool is_outside = c.column < ring || c.row < ring || c.column > right || c.row > bottom;
        if (is_outside || (!at_a_side && !at_an_end) || !map.is_walkable(c.column, c.row)
            || map.is_rail(c.column / tiles_a_way, c.row / tiles_a_way))  // the train goes on
            return;
        const int piece = at_a_side && at_an_end ? corners[c.column == right][c.row == bottom] : at_a_side ? away : across;
        pieces.push_back({double(frame_of_fence(map.area, c, piece)), c.corner(), piece == away});
    });
    return pieces;
}

void draw_rim_fence(const map_generator& map)
{
    constexpr double foot = 17;  // px below the corner of its cell
    const draw_scope scope;
    for (const piece_of_rim_fence& piece : rim_fence_in(map, visible_area())) {
        drawing().depth = -piece.place.y - foot;
        draw_sprite(picture_of_rim_fence(), piece.frame, piece.place.x, piece.place.y);
    }
}
