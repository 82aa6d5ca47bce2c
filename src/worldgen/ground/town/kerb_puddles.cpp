#include "worldgen/ground/town/kerb_puddles.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/town/paved_view.h"
#include "worldgen/ground/town/square_pattern.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

// Water that lies along a line. `out` leads from the kerb over the slabs; without a kerb it is zero.
struct puddle {
    point middle;
    cell out;
    bool is_level = true;
    int half_length = 0;
    double widest = 0;
};

room_state<kept_by_box<std::optional<puddle>>> known;
constexpr cell box_size{15, 10};

// Slabs that no street covers.
bool is_open_slab(const paved_view& seen, cell c)
{
    const map_generator& map = seen.map;
    return seen.is_paved(c.column, c.row) && map.is_walkable(c.column, c.row) && map.layer_tileset_road->at(c.middle()) == 0
        && map.layer_tileset_parking->at(c.middle()) == 0;
}

bool is_plain_around(cell c)
{
    constexpr int across = 3;
    return is_plain_paving(c) && is_plain_paving(c + cell{across, 0}) && is_plain_paving(c + cell{-across, 0});
}

bool is_along_a_kerb(const paved_view& seen, cell c, cell out)
{
    constexpr int half = 3;
    const cell along{std::abs(out.row), std::abs(out.column)};
    for (int aside = -half; aside <= half; ++aside) {
        const cell here = c + along * aside, beyond{here.column - out.column, here.row - out.row};
        if (!is_open_slab(seen, here) || !is_open_slab(seen, here + out) || is_open_slab(seen, beyond)
            || !seen.map.is_walkable(beyond.column, beyond.row))
            return false;
    }
    return is_plain_around(c) && !lies_in_a_centrepiece(seen.map, c);
}

// One lies in each box of the map at most, at a kerb if there is one.
std::optional<puddle> find_puddle(const paved_view& seen, cell box)
{
    constexpr int salt = 3181, tries = 40, in_the_open = 10;
    constexpr std::array<cell, 4> ways_out{{{0, 1}, {0, -1}, {1, 0}, {-1, 0}}};
    constexpr double share_of_boxes = 85;  // percent
    if (!looks_of(box).chance(share_of_boxes))
        return {};
    random_source looks = looks_of(box + cell{salt, 0});
    for (int i = 0; i < tries; ++i) {
        const cell c{box.column * box_size.column + int(looks.whole(0, box_size.column - 1)),
            box.row * box_size.row + int(looks.whole(0, box_size.row - 1))};
        for (const cell out : ways_out)
            if (is_along_a_kerb(seen, c, out)) {
                const point to_the_kerb{-out.column * tile_size / 2.0, -out.row * tile_size / 2.0};
                const bool is_level = out.row != 0;
                return puddle{c.middle() + to_the_kerb, out, is_level, int(is_level ? looks.whole(38, 66) : looks.whole(28, 48)),
                    looks.real(15, 26)};
            }
        if (i >= tries - in_the_open && is_open_slab(seen, c) && is_plain_around(c) && !lies_in_a_centrepiece(seen.map, c))
            return puddle{c.middle(), {}, true, int(looks.whole(30, 54)), looks.real(17, 27)};
    }
    return {};
}

// How far the water reaches over the slabs at each px of its length. It has a bay or two.
std::vector<double> reach_of(const puddle& one, random_source& looks)
{
    const double first = looks.real(0, 6), second = looks.real(0, 6), lean = looks.real(-0.35, 0.35);
    std::vector<double> reach;
    for (int along = -one.half_length; along <= one.half_length; ++along) {
        const double share = double(along) / one.half_length,
                     swing = std::sin(along / 14.0 + first) + 0.4 * std::sin(along / 7.0 + second);
        const double round = std::sqrt(std::max(0.0, 1 - share * share));
        reach.push_back(std::round(one.widest * round * (0.72 + 0.2 * swing + lean * share)));
    }
    return reach;
}

void draw_puddle(const puddle& one)
{
    constexpr int damp = 3, shallow = 2;
    constexpr double towards_the_kerb = 4;  // px: no water ends along a ruler
    constexpr double whole = 0.94, half = 0.62;
    static const sprite_id sky("s_floor_mirrored_sky");
    const sprite_facts& picture = sprite_info(sky);
    random_source looks = looks_of(cell_at(one.middle));
    const std::vector<double> reach = reach_of(one, looks);
    const double frame = double(looks.whole(0, picture.frames - 1));
    const bool has_kerb = one.out != cell{};
    const int farthest = int(one.widest * 1.6) + damp;
    // How deep a pixel lies in the water, in px from the shore.
    const auto depth = [&](int across, int down) {
        const int along = one.is_level ? across : down,
                  out = one.is_level ? down * (one.out.row < 0 ? -1 : 1) : across * one.out.column;
        if (std::abs(along) > one.half_length)
            return -double(damp + 1);
        const double here = reach[std::size_t(along + one.half_length)];
        if (!has_kerb)
            return here / 2 - std::abs(out - 3 * std::sin(along / 17.0));
        return out >= 0 ? here - out : std::min(here, towards_the_kerb + 2 * std::sin(along / 12.0)) + out;
    };
    enum kind { dry, wet_slab, far_shore, near_shore, shoal, water };
    const auto kind_at = [&](int across, int down) {
        const double here = depth(across, down);
        return here <= -damp               ? dry
            : here <= 0                    ? wet_slab
            : depth(across, down - 1) <= 0 ? far_shore
            : depth(across, down + 1) <= 0 ? near_shore
            : here <= shallow              ? shoal
                                           : water;
    };
    const int half_width = one.is_level ? one.half_length : farthest, half_height = one.is_level ? farthest : one.half_length;
    // The far shore mirrors what stands behind it, unless it is narrow.
    constexpr int only_sky = 16;
    const int highest = int(std::ranges::max(reach)),
              first_row = !one.is_level ? -half_height - only_sky
        : !has_kerb                     ? -highest / 2
        : one.out.row < 0               ? -highest
                                        : -int(towards_the_kerb);
    const draw_scope scope;
    for (int down = -half_height; down <= half_height; ++down)
        for (int from = -half_width, to = from; from <= half_width; from = to) {
            const kind what = kind_at(from, down);
            while (to <= half_width && kind_at(to, down) == what)
                ++to;
            const point at = one.middle + point{double(from), double(down)};
            const auto fill = [&](colour tint, double alpha) {
                drawing().colour = tint;
                drawing().alpha = alpha;
                draw_rectangle(at.x, at.y, at.x + to - from - 1, at.y);
            };
            const int beyond = std::max(down - first_row, 0) % (2 * picture.height),  // long ones mirror the picture, too
                row = std::min(beyond, 2 * picture.height - 1 - beyond), left = (from + half_width) % picture.width;
            switch (what) {
            case dry: break;
            case wet_slab: fill(rgb(20, 26, 44), 0.2); break;
            case far_shore: fill(rgb(20, 26, 44), 0.42); break;
            case near_shore: fill(rgb(150, 176, 190), 0.26); break;
            default:
                draw_sprite_part(sky, frame, left, row, std::min(to - from, picture.width - left), 1, at.x, at.y, 1, 1, white,
                    what == water ? whole : half);
            }
        }
}

}

void draw_kerb_puddles(const paved_view& seen)
{
    constexpr int reach = 5;  // cells
    known->each_near(
        cells_in_view(seen.map).grown(reach), box_size, {seen.map.grid_tile_w, seen.map.grid_tile_h},
        [&](cell box) { return find_puddle(seen, box); },
        [](const std::optional<puddle>& one) {
            if (one)
                draw_puddle(*one);
        });
}
