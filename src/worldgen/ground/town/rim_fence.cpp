/*
 * Shows a fence or wall along the rim of the map, where open land goes on beyond it. rim_fence_in
 * tests the cells of a ring at a fixed distance from the edge and picks a frame by how each joins
 * its neighbours; draw_rim_fence then draws those pieces with a depth taken from their foot.
 */
#include "worldgen/ground/town/rim_fence.h"

#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/fence.h"
#include "worldgen/steps/cells.h"

using namespace worldgen;

namespace {

// A stone wall has stretches of four cells that run up the view, such that run across it, and an end (`stone_walls.cpp` in
// tools/art).
int frame_of_stone_wall(cell c, const neighbours& joined)
{
    constexpr int cells = 4, looks = 5;
    const bool runs_up = joined.up && joined.down, runs_across = joined.left && joined.right;
    const int along = runs_up ? c.row : c.column;
    // Corners, crossings and loose ends run both ways or neither, and share frame 40, after 20
    // frames for each direction.
    if (runs_up == runs_across)
        return 2 * looks * cells;
    random_source chosen = looks_of(runs_up ? cell{c.column, along / cells} : cell{along / cells, c.row});
    // A wall across the view at column 10 with look 3 gets (5 + 3) * 4 + 10 % 4 = 34.
    return (runs_across * looks + int(chosen.whole(0, looks - 1))) * cells + along % cells;
}

sprite_id fence_around(area_id area)
{
    static const sprite_id garden("s_garden_wall"), burnt("s_rock_bank"), wood("s_tileset_fence_wood_big");
    switch (area) {
    case area_id::city: return garden;
    case area_id::power_plant: return burnt;
    case area_id::swamp: return wood;
    default: return {};
    }
}

}

std::vector<piece_of_rim_fence> rim_fence_in(const map_generator& map, const rectangle& area)
{
    std::vector<piece_of_rim_fence> pieces;
    const sprite_id fence = fence_around(map.area);
    if (!fence)
        return pieces;
    constexpr int ring = map_generator::offset_solid_dai_margini;
    const int right = map.grid_tile_w - ring, bottom = map.grid_tile_h - ring;
    const auto is_land = [&](cell c) { return map.is_walkable(c) && !map.is_water(c); };
    const auto is_fenced = [&](cell c) {
        constexpr int beyond = 2;  // cells farther out, where rock or water may close the map instead
        // On the left side this is -1 across, at a corner it is diagonal, and off the ring it is
        // zero. The lines of the ring go on past its corners, which is why is_outside is needed as
        // well.
        const cell outwards{(c.column == right) - (c.column == ring), (c.row == bottom) - (c.row == ring)};
        const bool is_outside = c.column < ring || c.row < ring || c.column > right || c.row > bottom;
        return outwards != cell{} && !is_outside && is_land(c) && is_land(c + outwards * beyond)
            && !map.is_rail(c / tiles_a_way);  // the train goes on
    };
    each_cell(cells_under(area).grown(1), [&](cell c) {
        // A real fence keeps its place, but the cell still counts as joined for its neighbours.
        if (!is_fenced(c) || map.grid_fence.get(c))
            return;
        const neighbours joined(c, is_fenced);
        if (!joined.any())
            return;
        // frame_of_fence may have no frame for a cell, which then gets no piece.
        if (map.area != area_id::swamp)
            pieces.push_back({fence, double(frame_of_stone_wall(c, joined)), c.corner(), joined.up && joined.down});
        else if (const std::optional<int> frame = frame_of_fence(map.area, c, joined))
            pieces.push_back({fence, double(*frame), c.corner(), joined.down && !joined.left && !joined.right});
    });
    return pieces;
}

void draw_rim_fence(const map_generator& map)
{
    constexpr double foot = 17;  // px below the corner of its cell
    const draw_scope scope;
    for (const piece_of_rim_fence& piece : rim_fence_in(map, visible_area())) {
        drawing().depth = -piece.place.y - foot;
        draw_sprite(piece.sprite, piece.frame, piece.place);
    }
}
