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
constexpr bool is_withered(thicket kind) { return kind >= thicket::reeds; }

using sides = std::array<int, 4>;  // left, top, right, bottom

// Where a thicket grows: the ground that is blocked, and how far up its leaves reach.
struct plot {
    int left, right, crest, foot;
    int width() const { return right - left; }
    int height() const { return foot - crest; }
};

// Mossy earth in the shade between the stems. It covers the blocked ground, with round corners.
void dark_floor(canvas& c, const plot& p, const ramp& leaves)
{
    const double x = (p.left + p.right) / 2.0, half = p.width() / 2.0 - 2;
    const int top = p.foot - int(p.height() * (p.height() > 16 ? 0.66 : 0.4));
    const double y = (top + p.foot) / 2.0, deep = (p.foot - top) / 2.0;
    const std::array<rgba, 2> soil{mix(leaves[2], moss[2], 0.5), mix(leaves[1], moss[2], 0.4)};
    c.each(p.left, top, p.width(), p.foot - top, [&](int i, int j) {
        const double u = std::abs(i + 0.5 - x) / half, v = std::abs(j + 0.5 - y) / deep;
        return std::pow(u, 3.5) + std::pow(v, 3.5) < 1 - 0.4 * speck(i / 2, j / 2, c.seed()) ? soil[j % 3 != 0] : clear;
    });
}

// Plants in rows, the far ones first, and now and then a young tree between them. They leave a gap around the column `gap`.
void plant_rows(canvas& c, const plot& p, thicket kind, int gap, bool has_sapling)
{
    constexpr int gap_reach = 9;
    const auto [widest, highest] = stature_of(kind);
    const double high = std::min<double>(std::clamp(0.6 * p.height(), highest, 1.4 * highest), p.height() - 1);
    const double wide = std::min<double>(widest, p.width() - 2), depth = p.height() - 1 - high;
    const int rows = 1 + int(std::ceil(depth / (0.6 * high)));
    for (int row = 0; row < rows; ++row) {
        const int behind = rows - 1 - row;
        const double y = p.foot - (rows > 1 ? depth * behind / (rows - 1) : 0);
        const double room = std::max(0.0, p.width() - 2 - wide - 7 * behind);
        const int count = 1 + int(std::ceil(room / (0.72 * wide)));
        if (behind == 0 && has_sapling)
            draw_thicket_sapling(c, {p.left + p.width() * c.random(0.4, 0.6), y - 3}, p.height() - 5, is_withered(kind));
        for (int i = 0; i < count; ++i) {
            const double share = count > 1 ? double(row % 2 ? i : count - 1 - i) / (count - 1) : 0.5;
            const double x = (p.left + p.right) / 2.0 + room * (share - 0.5), aside = std::abs(share - 0.5) * 2;
            const double tall = high * c.random(0.7, 1) * (1 - 0.42 * aside * aside) * (behind == 0 && has_sapling ? 0.6 : 1);
            if (behind == 0 || std::abs(x - gap) > gap_reach)
                draw_thicket_plant(c, kind, {x, std::floor(y - (behind ? 0 : 1.5 * aside * aside))},
                    {wide * c.random(0.9, 1) * (1 - 0.12 * behind), tall});
        }
    }
}

// Creepers hang over a thing in tongues of uneven length. One of its upper corners is still bare, and so is some of its front.
void climb_over(canvas& c, const canvas& below, const plot& p, thicket kind)
{
    const auto [wide, high] = stature_of(kind);
    const ramp& leaves = leaves_of(kind);
    const bool is_left_bare = c.random() < 0.5;
    std::vector<clump> clumps;
    for (double y = p.crest + high / 2; y < p.foot - 2; y += high * 0.4)
        for (double x = p.left + c.random(3, 6); x < p.right - 3; x += wide * c.random(0.35, 0.6)) {
            const double along = (x - p.left) / p.width(), down = (y - p.crest) / p.height();
            const double rx = std::min({wide * c.random(0.25, 0.45), x - p.left - 3, p.right - 3 - x});
            const double ry = std::min(high * c.random(0.3, 0.42), p.foot - 1 - y);
            const bool is_corner = (is_left_bare ? along : 1 - along) + 0.6 * down < 0.5;
            const bool is_tongue = hills(x, 0, 9, c.seed() + 6) > 0.9 * down - 0.1 || down > 0.78;
            if (!is_corner && is_tongue && below.filled(int(x), int(y - ry / 2)) && rx > 0.5 && ry > 0.5)
                clumps.push_back({x, y, rx, ry});
        }
    c.layer(leaves[1], [&](canvas& blanket) { foliage(blanket, clumps, leaves, 0.14, 0.72); });
}

// The mass of leaves as a whole has a lit top and a dark foot.
void shade(canvas& c, const plot& p, const ramp& leaves)
{
    constexpr double steps = 5, darkest = 0.5;
    const rgba ground = mix(leaves[1], moss[2], 0.6);  // so that its foot sinks into the land
    for (int y = p.crest; y < p.foot; ++y)
        for (int x = 0; x < c.width(); ++x) {
            const double down = double(y - p.crest) / p.height(), aside = double(x - p.left) / p.width();
            const double depth = 1.3 * down + 0.3 * aside - 0.72 + 0.15 * (hills(x, y, 6, c.seed() + 5) - 0.5);
            const double share = std::round(std::clamp(depth, 0.0, 1.0) * darkest * steps * 2) / (steps * 2);
            c.tint(x, y, ground, share);
            shade_snow(c, x, y, share * 0.8);
        }
}

// What stops people looks out of its thicket, above a ragged rim of leaves and lighter than them: bushes can be walked through.
void look_out(canvas& c, const canvas& thing, const plot& p)
{
    constexpr double in_the_sun = 0.26, lit_from = 0.3;
    const int bare = std::clamp(p.height() * 2 / 5, 5, 12);
    for (int x = 0; x < c.width(); ++x) {
        int top = 0;
        while (top < p.foot && !thing.filled(x, top))
            ++top;
        if (top >= p.foot - 3)
            continue;
        c.erase(x, 0, 1, top);
        const int rim = std::min(top + bare + int(6 * (hills(x, 0, 5, c.seed() + 9) - 0.5)), p.foot - 3);
        for (int y = top; y < rim; ++y)
            if (const rgba own = thing.get(x, y); thing.filled(x, y))
                c.set(x, y, brightness(own) > lit_from ? mix(own, stone[6], in_the_sun) : own);
    }
}

void grow_over(canvas& c, const plot& p, thicket kind, int variant, bool stops_people)
{
    constexpr int large = 40;  // px: what is as wide may show a part of itself, or carry a tree
    constexpr int low = 15;    // px: a single row of plants hides all of it
    const ramp& leaves = leaves_of(kind);
    canvas below(c.width(), c.height(), c.seed());
    below.draw(c, 0, 1);  // it has sunk in
    below.erase(0, p.foot, c.width(), c.height() - p.foot);
    c.erase(0, 0, c.width(), c.height());
    const bool is_large = p.width() >= large && p.height() > 20, shows_itself = is_large && variant % 2 == 0;
    const bool is_tall = p.height() > 1.25 * p.width() && p.height() > 20;
    const int gap = shows_itself ? p.left + int(p.width() * (c.random() < 0.5 ? 0.22 : 0.78)) : -99;
    const bool is_blanket = climbs(kind) && p.height() > low;
    if (p.height() > low)
        dark_floor(c, p, leaves);
    c.each(0, 0, c.width(), p.foot, [&](int x, int y) {
        const bool is_seen = is_blanket || std::abs(x - gap) < 13;
        return is_seen && below.filled(x, y) ? mix(below.get(x, y), leaves[1], is_blanket ? 0.2 : 0.42) : clear;
    });
    if (is_blanket)
        climb_over(c, canvas(c), p, kind);
    else
        plant_rows(c, p, kind, gap, variant % 2 == 1 && (is_tall || (is_large && variant % 16 < 8)));
    shade(c, p, leaves);
    if (stops_people)
        look_out(c, below, p);
    c.each(0, 0, c.width(), p.foot, [&](int x, int y) { return is_crystal(below.get(x, y)) ? below.get(x, y) : clear; });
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

// Which of its pictures a thing shows in a meadow, and on what grass. With crystals, the kinds of grass take turns, two pictures
// each; without, all pictures stand in grass that suits every meadow.
struct place_in_meadow {
    const ramp& blades;
    int picture;
};
place_in_meadow place_of(int variant, const canvas& first)
{
    if (const int kind = variant / 2 % kinds_of_meadow; std::ranges::any_of(first.pixels(), is_crystal))
        return {blades_of_meadow(kind), 2 * kind + variant % 2};
    return {blades_of_any_meadow(), variant};
}

// A thing has sunk into a meadow: its upper half looks out of tall grass. What stops people still reaches the far edge of its
// box.
void lie_low(canvas& c, const sides& box, place_in_meadow place, const frame_drawing& draw_thing, bool stops_people = false)
{
    constexpr std::uint32_t same = 4711;  // equal frames take up memory once
    constexpr int row = 4;                // px from one row of grass to the next
    const int height = box[3] - box[1];
    const int left = std::max(0, box[0] - 3), right = std::min(c.width(), box[2] + 3);
    c.seed(same + std::uint32_t(place.picture));
    canvas thing(c.width(), c.height(), c.seed());
    draw_thing(thing, place.picture);
    int crest = 0;
    while (crest < box[3] && std::ranges::none_of(std::views::iota(0, c.width()), [&](int x) { return thing.filled(x, crest); }))
        ++crest;
    const int sunk = std::clamp(box[1] + 1 - crest, 2, stops_people ? 3 : 8), foot = box[3];
    const ramp& blades = place.blades;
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
    constexpr double in_moss = 0.3, contrast = 0.36;
    for (int y = 0; y < foot - sunk - hidden; ++y)
        for (int x = 0; x < c.width(); ++x)
            if (const rgba own = thing.get(x, y); thing.filled(x, y) && !is_crystal(own)) {
                const rgba plane = mix(own, stone[brightness(own) > 0.42 ? 5 : 1], contrast);  // its top faces the sky
                c.set(x, y + sunk, mossy(plane, x, y, in_moss, blades, c.seed() + 8));
            }
    grass(foot, 6, 0.3);
    c.each(0, 0, c.width(), foot - sunk, [&](int x, int y) { return is_crystal(thing.get(x, y)) ? thing.get(x, y) : clear; });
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
        return lie_low(c, box, {blades_of_meadow(kind), 2 * kind}, draw_stump);
    const int number = (form - 1) % (kind == straw ? all : green_clumps);
    const auto& [left, right, height] = clumps[number];
    const double x = (box[0] + box[2]) / 2.0;
    c.seed(same + std::uint32_t(kind * all + number));
    draw_high_grass(c, x + left, x + right, box[3], height, blades_of_meadow(kind));
}

}

void let_overgrow(sheet& things, int left, const frame_drawing& in_glades)
{
    const int whole = things.frame_count;
    const sides box = things.mask.value_or(sides{0, things.height / 2, things.width, things.height});
    things.drawing = [=, draw = things.drawing](canvas& c, int frame) {
        if (frame >= 3 * whole && in_glades)
            return in_glades(c, frame % whole);
        if (frame >= 3 * whole) {
            canvas first(c.width(), c.height());
            draw(first, 0);
            return lie_low(c, box, place_of(frame % whole, first), draw, left == 0);
        }
        constexpr int distinct = 2 * thicket_kinds;
        int variant = frame % whole;
        if (frame >= whole && variant >= distinct) {  // it is the same picture again, which takes up memory once
            const int again = variant % distinct;
            c.seed(c.seed() - std::uint32_t(variant - again));
            variant = again;
        }
        draw(c, variant);
        if (frame < whole)
            return;
        constexpr int above = 11, margin = 3;  // px around the box, where the picture has room
        const int highest = left == 0 ? std::min(box[3] - 1, box[3] - box[1] + above) : c.random_whole(left * 3 / 4, left);
        const plot ground{std::max(0, box[0] - margin), std::min(c.width(), box[2] + margin), box[3] - highest, box[3]};
        c.erase(0, 0, c.width(), ground.crest);
        const int kind = variant / 2 % thicket_kinds;
        grow_over(c, ground, thicket(kind + (frame < 2 * whole ? 0 : thicket_kinds)), variant, left == 0);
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
        // There are fewer sizes than ranks, since equal frames take up memory once.
        constexpr int green[shrub_sizes] = {0, 1, 2, 3, 3, 5}, withered[shrub_sizes] = {0, 2, 2, 4, 4, 4};
        const bool is_green = frame < 2 * whole;
        const int rank = variant / (2 * thicket_kinds) * 2 + variant % 2, size = (is_green ? green : withered)[rank];
        c.seed(std::uint32_t(10 * kind + size));
        draw_shrub(c, thicket(kind + (is_green ? 0 : thicket_kinds)), {(box[0] + box[2]) / 2.0, double(box[3])}, size);
    };
    trees.count(4 * whole);
}
