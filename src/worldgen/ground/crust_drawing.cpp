#include "worldgen/ground/crust_drawing.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <cstdint>

using namespace worldgen;

namespace {

// The crust is laid out in half cells, which give a patch a round outline. Each knows how deep it lies in its patch: 1 at the
// edge, 0 where there is no crust. They are measured block by block, when a block is first seen.
constexpr int half_cell = tile_size / 2, deepest = 4;
constexpr int block_size = 64, beyond_block = 8;  // whatever lies farther away changes no depth in the block
using depth_grid = grid<std::uint8_t>;
room_state<grid<depth_grid>> blocks;

point middle_of(cell half) { return {(half.column + 0.5) * half_cell, (half.row + 0.5) * half_cell}; }

// Corners wear off, and notches fill up.
void round_off(depth_grid& depths)
{
    const depth_grid before = depths;
    each_cell(whole(depths), [&](cell c) {
        int near = 0;
        each_cell(area_of(c).grown(1), [&](cell other) { near += before.get(other.column, other.row); });
        depths.set(c.column, c.row, near >= 5);
    });
}

void deepen(depth_grid& depths, int depth)
{
    const depth_grid before = depths;
    each_cell(whole(depths), [&](cell c) {
        const auto lies_inside = [&](cell way) { return before.get(c.column + way.column, c.row + way.row) >= depth; };
        if (before.get(c.column, c.row) == depth && std::ranges::all_of(headings, lies_inside))
            depths.set(c.column, c.row, std::uint8_t(depth + 1));
    });
}

depth_grid measured(cell corner, const std::function<bool(point)>& is_crust)
{
    constexpr int size = block_size + 2 * beyond_block;
    depth_grid depths(size, size, 0, 0);
    each_cell(whole(depths), [&](cell c) {
        depths.set(c.column, c.row, is_crust(middle_of(corner + c + cell{-beyond_block, -beyond_block})));
    });
    round_off(depths);
    round_off(depths);
    for (int depth = 1; depth < deepest; ++depth)
        deepen(depths, depth);
    return depths;
}

// Without `is_crust`, a block that hasn't been seen has no crust.
int depth_at(cell half, const std::function<bool(point)>& is_crust = nullptr)
{
    const cell block{half.column / block_size, half.row / block_size};
    if (half.column < 0 || half.row < 0 || !blocks->inside(block.column, block.row))
        return 0;
    const cell corner{block.column * block_size, block.row * block_size};
    depth_grid& depths = blocks->cells()[std::size_t(block.row * blocks->columns() + block.column)];
    if (!depths.columns() && is_crust)
        depths = measured(corner, is_crust);
    return depths.columns() ? depths.get(half.column - corner.column + beyond_block, half.row - corner.row + beyond_block) : 0;
}

void draw_turned_over(sprite_id picture, random_source& looks, point at, colour tint = white, double scale = 1)
{
    const double flip = looks.chance(50) ? -scale : scale;
    draw_sprite(picture, double(looks.whole(0, sprite_info(picture).frames - 1)), at.x, at.y, flip, scale, 0, tint);
}

// Wet soil, the far lip in the light of the water, its shadow, and three tones of depth.
struct crust_layer {
    int depth;  // where it begins
    point shift;
    colour tint;
    double scale = 1;
};
constexpr crust_layer layers[] = {{1, {0, 0}, rgb(62, 52, 68), 1.3}, {1, {0, 1}, rgb(30, 20, 48)}, {1, {0, -3}, rgb(186, 140, 232)},
    {1, {0, -1}, rgb(40, 24, 70)}, {1, {0, 0}, rgb(118, 70, 176)}, {2, {0, 1}, rgb(88, 48, 150)}, {3, {0, 2}, rgb(62, 32, 120)}};

// It shines from every third half cell each way.
constexpr int reach_of_glow = 6;
template <typename Visit> void each_glow(const cell_area& halves, const std::function<bool(point)>& is_crust, Visit visit)
{
    each_cell(halves, [&](cell c) {
        if (c.column % 3 == 0 && c.row % 3 == 0 && depth_at(c, is_crust) > 0)
            visit(middle_of(c));
    });
}

// Its light on the soil around a pool.
void draw_glow(point at)
{
    constexpr double share = 0.6;
    draw_sprite("s_glow_128x128_2", 0, at.x, at.y, 0.85, 0.65, 0, rgb(112, 58, 190), share);
}

}

void draw_crust(const map_generator& map, const cell_area& view, const std::function<bool(point place)>& is_crust)
{
    constexpr int share_with_veins = 40, share_with_reflections = 16;
    if (!blocks->columns())
        *blocks = {map.grid_tile_w * 2 / block_size + 1, map.grid_tile_h * 2 / block_size + 1, {}, {}};
    const cell_area halves =
        cell_area{view.left * 2, view.top * 2, view.right * 2 + 1, view.bottom * 2 + 1}.grown(reach_of_glow);
    const auto each_spot = [&](int depth, auto draw_spot) {
        each_cell(halves, [&](cell c) {
            if (const int own = depth_at(c, is_crust); own >= depth) {
                random_source looks = looks_of(c);
                draw_spot(looks, middle_of(c), own);
            }
        });
    };
    const sprite_id patch("s_floor_slag"), veins("s_floor_slag_veins"), reflections("s_floor_slag_cracks");
    each_spot(1, [&](random_source& looks, point at, int depth) {
        if (depth == 1 && looks.chance(share_with_veins))
            draw_turned_over(veins, looks, at);
    });
    {
        const draw_scope scope;
        drawing().blending = blending::brighten;
        each_glow(halves, is_crust, draw_glow);
    }
    for (const crust_layer& layer : layers)
        each_spot(layer.depth, [&](random_source& looks, point at, int) {
            draw_turned_over(patch, looks, at + layer.shift, layer.tint, layer.scale);
        });
    each_spot(2, [&](random_source& looks, point at, int) {
        if (looks.chance(share_with_reflections))
            draw_turned_over(reflections, looks, at);
    });
}

std::vector<point> crust_glows_in(const rectangle& area)
{
    std::vector<point> found;
    each_glow(cell_area{cell_at({area.left, area.top}, half_cell).column, cell_at({area.left, area.top}, half_cell).row,
                  cell_at({area.right, area.bottom}, half_cell).column, cell_at({area.right, area.bottom}, half_cell).row}
                  .grown(reach_of_glow),
        nullptr, [&](point at) { found.push_back(at); });
    return found;
}
