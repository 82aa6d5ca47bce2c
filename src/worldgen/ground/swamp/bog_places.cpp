/*
 * Gives each clearing of the map one memorable thing, either a picture or a ring of toadstools
 * around a pond, and draws those near the view. `kinds_of` chooses the kinds for all clearings at
 * once, and `parts_in` keeps them and pairs them with the clearings by index. Pictures, moss and
 * toadstools are laid only where there is lawn. The two public queries go by the middles alone,
 * whatever the kind.
 */
#include "worldgen/ground/swamp/bog_places.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/apart.h"
#include "worldgen/ground/places/centrepiece_sites.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

using namespace worldgen;
using namespace centrepiece_sites;

namespace {

room_state<std::vector<int>> kept_kinds;  // of the places, in their order

// Each cell shows its own part of the picture, so that nothing lies on water or rails.
void lay_picture(const map_generator& map, cell middle, int frame, std::vector<laid_part>& parts)
{
    static const sprite_id pictures("s_floor_bog_place");
    const int columns = int(sprite_info(pictures).width) / tile_size, rows = int(sprite_info(pictures).height) / tile_size;
    const bool is_turned = looks_of(middle).chance(50);
    const cell first = middle + cell{-columns / 2, -rows / 2};
    each_cell(area_of(first, columns, rows), [&](cell c) {
        // In a turned picture of five columns, the leftmost cell shows column 4 and the rightmost
        // column 0. Each part is mirrored as well, which makes it extend to the left of its
        // position, so it starts a tile further right.
        const int across = c.column - first.column, down = c.row - first.row;
        if (is_bedding(map, c, bedding::lawn))
            parts.push_back({pictures, double(frame), double((is_turned ? columns - 1 - across : across) * tile_size),
                double(down * tile_size), tile_size, tile_size, c.corner() + point{is_turned ? double(tile_size) : 0, 0},
                is_turned ? -1.0 : 1.0});
    });
}

// Toadstools stand around a frog pond in lush moss, with gaps through which one walks in.
void lay_ring_of_toadstools(const map_generator& map, cell where, std::vector<laid_part>& parts)
{
    static const sprite_id moss("s_floor_tuft"), toadstools("s_floor_toadstools"), pools("s_floor_sky_pool");
    constexpr double frog_pond = 1;  // of the pools' frames
    constexpr double across = 44, down = 32, apart = 0.19, row = 8, column = 15;
    constexpr int kinds_of_moss = 8;
    constexpr colour lit = rgb(255, 255, 196);
    const point middle = where.corner();
    random_source looks = looks_of(where);
    const auto add = [&](sprite_id picture, int frames, point at, colour tint) {
        // The frame is drawn before the lawn is tested, so a spot that stays empty doesn't change
        // the looks of those after it.
        const double frame = double(looks.whole(0, frames - 1));
        if (is_bedding(map, cell_at(at), bedding::lawn))
            parts.push_back(whole_picture(picture, frame, at, tint));
    };
    // The slack in 1.02 saves the tuft at x = 1 in the first and last row, which lies just beyond
    // 1. Its neighbours at -14 and 16 come to about 1.05 and 1.06 and are left out.
    for (double y = -down; y <= down; y += row)
        for (double x = -across; x <= across; x += column)
            if (std::hypot(x / across, y / down) < 1.02)
                add(moss, kinds_of_moss, middle + point{x + double(looks.whole(-2, 2)), y}, lit);
    parts.push_back(whole_picture(pools, frog_pond, middle));
    std::vector<point> ring;
    for (double angle = 0; angle < 2 * std::numbers::pi; angle += apart) {
        const point way{std::cos(angle), std::sin(angle)};
        // The meander is read along a circle, so the rim bulges gently and meets itself again. The
        // random part adds at most 0.08, which is about 3.5 pixels sideways.
        const double out = 1 + 0.13 * meander(middle + way * 70) + 0.02 * double(looks.whole(-4, 4));
        if (looks.chance(66))
            ring.push_back(middle + point{way.x * across, way.y * down} * out);
    }
    // Sorted from far to near, so that the nearer toadstools cover those behind them.
    std::ranges::sort(ring, {}, &point::y);
    for (const point at : ring)
        add(toadstools, sprite_info(toadstools).frames, at, white);
}

// The frames of `s_floor_bog_place`, and the rings.
enum kind { spring, punt, spiral, pond, aeroplane, overgrown_boat, broken_boat, toadstools, kinds };

// Each place is of the kind whose next one lies farthest away. What surprises most is rare, so it has to be farther away still.
std::vector<int> kinds_of(const std::vector<site>& places)
{
    // In the order of `kind`. An aeroplane 1000 pixels away counts as 400, but toadstools 400
    // pixels away count as 520 and are preferred.
    constexpr std::array commonness{0.8, 0.7, 0.6, 0.8, 0.4, 0.5, 0.5, 1.3};
    static_assert(commonness.size() == kinds);
    std::vector<int> chosen;
    for (const site& own : places) {
        distances_to_kinds away(kinds);
        for (std::size_t i = 0; i < chosen.size(); ++i)
            away.add(chosen[i], commonness[std::size_t(chosen[i])] * distance(places[i].middle.corner(), own.middle.corner()));
        chosen.push_back(away.farthest(kinds, map_seed()));  // so that maps begin with different ones
    }
    return chosen;
}

std::vector<laid_part> parts_in(const map_generator& map, const cell_area& view)
{
    const cell_area near = view.grown(half_width);
    std::vector<laid_part> parts;
    const std::vector<site>& places = clearings_on(map);
    // The kinds are found by index, so this relies on `clearings_on` giving the same order each
    // time. Without clearings the list stays empty, and the loop below has nothing to do.
    if (kept_kinds->empty())
        *kept_kinds = kinds_of(places);
    for (std::size_t i = 0; i < places.size(); ++i) {
        const cell middle = places[i].middle;
        const int kind = (*kept_kinds)[i];
        if (middle.column < near.left || middle.column > near.right || middle.row < near.top || middle.row > near.bottom)
            continue;
        // The kinds before `toadstools` double as frames of the picture, so their order in the
        // enum can't change by itself.
        if (kind == toadstools)
            lay_ring_of_toadstools(map, middle, parts);
        else
            lay_picture(map, middle, kind, parts);
    }
    return parts;
}

}

// An oval a little larger than the ring of toadstools: 50 pixels to the side is still on the
// place, 40 pixels below is not.
bool lies_on_bog_place(point at, point middle)
{
    constexpr double half_across = 52, half_down = 38;
    return std::hypot((at.x - middle.x) / half_across, (at.y - middle.y) / half_down) < 1;
}

std::vector<point> bog_places_in(const map_generator& map, const rectangle& area)
{
    constexpr double reach = 60;
    std::vector<point> found;
    for (const site& place : clearings_on(map)) {
        const point middle = place.middle.corner();
        if (square_around(middle, reach).overlaps(area))
            found.push_back(middle);
    }
    return found;
}

void draw_bog_places(const map_generator& map, const cell_area& view) { draw_all(parts_in(map, view)); }
