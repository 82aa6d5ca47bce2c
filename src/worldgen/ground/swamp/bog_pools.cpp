#include "worldgen/ground/swamp/bog_pools.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

using namespace worldgen;

namespace {

// Pools and cushions are put together out of ovals that overlap. `s_floor_bog_pool` has a row of these sizes for each layer.
constexpr std::array<double, 4> oval_sizes{3.5, 6, 9, 12};  // half the height of an oval, in pixels
enum layer { moss, peat, shoals, mirror };

struct oval {
    point middle;
    double depth;
    std::uint32_t looks;

    int size() const { return int(std::ranges::upper_bound(oval_sizes, depth) - oval_sizes.begin()) - 1; }
    laid_picture shown_as(layer what, point shift = {}, colour tint = white) const
    {
        static const sprite_id pool("s_floor_bog_pool");
        return {pool, double(what * int(oval_sizes.size()) + size()), middle + shift, looks % 2 ? 1.0 : -1.0, tint};
    }
};

// Cushions of golden moss rise from the floating carpet, and in islands from lawns that lie in the shade.
double depth_of_cushion(const map_generator& map, point place)
{
    constexpr double flat = 0.5, sparse = 0.25, dry_in_the_sun = 0.6, steepness = 20, from_a_pool = -11;
    constexpr point other_islands{130, 70};
    const floor_kind floor = ground_shown_on(map, cell_at(place)).floor;
    double height = 0;
    if (floor == floor_kind::grass)
        height = steepness * (growth_at(place) - flat);
    else if (floor == floor_kind::none)
        height = steepness * (meander(place * 0.9 + other_islands) - sparse - dry_in_the_sun * sun_on_moor(place));
    return height >= oval_sizes.front() && depth_of_pool(place) < from_a_pool ? height : 0;
}

// The ovals that begin in a cell, each as large as there is room for it. Large ones lie farther apart.
template <typename Depth> std::vector<oval> fill_cell(const map_generator& map, cell c, Depth depth_at)
{
    constexpr int columns = 2, rows = 3;
    constexpr double verge = 4;
    std::vector<oval> ovals;
    each_cell({0, 0, columns - 1, rows - 1}, [&](cell part) {
        const cell at{c.column * columns + part.column, c.row * rows + part.row};
        const double aside = at.row % 2 * 0.5;
        const point middle{(at.column + aside) * tile_size / columns, std::round(double(at.row) * tile_size / rows)};
        const oval one{middle, depth_at(middle), std::uint32_t(looks_of(at).next() >> 32)};
        const bool has_its_turn = one.size() < 2 || (at.row % 2 == 0 && (at.column + at.row / 2) % 2 == 0);
        if (one.depth < oval_sizes.front() || !has_its_turn)
            return;
        const double down = oval_sizes[std::size_t(one.size())] + verge, across = down * pool_width;
        const std::array ends{point{-across, 0}, point{across, 0}, point{0, -down}, point{0, down}};
        if (std::ranges::all_of(ends, [&](point end) { return is_natural_soil(map, cell_at(middle + end)); }))
            ovals.push_back(one);
    });
    return ovals;
}

// Tufts stand along the banks in drifts, between which one sees peat and moss. Those on a near bank hang over the water.
std::vector<laid_picture> fringe_of(const std::vector<oval>& pools)
{
    static const sprite_id fringe("s_floor_bog_fringe");
    constexpr int shapes = 4, ways = 8;
    constexpr double farthest_out = -1.5, farthest_in = 2.5, thickest = 62, gaps = 110;
    std::vector<laid_picture> tufts;
    for (const oval& one : pools)
        for (int way = 0; way < ways; ++way) {
            const double angle = (way + 0.5) * 2 * std::numbers::pi / ways, out = oval_sizes[std::size_t(one.size())] + 1;
            const point at =
                one.middle + point{std::round(out * pool_width * std::cos(angle)), std::round(out * std::sin(angle))};
            const double depth = depth_of_pool(at), chance = thickest - gaps * std::max(0.0, meander(at * 2.1));
            const std::uint32_t looks = one.looks >> way;
            if (depth < farthest_out || depth > farthest_in || looks / shapes % 100 > chance)
                continue;
            const bool is_near = std::sin(angle) > 0;
            tufts.push_back({fringe, double(looks % shapes + (is_near ? 0 : shapes)), at, 1, tint_of_moor(at)});
        }
    return tufts;
}

struct ovals_of_cell {
    std::vector<oval> pools, cushions;
    std::vector<laid_picture> fringe;
};
room_state<kept_by_cell<ovals_of_cell>> filled;

const ovals_of_cell& ovals_of(const map_generator& map, cell c)
{
    return filled->at(c, map.grid_tile_w, map.grid_tile_h, [&] {
        const auto cushion = [&](point at) { return depth_of_cushion(map, at); };
        const std::vector<oval> pools = fill_cell(map, c, depth_of_pool);
        return ovals_of_cell{pools, fill_cell(map, c, cushion), fringe_of(pools)};
    });
}

// A few ovals by themselves would look like lids.
ovals_of_cell ovals_in(const map_generator& map, const cell_area& view)
{
    constexpr int overhang = 2;
    constexpr std::size_t fewest = 7;  // in a cell and those around it
    ovals_of_cell all;
    const auto add = [&](cell c, std::vector<oval> ovals_of_cell::*kind) {
        const std::vector<oval>& own = ovals_of(map, c).*kind;
        std::size_t around = 0;
        if (!own.empty())
            each_cell(area_of(c).grown(1), [&](cell near) { around += (ovals_of(map, near).*kind).size(); });
        if (around >= fewest)
            (all.*kind).insert((all.*kind).end(), own.begin(), own.end());
        return around >= fewest;
    };
    each_cell(view.grown(overhang), [&](cell c) {
        if (!map.grid_tile.inside(c.column - 1, c.row - 1) || !map.grid_tile.inside(c.column + 1, c.row + 1))
            return;
        if (add(c, &ovals_of_cell::pools))
            all.fringe.insert(all.fringe.end(), ovals_of(map, c).fringe.begin(), ovals_of(map, c).fringe.end());
        add(c, &ovals_of_cell::cushions);
    });
    return all;
}

// Wet mud mirrors the sky, too, but faintly.
void add_sheen_of_mud(const map_generator& map, const cell_area& view, std::vector<laid_picture>& pieces)
{
    static const sprite_id sky("s_floor_bog_sheen");
    constexpr box_of_places streaks{3, 2, 85};
    constexpr double faint = 0.5;
    constexpr int salt = 11, shapes = 4;
    const auto is_mud = [&](cell c) { return ground_shown_on(map, c).floor == floor_kind::swamp_dirt; };
    each_large_place(view, streaks, salt, [&](cell c, random_source& looks) {
        const auto has_room = [&](int cells) { return is_mud(c + cell{-cells, 0}) && is_mud(c + cell{cells, 0}); };
        if (is_mud(c) && has_room(1) && is_natural_soil(map, c))
            pieces.push_back({sky, double(looks.whole(0, shapes - 1) + (has_room(2) ? shapes : 0)), c.middle(), 1, white, faint});
    });
}

// The near ones hide the foot of those behind them.
void add_from_afar(std::vector<laid_picture> upright, std::vector<laid_picture>& pieces)
{
    std::ranges::stable_sort(upright, {}, [](const laid_picture& one) { return one.at.y; });
    pieces.insert(pieces.end(), upright.begin(), upright.end());
}

// Low cushions of different sizes have grown together.
void add_cushions(const std::vector<oval>& cushions, std::vector<laid_picture>& pieces)
{
    static const sprite_id cushion("s_floor_moss_cushion");
    constexpr colour between_them = rgb(106, 128, 110);
    constexpr double uneven_rim = 3;
    constexpr int shapes = 2;
    for (oval one : cushions)
        if (one.depth -= uneven_rim; one.depth >= oval_sizes.front())
            pieces.push_back(one.shown_as(moss, {}, between_them));
    std::vector<laid_picture> domes;
    for (const auto& one : cushions) {
        const int size = std::max(0, one.size() - int(one.looks / 4 % 2));
        const point aside{double(one.looks / 16 % 7) - 3, double(one.looks / 128 % 5) - 2};
        domes.push_back(
            {cushion, double(size * shapes) + one.looks / 8 % shapes, one.middle + aside, 1, tint_of_moor(one.middle)});
    }
    add_from_afar(domes, pieces);
}

// Lilies float where a pool is wide. Leaves lie on the bottom, and the sky on the water in level streaks, long ones where there
// is room. Reeds stand along the far banks, tussocks and stones in the middle, since water in which they stand can't be deep.
void add_finds(const std::vector<oval>& pools, std::vector<laid_picture>& pieces)
{
    static const sprite_id sky("s_floor_bog_sheen"), reeds("s_floor_bog_reeds"), shoal("s_floor_bog_shoal"),
        lilies("s_floor_bog_lilies");
    constexpr int shapes = 4;
    constexpr double wide_from = 5, long_from = 8.5, bank_below = 7;
    constexpr double lilies_from = 0.05;  // so that they gather
    enum find { tussock, stones, leaves };
    std::vector<laid_picture> upright;  // which hides what lies flat
    for (const auto& [middle, depth, looks] : pools) {
        const double shape = looks / 128 % shapes;
        const std::uint32_t chance = looks % 100;
        if (depth < bank_below && chance < 22 && depth_of_pool(middle + point{0, 7}) > depth + 2)
            upright.push_back({reeds, shape, middle + point{0, -2}});
        if (depth <= wide_from)
            continue;
        if (depth > long_from && meander(middle * 0.5) > lilies_from && chance < 45)
            upright.push_back({lilies, shape, middle});
        else if (chance < 4)
            pieces.push_back({shoal, leaves * shapes + shape, middle + point{0, 5}});
        else if (chance > 95)
            pieces.push_back({sky, shape + (depth > long_from ? shapes : 0), middle});
        else if (chance >= 30 && chance < 36)
            upright.push_back({shoal, (chance < 34 ? tussock : stones) * shapes + shape, middle});
    }
    pieces.insert(pieces.end(), upright.begin(), upright.end());
}

std::vector<laid_picture> pieces_in(const map_generator& map, const cell_area& view)
{
    // From the bank inwards: soaked moss, peat and its dark reflection, the bottom, and the sky, which is palest in the middle.
    struct coat {
        layer what;
        point shift;
        double narrower;
        colour tint;
        double from = 0;  // the depth of an oval
    };
    constexpr coat coats[] = {{moss, {}, 0, rgb(128, 150, 120)}, {peat, {}, 0, white}, {mirror, {0, -1}, 0, rgb(100, 116, 108)},
        {shoals, {}, 0, white}, {mirror, {}, 0, rgb(176, 168, 124)}, {mirror, {}, 2.5, rgb(186, 206, 180)},
        {mirror, {}, 0, rgb(218, 236, 238), 10}};
    std::vector<laid_picture> pieces;
    add_sheen_of_mud(map, view, pieces);
    const auto [pools, cushions, fringe] = ovals_in(map, view);
    add_cushions(cushions, pieces);
    for (const auto& [what, shift, narrower, tint, from] : coats)
        for (oval one : pools)
            if (one.depth >= from && (one.depth -= narrower) >= oval_sizes.front())
                pieces.push_back(one.shown_as(what, shift, tint));
    add_finds(pools, pieces);
    add_from_afar(fringe, pieces);
    return pieces;
}

}

void draw_bog_pools(const map_generator& map, const cell_area& view) { draw_all(pieces_in(map, view)); }

bool lies_in_a_bog_pool(const map_generator& map, point place)
{
    const cell c = cell_at(place);
    return std::ranges::any_of(ovals_in(map, {c.column, c.row, c.column, c.row}).pools, [&](const oval& one) {
        const double down = oval_sizes[std::size_t(one.size())];
        return std::hypot((place.x - one.middle.x) / pool_width, place.y - one.middle.y) < down;
    });
}
