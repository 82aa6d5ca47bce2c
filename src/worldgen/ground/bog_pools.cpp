#include "worldgen/ground/bog_pools.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/blight.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/ground/ground_shown.h"
#include "worldgen/ground/large_places.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

// A pool is put together out of ovals that overlap. Each layer of `s_floor_bog_pool` has a row of variants for each size.
constexpr int variants = 2;
constexpr std::array<double, 4> sizes{3.5, 6, 9, 12};  // half the height of an oval, in pixels
enum layer { lip, bank, shallows, deep, layers };

struct piece {
    sprite_id picture;
    double frame;
    point at;
    double alpha = 1;
};
struct pieces_in_view {
    std::optional<cell_area> view;
    std::vector<piece> pieces;
};
room_state<pieces_in_view> kept;

struct oval {
    point middle;
    int size;
    std::uint32_t looks;
};

bool is_soil(const map_generator& map, point place)
{
    const cell c = cell_at(place);
    return map.grid_tile.inside(c.column, c.row) && !map.is_water(c.column, c.row) && !is_paved(ground_shown_on(map, c).floor)
        && !map.is_road(c.column / tiles_a_way, c.row / tiles_a_way) && !map.is_rail(c.column / tiles_a_way, c.row / tiles_a_way);
}

std::vector<oval> ovals_in(const map_generator& map, const cell_area& view)
{
    constexpr int apart = 8, verge = 4;
    std::vector<oval> ovals;
    const cell_area places{view.left * tile_size / apart, view.top * tile_size / apart, (view.right + 1) * tile_size / apart,
        (view.bottom + 1) * tile_size / apart};
    each_cell(places.grown(3), [&](cell c) {
        const point middle{double(c.column * apart + c.row % 2 * apart / 2), double(c.row * apart)};
        const double depth = depth_of_pool(middle);
        if (depth < sizes.front())
            return;
        const auto size = int(std::ranges::upper_bound(sizes, depth) - sizes.begin()) - 1;
        const double across = sizes[std::size_t(size)] * pool_width + verge, down = sizes[std::size_t(size)] + verge;
        for (const point way : {point{0, 0}, point{-across, 0}, point{across, 0}, point{0, -down}, point{0, down}})
            if (!is_soil(map, middle + way))
                return;
        ovals.push_back({middle, size, std::uint32_t(looks_of(c).next() >> 32)});
    });
    return ovals;
}

// A small oval by itself would look like a lid.
void join_pools(std::vector<oval>& ovals)
{
    constexpr double near = 20;
    constexpr int fewest = 5;
    const std::vector<oval> all = ovals;
    std::erase_if(ovals, [&](const oval& one) {
        return std::ranges::count_if(all, [&](const oval& other) { return distance(one.middle, other.middle) < near; }) < fewest;
    });
}

// The sky lies on the water in level streaks, long ones where there is room, and reeds stand along the far banks.
void add_reflections(const std::vector<oval>& ovals, std::vector<piece>& pieces)
{
    static const sprite_id sky("s_floor_bog_sheen"), reeds("s_floor_bog_reeds");
    constexpr int shapes = 4;
    constexpr double deep_from = 5, long_from = 8.5;
    for (const auto& [middle, size, looks] : ovals) {
        const double depth = depth_of_pool(middle), nearer = depth_of_pool(middle + point{0, 7});
        const bool is_far_bank = depth < sizes[1] + 1 && nearer > depth + 2;
        if (is_far_bank && looks % 100 < 34)
            pieces.push_back({reeds, double(looks / 128 % shapes), middle + point{0, -2}});
        if (depth > deep_from && looks % 100 > 80)
            pieces.push_back({sky, double(looks / 128 % shapes + (depth > long_from ? shapes : 0)), middle});
    }
}

// Wet mud mirrors the sky, too, but faintly.
void add_sheen_of_mud(const map_generator& map, const cell_area& view, std::vector<piece>& pieces)
{
    static const sprite_id sky("s_floor_bog_sheen");
    constexpr box_of_places streaks{3, 2, 75};
    constexpr double faint = 0.5;
    constexpr int salt = 11;
    const auto is_mud = [&](cell c) {
        const ground_shown& ground = ground_shown_on(map, c);
        return ground.floor == floor_kind::swamp_dirt || (ground.floor == floor_kind::none && ground.surface == blight::mire);
    };
    each_large_place(view, streaks, salt, [&](cell c, random_source& looks) {
        const bool has_room = is_mud(c + cell{-1, 0}) && is_mud(c + cell{1, 0});
        if (is_mud(c) && is_soil(map, c.middle()))
            pieces.push_back({sky, double(looks.whole(0, 3) + (has_room ? 4 : 0)), c.middle(), faint});
    });
}

std::vector<piece> pieces_in(const map_generator& map, const cell_area& view)
{
    static const sprite_id pool("s_floor_bog_pool");
    std::vector<oval> ovals = ovals_in(map, view);
    join_pools(ovals);
    std::vector<piece> pieces;
    add_sheen_of_mud(map, view, pieces);
    for (int what = lip; what < layers; ++what)
        for (const auto& [middle, size, looks] : ovals)
            pieces.push_back({pool, double((what * int(sizes.size()) + size) * variants + int(looks % variants)), middle});
    add_reflections(ovals, pieces);
    return pieces;
}

}

void draw_bog_pools(const map_generator& map, const cell_area& view)
{
    if (kept->view != view)
        *kept = {view, pieces_in(map, view)};
    for (const auto& [picture, frame, at, alpha] : kept->pieces)
        draw_sprite(picture, frame, at.x, at.y, 1, 1, 0, white, alpha);
}
