/*
 * Lays trails of spilled iron, oil or sulphur along straight stretches of plain road. A stretch is
 * three cells long, and whether it has a trail, and what that looks like, comes from random
 * numbers seeded by its first cell. So nothing is stored, and the same trail appears at every
 * draw.
 */
#include "worldgen/ground/road_spills.h"

#include "engine/graphics/draw.h"
#include "engine/world/rooms.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/cell_looks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <span>

using namespace worldgen;

namespace {

// A trail is put together out of blots, layer by layer. A layer covers the part of the trail that is at least `from` thick, and
// its blots have `size` times the trail's thickness.
struct trail_layer {
    double from, size;
    point shift;
    colour tint;
    double alpha;
};
// The order is that of painting: a faint wide stain, a dark copy shifted down as a shadow, the
// body, and a small bright top where the heap is thickest.
constexpr trail_layer iron[] = {{0, 1.25, {}, rgb(118, 74, 58), 0.3}, {0.3, 0.85, {1, 2}, rgb(66, 42, 40), 0.9},
    {0.3, 0.85, {}, rgb(110, 68, 54), 1}, {0.6, 0.45, {-1, -2}, rgb(130, 82, 62), 1}};
constexpr trail_layer sulphur[] = {{0, 1.25, {}, rgb(126, 114, 66), 0.3}, {0.3, 0.85, {1, 2}, rgb(76, 68, 44), 0.9},
    {0.3, 0.85, {}, rgb(122, 110, 64), 1}, {0.6, 0.45, {-1, -2}, rgb(138, 124, 72), 1}};
constexpr trail_layer oil[] = {
    {0, 1.1, {}, rgb(44, 46, 56), 0.45}, {0.3, 0.75, {}, rgb(38, 40, 52), 0.75}, {0.6, 0.3, {-2, -2}, rgb(78, 92, 112), 0.5}};
constexpr std::array<std::span<const trail_layer>, 3> trails{iron, oil, sulphur};

constexpr int tiles_a_trail = 3;

void draw_trail(cell first, bool is_level)
{
    constexpr double stride = 8, length = tiles_a_trail * way_size, lane = 15, swing = 5, blot_radius = 13, widest = 15;
    static const sprite_id blots("s_floor_spilled");
    // Adding the direction gives a level and an upright trail that start in the same cell
    // different looks. The numbers are drawn in a fixed order, so another draw in between would
    // change the trails.
    random_source looks = looks_of({first.column, first.row + is_level});
    const auto& layers = trails[std::size_t(looks.whole(0, int(trails.size()) - 1))];
    const double from = looks.real(10, 60), to = looks.real(length - 90, length - 20), side = looks.chance(50) ? lane : -lane,
                 phase = looks.real(0, 6);
    for (const auto& [thick, size, shift, tint, alpha] : layers)
        for (double along = from; along < to; along += stride) {
            // Most of it has fallen at once, and the rest has trickled out on the way.
            const double way = (along - from) / (to - from);
            // The power moves the peak forward: the sine is highest where way is about 0.31, not
            // 0.5. The second factor ripples between 0.5 and 1, which makes the trail lumpy.
            const double heap = std::sin(std::numbers::pi * std::pow(way, 0.6)) * (0.75 + 0.25 * std::sin(along / 13 + phase));
            if (heap <= thick)
                continue;
            // At a heap of 0.8, a layer of size 0.85 gets blots with a radius of 0.85 * 0.8 * 15,
            // about 10 px.
            const double aside = way_size / 2.0 + side + swing * std::sin(along / 40 + phase), scale = size * heap * widest / blot_radius;
            const point at = is_level ? point{along, aside} : point{aside, along};
            // The frame depends on the place alone, so all layers show the same blot there and fit
            // over each other. Steps of five keep neighbours from showing frames in sequence.
            const double frame = double(int(along / stride) * 5 % sprite_info(blots).frames);
            draw_sprite(blots, frame, first.column * way_size + at.x + shift.x, first.row * way_size + at.y + shift.y, scale, scale, 0,
                tint, alpha);
        }
}

}

void draw_road_spills(const map_generator& map)
{
    constexpr tile across = 1, upright = 5;  // the plain ones
    constexpr double share = 65;             // percent
    const rectangle view = visible_area();
    const cell first = cell_at({view.left, view.top}, way_size), last = cell_at({view.right, view.bottom}, way_size);
    // Trails run right or down from their first cell, so those that begin up to three cells before
    // the view can still reach into it.
    const cell_area seen{first.column - tiles_a_trail, first.row - tiles_a_trail, last.column, last.row};
    each_cell(seen, [&](cell way) {
        for (const bool is_level : {true, false}) {
            // Starting at every third cell keeps trails of one direction from overlapping in a row
            // or column.
            if ((is_level ? way.column : way.row) % tiles_a_trail)
                continue;
            const tile plain = is_level ? across : upright;
            bool is_plain = true;
            // A level stretch from column 6 needs the plain tile at columns 6, 7 and 8. One other
            // tile, such as a bend, rules it out.
            for (int number = 0; number < tiles_a_trail; ++number)
                is_plain &= map.layer_tileset_road->get(way.column + number * is_level, way.row + number * !is_level) == plain;
            if (is_plain && looks_of(way).chance(share))
                draw_trail(way, is_level);
        }
    });
}
