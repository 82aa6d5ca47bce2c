/*
 * Draws trails of spilled ore, sulphur and oil on straight roads. draw_road_spills looks for runs
 * of three plain road tiles and picks some of them by chance; draw_trail chooses a substance for
 * each and lays its layers of blots over one another.
 */
#include "worldgen/ground/town/road_spills.h"

#include "engine/graphics/draw.h"
#include "engine/world/rooms.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <span>

using namespace worldgen;

namespace {

// A trail is put together out of blots, layer by layer. A layer covers the part of the trail that is at least `from` thick, from
// 0 to 1.
struct trail_layer {
    double from;
    point shift;
    colour tint;
    double alpha = 1;
    bool is_loose = false;  // only grains
};
// The layers are drawn in this order: loose grains, a dark layer shifted down and right, the body,
// and a lighter one shifted up and left.
constexpr trail_layer iron[] = {{0, {}, rgb(124, 76, 56), 1, true}, {0.8, {1, 2}, rgb(72, 46, 42)}, {0.8, {}, rgb(112, 70, 55)},
    {0.95, {-2, -3}, rgb(134, 84, 62)}};
constexpr trail_layer sulphur[] = {{0, {}, rgb(126, 114, 82), 1, true}, {0.9, {1, 2}, rgb(80, 73, 56)},
    {0.9, {}, rgb(114, 105, 80)}, {1, {-2, -3}, rgb(128, 118, 88)}};
constexpr trail_layer oil[] = {
    {0, {}, rgb(50, 52, 62), 0.2}, {0.4, {}, rgb(50, 54, 68), 0.34}, {0.9, {-2, -3}, rgb(86, 98, 116), 0.3}};
// Repeats serve as weights: iron comes up in 3 of 7 cases, oil and sulphur in 2 each.
constexpr std::array<std::span<const trail_layer>, 7> trails{iron, oil, sulphur, oil, iron, sulphur, iron};

constexpr int tiles_a_trail = 3;

void draw_trail(cell first, bool is_level)
{
    constexpr double stride = 9, length = tiles_a_trail * way_size, lane = 11, swing = 5;
    static const sprite_id blots("s_floor_spilled");
    random_source looks = looks_of({first.column + (is_level ? 1 : 2), first.row});
    const auto& layers = trails[std::size_t(looks.whole(0, int(trails.size()) - 1))];
    // The length has to exceed 190 px, or `to` could fall short of `from`.
    const double from = looks.real(20, 80), to = looks.real(length - 110, length - 20), side = looks.chance(50) ? lane : -lane,
                 phase = looks.real(0, 6);
    for (const auto& [thick, shift, tint, alpha, is_loose] : layers)
        for (double along = from; along < to; along += stride) {
            // Most of it has fallen at once, and the rest has trickled out on the way.
            const double way = (along - from) / (to - from);
            // The sine peaks at about 0.3 of the way, where 0.3 to the power of 0.6 is about a
            // half. The slow wave adds up to 0.15, so even a layer from 1 shows in places.
            if (std::sin(std::numbers::pi * std::pow(way, 0.6)) + 0.15 * std::sin(along / 13 + phase) <= thick)
                continue;
            const double aside = way_size / 2.0 + side + swing * std::sin(along / 23 + phase);
            const point at = point{double(first.column * way_size), double(first.row * way_size)}
                + (is_level ? point{along, aside} : point{aside, along}) + shift;
            const int variants = sprite_info(blots).frames / 2;
            // Solid blots fill the first half of the frames and grains the second. With 8
            // variants, a loose blot at 30 px gets 3 * 5 % 8 + 8 = 15. Solid layers get the same
            // frame at the same spot, so their shapes match.
            const double frame = double(int(along / stride) * 5 % variants + is_loose * variants);
            draw_sprite(blots, frame, nearest_pixel(at), 1, 1, 0, tint, alpha);
        }
}

}

void draw_road_spills(const map_generator& map)
{
    constexpr tile across = 1, upright = 5;  // the plain ones
    constexpr double share = 36;             // percent
    cell_area seen = cells_under(visible_area(), way_size);
    // A trail is drawn from its first tile, which may lie left of or above the view.
    seen.left -= tiles_a_trail;
    seen.top -= tiles_a_trail;
    each_cell(seen, [&](cell way) {
        for (const bool is_level : {true, false}) {
            // Trails start at every third tile only, so two in one line can't overlap.
            if ((is_level ? way.column : way.row) % tiles_a_trail)
                continue;
            const tile plain = is_level ? across : upright;
            bool is_plain = true;
            // The flag moves the test along the columns or the rows. The first tile can't be both
            // plain ones, so a cell starts one trail at most.
            for (int number = 0; number < tiles_a_trail; ++number)
                is_plain &= map.layer_tileset_road->get(way.column + number * is_level, way.row + number * !is_level) == plain;
            if (is_plain && looks_of(way).chance(share))
                draw_trail(way, is_level);
        }
    });
}
