#include "overgrowth.h"

#include "growth.h"
#include "shrubs.h"
#include "thicket_plants.h"
#include "winter.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace {

constexpr bool is_crystal(rgba c) { return c.r > c.g && c.b * 10 > c.g * 14; }
double brightness(rgba c) { return (0.3 * c.r + 0.6 * c.g + 0.1 * c.b) / 255; }
constexpr bool climbs(thicket kind) { return kind == thicket::ivy || kind == thicket::creeper; }

using sides = std::array<int, 4>;  // left, top, right, bottom

// What stops nobody vanishes among loose tufts, up to `high` px above its foot. They have no outline, since one walks through.
void grow_over(canvas& c, const sides& box, int high, thicket kind)
{
    constexpr int margin = 3, row = 3;
    const double middle = (box[0] + box[2]) / 2.0, half = (box[2] - box[0]) / 2.0 + margin;
    for (int up = high / 2; up >= 0; up -= row)
        for (double x = middle - half + c.random(2, 5); x < middle + half - 2; x += c.random(3, 6)) {
            const double aside = std::abs(x - middle) / half, tall = c.random(0.3, 0.6) * high * (1 - 0.5 * aside * aside);
            if (up * 2 < high * (1.2 - aside))
                draw_tussock(c, {x, box[3] - 1.0 - up}, c.random(4, 8), tall, leaves_of(kind), c.random(0.44, 0.56));
        }
}

// Its planes catch more light than the leaves around it, what faces the sky most.
void stand_in_the_light(canvas& c)
{
    constexpr double top_from = 0.43, front_from = 0.17, brighter = 1.1;
    const auto lit = [](int part) { return std::uint8_t(std::min(255.0, part * brighter)); };
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            if (const rgba own = c.get(x, y); c.filled(x, y) && !is_crystal(own) && brightness(own) > front_from) {
                c.set(x, y, {lit(own.r), lit(own.g), lit(own.b), own.a});
                c.tint(x, y, linen[5], brightness(own) > top_from ? 0.08 : 0);
            }
}

// Moss lies in cushions on what is light, since that faces the sky; panes and gaps stay dark. `share` is how much of it there is.
rgba mossy(rgba own, int x, int y, double share, const ramp& blades, std::uint32_t seed)
{
    constexpr double darkest = 0.2, cover = 0.74;
    const double light = brightness(own), cushion = 0.85 * hills(x, y * 1.3, 9, seed) + 0.15 * speck(x / 2, y, seed + 1);
    if (light < darkest || cushion > share)
        return own;
    const double leaf = speck((x + y % 2) / 2, y, seed + 2) - 0.5, edge = cushion > share - 0.07 ? -0.14 : 0;
    return mix(own, blades.at(0.3 + 0.62 * light + 0.2 * leaf + edge), cover);
}

// Moss has spread from the ground up one of its ends, so that it belongs to its place.
void lay_moss(canvas& c, const sides& box, const ramp& cushion, bool is_left)
{
    const double high = box[3] - box[1], wide = box[2] - box[0];
    for (int y = 0; y < box[3]; ++y)
        for (int x = 0; x < c.width(); ++x)
            if (const rgba own = c.get(x, y); c.filled(x, y) && !is_crystal(own)) {
                const double up = (box[3] - y) / high, away = (is_left ? x - box[0] : box[2] - x) / wide;
                c.set(x, y, mossy(own, x, y, 0.6 - 0.2 * up - 0.45 * away, cushion, c.seed() + 8));
            }
}

// Ivy has climbed over one of its ends. It is widest at the ground.
void climb_over(canvas& c, const sides& box, const ramp& leaves, bool is_left)
{
    const canvas bare = c;
    const int foot = box[3];
    const double widest = std::clamp((box[2] - box[0]) * 0.22, 4.0, 9.0);
    const auto is_grown = [&](int x, int y) {
        const double in = is_left ? x - box[0] : box[2] - 1 - x, down = double(y) / foot;
        return bare.filled(x, y) && in < widest * (0.2 + 0.5 * down + 0.8 * (hills(x, y, 6, c.seed() + 6) - 0.3));
    };
    c.layer(leaves[1], [&](canvas& blanket) {
        for (int y = 1; y < foot; ++y)
            for (int x = 0; x < c.width(); ++x) {
                if (is_grown(x, y) && !blanket.filled(x, y))
                    blanket.set(x, y, leaves[2]);
                const double light = 0.86 - 0.4 * y / foot - (is_left ? 0 : 0.08) + 0.3 * (speck(x, y, c.seed() + 7) - 0.5);
                if (is_grown(x, y) && is_grown(x + 1, y + 1) && speck(x, y, c.seed() + 8) < 0.24) {
                    blanket.box(x, y, 2, 2, leaves.at(light - 0.2));
                    blanket.box(x, y, 2, 1, snow_on_leaf(leaves.at(light), light));
                }
            }
    });
}

// Crystals warn, so nothing grows over them.
void uncover_crystals(canvas& c, const canvas& thing)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) { return is_crystal(thing.get(x, y)) ? thing.get(x, y) : clear; });
}

// A ragged fringe before its foot, with gaps.
void grow_before(canvas& c, const sides& box, const ramp& blades, double highest, double light)
{
    constexpr double bare_below = 0.35;
    for (double x = box[0] + c.random(0, 3); x < box[2]; x += c.random(3, 6))
        if (hills(x, 0, 6, c.seed() + 12) > bare_below)
            draw_tussock(c, {x, box[3] - 1.0 - c.random_whole(0, 1)}, c.random(3, 6), c.random(2, highest), blades, light);
}

// What stops people keeps its form and most of its front, since one walks through bushes. A single plant leans against one of its
// ends or climbs over it.
void grow_around(canvas& c, const sides& box, thicket kind)
{
    const ramp& leaves = leaves_of(kind);
    const int width = box[2] - box[0], height = box[3] - box[1];
    const bool is_left = c.random() < 0.5;
    stand_in_the_light(c);
    const canvas thing = c;
    lay_moss(c, box, faded(moss, leaves, 0.4), !is_left);
    if (climbs(kind))
        climb_over(c, box, leaves, is_left);
    grow_before(c, box, leaves, 4, 0.5);
    if (!climbs(kind)) {
        const double wide = std::clamp(width * 0.28, 6.0, 12.0), high = std::clamp(height * 0.36, 5.0, 10.0);
        draw_thicket_plant(c, kind, {is_left ? box[0] + wide / 2 : box[2] - wide / 2, double(box[3])}, {wide, high});
    }
    uncover_crystals(c, thing);
}

// All that is left of a tree in a glade.
void draw_stump(canvas& c, int frame)
{
    const int foot = c.height() - 1, middle = c.width() / 2, high = 8 + frame % 3;
    c.tube(middle - 4, foot - high, 8, high, bark, 1, 4);
    c.polygon({{middle - 4.0, foot - 5.0}, {middle - 7.0, double(foot)}, {middle - 3.0, double(foot)}}, bark[3]);
    c.polygon({{middle + 4.0, foot - 5.0}, {middle + 7.0, double(foot)}, {middle + 2.0, double(foot)}}, bark[1]);
    c.disk(middle, foot - high, 4, 2, mix(wood[3], stone[3], 0.5));
    c.disk(middle + 0.5, foot - high + 0.3, 2, 0.9, mix(wood[2], stone[2], 0.5));
    c.box(middle - 4, foot - high + 2, 2, 4, moss[4]);
    c.outline(bark[0]);
}

// A mound of high grass from `left` to `right`. It is lit at its upper left and has no edge, so that it belongs to the meadow.
void draw_high_grass(canvas& c, double left, double right, double foot, double height, const ramp& blades)
{
    constexpr double row = 2.6;  // px from one row of grass to the next
    const int rows = 2 + int(height / 5);
    const double half = (right - left) / 2, x = (left + right) / 2, high = height - row * (rows - 1);
    for (int behind = rows - 1; behind >= 0; --behind) {
        const double own_half = half * (1 - 0.13 * behind) * c.random(0.86, 1.04);
        for (double aside = -own_half + c.random(1, 3); aside < own_half - 1; aside += c.random(2, 5)) {
            const double out = std::abs(aside / own_half), lush = hills(x + aside, behind * 5, 7, c.seed() + 3);
            const double tall = std::max(2.0, high * (0.5 + 0.9 * lush) * (1 - 0.75 * out * out));
            const double light = 0.5 + 0.04 * behind - 0.08 * aside / half + 0.16 * (lush - 0.5);
            const double y = foot - 1 - row * behind * (1 - 0.5 * out) - 3.4 * out * out - 1.6 * c.random();
            draw_tussock(c, {x + aside, y}, c.random(3, 6), tall, blades, light);
        }
    }
}

constexpr std::uint32_t seed_of_meadows = 4711;  // equal frames take up memory once

// What stops nobody has sunk into it: its upper half looks out of the grass.
void lie_low(canvas& c, const sides& box, int picture, const ramp& blades, const frame_drawing& draw_thing)
{
    constexpr int row = 4;  // px from one row of grass to the next
    const int height = box[3] - box[1];
    const int left = std::max(0, box[0] - 3), right = std::min(c.width(), box[2] + 3);
    c.seed(seed_of_meadows + std::uint32_t(picture));
    canvas thing(c.width(), c.height(), c.seed());
    draw_thing(thing, picture);
    int crest = 0;
    while (crest < box[3] && std::ranges::none_of(std::views::iota(0, c.width()), [&](int x) { return thing.filled(x, crest); }))
        ++crest;
    const int sunk = std::clamp(box[1] + 1 - crest, 2, 8), foot = box[3];
    const auto grass = [&](int y, double tall, double gaps) {
        for (double x = left + c.random(2, 5); x < right - 2; x += c.random(3, 7)) {
            const double aside = std::abs((x - left) / (right - left) * 2 - 1);
            if (c.random() > gaps)
                draw_tussock(c, {x, y - 1 - 3 * aside * c.random()}, c.random(4, 8), tall * c.random(0.6, 1.3), blades, 0.7);
        }
    };
    for (int y = foot - height / 2; y < foot - row; y += row)
        grass(y, 5, 0.6);
    constexpr int hidden = 2;  // px at its foot, so that the grass before it has a ragged end
    constexpr double in_moss = 0.44, contrast = 0.24;
    for (int y = 0; y < foot - sunk - hidden; ++y)
        for (int x = 0; x < c.width(); ++x)
            if (const rgba own = thing.get(x, y); thing.filled(x, y)) {
                const rgba plane = mix(own, stone[brightness(own) > 0.42 ? 4 : 1], contrast);  // its top faces the sky
                c.set(x, y + sunk, mossy(plane, x, y, in_moss, blades, c.seed() + 8));
            }
    grass(foot, 6, 0.3);
}

// What is left of a tree in a meadow: a stump, or high grass that has closed over it.
void draw_remains_of_tree(canvas& c, const sides& box, int variant)
{
    struct clump {
        double left, right, height;
    };
    constexpr clump clumps[] = {{-16, 12, 14}, {-8, 10, 11}, {-10, 15, 13}, {-17, 16, 12}};
    constexpr int straw = kinds_of_meadow - 1, green_clumps = 2, all = int(std::size(clumps));
    constexpr std::uint32_t same = 5120;
    const int form = variant / (2 * kinds_of_meadow) * 2 + variant % 2;
    const int kind = variant / 2 % kinds_of_meadow == straw ? straw : 0;  // equal frames take up memory once
    if (form == 0)
        return lie_low(c, box, 2 * kind, blades_of_meadow(kind), draw_stump);
    const int number = (form - 1) % (kind == straw ? all : green_clumps);
    const auto& [left, right, height] = clumps[number];
    const double x = (box[0] + box[2]) / 2.0;
    c.seed(same + std::uint32_t(kind * all + number));
    draw_high_grass(c, x + left, x + right, box[3], height, blades_of_meadow(kind));
}

}

void let_overgrow(sheet& things, const frame_drawing& in_glades)
{
    const int whole = things.frame_count;
    const sides box = things.mask.value();
    things.drawing = [=, draw = things.drawing](canvas& c, int frame) {
        const int look = frame / whole, variant = frame % whole;
        if (look == 3)
            return in_glades(c, variant);
        draw(c, variant);
        if (look > 0)
            grow_around(c, box, thicket(variant / 2 % thicket_kinds + (look == 1 ? 0 : thicket_kinds)));
    };
    things.count(4 * whole);
}

void let_vanish(sheet& things, int left)
{
    const int whole = things.frame_count;
    const sides box = things.mask.value();
    things.drawing = [=, draw = things.drawing](canvas& c, int frame) {
        constexpr int distinct = 2 * thicket_kinds;
        const int look = frame / whole, variant = frame % whole, plants = variant % distinct;
        if (look == 0)
            return draw(c, variant);
        if (look == 3)
            return lie_low(c, box, variant, blades_of_any_meadow(), draw);
        c.seed(c.seed() - std::uint32_t(variant - plants));  // equal frames take up memory once
        grow_over(c, box, c.random_whole(left * 3 / 4, left), thicket(plants / 2 + (look == 1 ? 0 : thicket_kinds)));
    };
    things.count(4 * whole);
}

void let_shrubs_grow(sheet& trees)
{
    const int whole = trees.frame_count;
    const sides box = trees.mask.value();
    trees.drawing = [=, draw = trees.drawing](canvas& c, int frame) {
        const int variant = frame % whole, kind = variant / 2 % thicket_kinds;
        if (frame < whole)
            return draw(c, frame);
        if (frame >= 3 * whole)
            return draw_remains_of_tree(c, box, variant);
        // Withered ones have fewer sizes than ranks, since equal frames take up memory once.
        constexpr int green[shrub_sizes] = {0, 1, 2, 3, 4, 5}, withered[shrub_sizes] = {0, 2, 2, 5, 4, 5};
        const bool is_green = frame < 2 * whole;
        const int rank = variant / (2 * thicket_kinds) * 2 + variant % 2, size = (is_green ? green : withered)[rank];
        c.seed(std::uint32_t(10 * kind + size));
        draw_shrub(c, thicket(kind + (is_green ? 0 : thicket_kinds)), {(box[0] + box[2]) / 2.0, double(box[3])}, size);
    };
    trees.count(4 * whole);
}
