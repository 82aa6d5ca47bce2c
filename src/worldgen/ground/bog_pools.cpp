/*
 * Draws the swamp's pools, the cushions of moss between them and the sheen on wet mud. `ovals_in`
 * covers a shape, given as a function of depth, with overlapping ovals; pools and cushions both
 * use it with a depth of their own. The ovals become pieces of pictures, listed in the order in
 * which they are painted: mud, cushions, pools, reflections. That list is kept for the cells in
 * view and made anew when they change.
 */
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

// Pools and cushions are put together out of ovals that overlap. `s_floor_bog_pool` has a row of these sizes for each layer.
constexpr std::array<double, 4> sizes{3.5, 6, 9, 12};  // half the height of an oval, in pixels
// The order is both that of the rows in the picture and that of painting; `layers` is their
// number.
enum layer { lip, bank, shallows, deep, layers };

struct piece {
    sprite_id picture;
    double frame;
    point at;
    double flip = 1;
    colour tint = white;
    double alpha = 1;
};
struct pieces_in_view {
    std::optional<cell_area> view;
    std::vector<piece> pieces;
};
room_state<pieces_in_view> kept;

struct oval {
    point middle;
    double depth;
    std::uint32_t looks;

    // The index of the largest size that fits: a depth of 7 gives 1, for the size 6. A depth below
    // the smallest size would give -1, so callers sort those out first.
    int size() const { return int(std::ranges::upper_bound(sizes, depth) - sizes.begin()) - 1; }
    piece shown_as(layer what, point shift = {}, colour tint = white) const
    {
        static const sprite_id pool("s_floor_bog_pool");
        // `bank` at size 1 is frame 1 * 4 + 1 = 5. The lowest bit of `looks` decides the flip, so
        // all layers of one oval are mirrored alike.
        return {pool, double(what * int(sizes.size()) + size()), middle + shift, looks % 2 ? 1.0 : -1.0, tint};
    }
};

bool is_soil(const map_generator& map, point place)
{
    const cell c = cell_at(place);
    // The test for the map's edge comes first and keeps the grids from being asked about cells
    // outside. Roads and rails lie in a coarser grid, hence the division.
    return map.grid_tile.inside(c.column, c.row) && !map.is_water(c.column, c.row) && !is_paved(ground_shown_on(map, c).floor)
        && !map.is_road(c.column / tiles_a_way, c.row / tiles_a_way) && !map.is_rail(c.column / tiles_a_way, c.row / tiles_a_way);
}

// The ovals that fill whatever `depth_at` says lies inside, each as large as there is room for it. A few small ones by themselves
// would look like lids.
template <typename Depth> std::vector<oval> ovals_in(const map_generator& map, const cell_area& view, Depth depth_at)
{
    constexpr int apart = 8, rows_apart = 5, overhang = 4;
    constexpr double verge = 4, near = 20;
    constexpr int fewest = 8;
    std::vector<oval> all;
    // The view turned from cells into steps of the lattice, 8 by 5 px each. It is then grown by 4
    // steps, so that ovals with their middle outside still show their edge.
    const cell_area places{view.left * tile_size / apart, view.top * tile_size / rows_apart, (view.right + 1) * tile_size / apart,
        (view.bottom + 1) * tile_size / rows_apart};
    each_cell(places.grown(overhang), [&](cell c) {
        // Every other row is shifted by half a step, 4 px.
        const point middle{double(c.column * apart + c.row % 2 * apart / 2), double(c.row * rows_apart)};
        const oval one{middle, depth_at(middle), std::uint32_t(looks_of(c).next() >> 32)};
        if (one.depth < sizes.front())
            return;
        // The ends lie a verge beyond the oval itself: a depth of 10 takes the size 9 and looks 13
        // px up and down. If one end is not soil, the whole oval is dropped, which keeps water off
        // roads and rails.
        const double down = sizes[std::size_t(one.size())] + verge, across = down * pool_width;
        const std::array ends{point{-across, 0}, point{across, 0}, point{0, -down}, point{0, down}};
        if (std::ranges::all_of(ends, [&](point end) { return is_soil(map, middle + end); }))
            all.push_back(one);
    });
    std::vector<oval> joined;
    std::ranges::copy_if(all, std::back_inserter(joined), [&](const oval& one) {
        // An oval counts itself, so it needs seven others within 20 px. The count runs over `all`
        // and not over `joined`, so the outcome does not hang on the order.
        return std::ranges::count_if(all, [&](const oval& other) { return distance(one.middle, other.middle) < near; }) >= fewest;
    });
    return joined;
}

// Wet mud mirrors the sky, too, but faintly.
void add_sheen_of_mud(const map_generator& map, const cell_area& view, std::vector<piece>& pieces)
{
    static const sprite_id sky("s_floor_bog_sheen");
    constexpr box_of_places streaks{3, 2, 85};
    constexpr double faint = 0.5;
    constexpr int salt = 11, shapes = 4;
    const auto is_mud = [&](cell c) {
        const ground_shown& ground = ground_shown_on(map, c);
        return ground.floor == floor_kind::swamp_dirt || (ground.floor == floor_kind::none && ground.surface == blight::mire);
    };
    each_large_place(view, streaks, salt, [&](cell c, random_source& looks) {
        // One cell of mud on either side is needed for a streak at all; mud two cells away as well
        // picks the long shapes, frames 4 to 7.
        const auto has_room = [&](int cells) { return is_mud(c + cell{-cells, 0}) && is_mud(c + cell{cells, 0}); };
        if (is_mud(c) && has_room(1) && is_soil(map, c.middle()))
            pieces.push_back({sky, double(looks.whole(0, shapes - 1) + (has_room(2) ? shapes : 0)), c.middle(), 1, white, faint});
    });
}

// Each cushion has a dark foot and a lit top.
void add_cushions(const map_generator& map, const cell_area& view, std::vector<piece>& pieces)
{
    struct tone {
        point shift;
        double smaller;
        colour tint;
    };
    // The lit top is 2.6 less deep: a depth of 10 becomes 7.4 and drops from size 9 to 6. A
    // cushion of depth 5 falls to 2.4, below the smallest size, and has no top.
    constexpr tone tones[] = {{{0, 2}, 0, rgb(60, 92, 92)}, {{0, 0}, 0, rgb(122, 150, 122)}, {{-1, -2}, 2.6, rgb(158, 180, 128)}};
    constexpr double flat = 0.5, steepness = 20, from_a_pool = -11;
    const std::vector<oval> cushions = ovals_in(map, view, [&](point place) {
        const bool is_carpet = ground_shown_on(map, cell_at(place)).floor == floor_kind::grass;
        // Growth of 0.8 gives a depth of about 6. The 0 elsewhere is less than the smallest size,
        // so no oval stands there.
        return is_carpet && depth_of_pool(place) < from_a_pool ? (growth_at(place) - flat) * steepness : 0;
    });
    // One tone is laid for all cushions before the next, so no foot covers a neighbour's top.
    // `one` is a copy, and the next tone starts from the full depth again.
    for (const auto& [shift, smaller, tint] : tones)
        for (oval one : cushions)
            if (one.depth -= smaller; one.depth >= sizes.front())
                pieces.push_back(one.shown_as(lip, shift, tint));
}

// The sky lies on the water in level streaks, long ones where there is room, and reeds stand along the far banks.
void add_reflections(const std::vector<oval>& pools, std::vector<piece>& pieces)
{
    static const sprite_id sky("s_floor_bog_sheen"), reeds("s_floor_bog_reeds");
    constexpr int shapes = 4;
    constexpr double deep_from = 5, long_from = 8.5, bank_below = 7;
    for (const auto& [middle, depth, looks] : pools) {
        const double shape = looks / 128 % shapes;
        // A shallow place with much deeper water 7 px further down the screen is a far bank. Reeds
        // take the draws 0 to 21 and sky takes 86 to 99, so no oval gets both.
        if (depth < bank_below && depth_of_pool(middle + point{0, 7}) > depth + 2 && looks % 100 < 22)
            pieces.push_back({reeds, shape, middle + point{0, -2}});
        if (depth > deep_from && looks % 100 > 85)
            pieces.push_back({sky, shape + (depth > long_from ? shapes : 0), middle});
    }
}

std::vector<piece> pieces_in(const map_generator& map, const cell_area& view)
{
    std::vector<piece> pieces;
    add_sheen_of_mud(map, view, pieces);
    add_cushions(map, view, pieces);
    const std::vector<oval> pools = ovals_in(map, view, depth_of_pool);
    // Layer by layer over all pools: the shallows of one oval cover the lip of the next, and the
    // ovals join into one water.
    for (int what = lip; what < layers; ++what)
        for (const oval& one : pools)
            pieces.push_back(one.shown_as(layer(what)));
    add_reflections(pools, pieces);
    return pieces;
}

}

void draw_bog_pools(const map_generator& map, const cell_area& view)
{
    if (kept->view != view)
        *kept = {view, pieces_in(map, view)};
    for (const auto& [picture, frame, at, flip, tint, alpha] : kept->pieces)
        draw_sprite(picture, frame, at.x, at.y, flip, 1, 0, tint, alpha);
}
