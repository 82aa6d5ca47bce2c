#include "boulders.h"

#include "growth.h"
#include "shrubs.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr ramp rock = faded(faded(stone, khaki, 0.45), linen, 0.16);

// Shares of its width and height, from the upper left. The brow is the edge between the top and the front.
struct outline_of_boulder {
    spot left, shoulder, peak, back, right;
    spot left_brow, right_brow;
    double arris;  // where the lit side of its front ends at the ground
};
constexpr std::array<outline_of_boulder, 4> outlines{{
    {{0, 0.42}, {0.16, 0.12}, {0.5, 0}, {0.84, 0.1}, {1, 0.4}, {0.3, 0.5}, {0.7, 0.44}, 0.62},
    {{0, 0.3}, {0.12, 0.06}, {0.4, 0}, {0.8, 0.26}, {1, 0.56}, {0.26, 0.4}, {0.62, 0.56}, 0.54},
    {{0, 0.56}, {0.22, 0.24}, {0.6, 0}, {0.9, 0.04}, {1, 0.3}, {0.36, 0.62}, {0.76, 0.4}, 0.72},
    {{0, 0.34}, {0.08, 0.12}, {0.46, 0.02}, {0.92, 0.08}, {1, 0.32}, {0.22, 0.44}, {0.8, 0.42}, 0.76},
}};

// Its top lies in the light, its right side in the shade.
void draw_boulder(canvas& c, const boulder& b)
{
    const outline_of_boulder& o = outlines[std::size_t(b.form) % outlines.size()];
    const auto at = [&](spot share) {
        const double wobble = std::min(1.2, b.width * 0.05);
        return spot{b.x + share.x * b.width + (share.x > 0 && share.x < 1 ? c.random(-wobble, wobble) : 0),
            b.foot - (1 - share.y) * b.height + (share.y > 0 && share.y < 1 ? c.random(-wobble, wobble) : 0)};
    };
    const spot left = at(o.left), shoulder = at(o.shoulder), peak = at(o.peak), back = at(o.back), right = at(o.right),
               left_brow = at(o.left_brow), right_brow = at(o.right_brow), arris = at({o.arris, 1}), left_foot = at({0, 0.88}),
               right_foot = at({1, 0.88}), left_end = at({0.08, 1}), right_end = at({0.92, 1});
    c.polygon({left, left_brow, right_brow, arris, left_end, left_foot}, rock[3]);
    c.polygon({right_brow, right, right_foot, right_end, arris}, rock[2]);
    c.polygon({left, shoulder, peak, back, right, right_brow, left_brow}, rock[4]);
    c.polygon({left, shoulder, peak, left_brow}, rock[5]);
}

// Moss hangs over the upper edge in lobes, the longer the higher `share` is. Enough stone stays bare to be no bush.
void lay_cap(canvas& c, const boulder& b, const ramp& cushion, double share)
{
    for (int x = int(b.x); x < b.x + b.width; ++x) {
        int crest = std::max(0, int(b.foot - b.height));
        while (crest < b.foot && !c.filled(x, crest))
            ++crest;
        const double lush = hills(x, b.foot, 7, c.seed() + 3) + share - 1;
        const int reach = int(b.height * std::min(0.42, 0.9 * lush) + 2 * speck(x / 2, 1, c.seed()));
        for (int down = 0; down < reach && c.filled(x, crest + down); ++down) {
            const bool is_tuft = hills(x + down, down * 2, 3, c.seed() + 4) > 0.56;
            c.set(x, crest + down, cushion[down >= reach - 1 ? 2 : down < 1 ? 5 : is_tuft ? 4 : 3]);
        }
        if (reach > 0)
            c.tint(x, crest + reach, rock[1], 0.5);
    }
}

using group = std::vector<boulder>;

// Those behind come first. Positions are shares of the canvas.
const std::vector<group> low_groups = {
    {{0.3, 0.8, 0.7, 0.8, 2}, {0, 1, 0.58, 0.72, 0}, {0.52, 1, 0.34, 0.42, 3}},
    {{0, 1, 1, 1, 1}, {0.62, 1, 0.38, 0.5, 0}},
    {{0, 0.86, 0.6, 0.86, 1}, {0.42, 1, 0.58, 0.8, 2}, {0.08, 1, 0.36, 0.4, 3}},
    {{0, 1, 1, 0.96, 3}, {0, 1, 0.3, 0.46, 0}},
};
// Bushes join these. Stones right above each other would look like a pillar.
const std::vector<group> upright_groups = {
    {{0.44, 0.5, 0.56, 0.24, 0}, {0, 0.96, 0.84, 0.42, 1}},
    {{0.16, 0.86, 0.84, 0.46, 0}, {0, 1, 0.56, 0.24, 1}},
    {{0, 0.66, 0.5, 0.22, 2}, {0.1, 0.98, 0.9, 0.4, 1}},
};
const std::vector<group> large_groups = {
    {{0.5, 0.46, 0.46, 0.26, 0}, {0, 0.96, 0.94, 0.6, 1}, {0.66, 1, 0.34, 0.2, 3}},
    {{0, 0.54, 0.5, 0.3, 1}, {0.1, 0.96, 0.9, 0.56, 2}, {0, 1, 0.36, 0.22, 0}},
    {{0, 0.96, 1, 0.66, 0}, {0, 1, 0.4, 0.24, 3}, {0.66, 1, 0.3, 0.14, 1}},
};

// Bushes fill a deep place from its far end on, row by row.
void grow_behind(canvas& c, thicket plant)
{
    const double wide = std::min(15.0, c.width() * 0.7);
    for (double foot = 18; foot < c.height() * 0.8; foot += 7)
        for (double x = wide / 2; x < c.width(); x += c.random(7, 11))
            draw_thicket_plant(c, plant, {std::min(x, c.width() - wide / 2), foot + c.random(0, 3)}, {wide, c.random(13, 18)});
}

void draw_mossy_boulders(canvas& c, int variant, const ramp& cushion, double share, thicket plant)
{
    if (c.width() <= c.height())
        grow_behind(c, plant);
    for (const boulder& b : group_of_boulders(c, variant)) {
        c.layer(rock[1], [&](canvas& one) {
            draw_boulder(one, b);
            lay_cap(one, b, cushion, share - c.random(0.05, 0.4));
        });
        for (double x = b.x + c.random(0, 4); x < b.x + b.width; x += c.random(3, 9))  // between it and the next
            draw_tussock(c, {x, b.foot - 1}, c.random(3, 5), c.random(2, 5), cushion, 0.55);
    }
}

void grow_fringe(canvas& c, const ramp& blades, double highest, double light)
{
    const int foot = c.height() - 1;
    for (double x = c.random(0, 3); x < c.width(); x += c.random(2, 5))
        draw_tussock(c, {x, double(foot - c.random_whole(0, 1))}, c.random(3, 6), c.random(2, highest), blades, light);
}

}

std::vector<boulder> group_of_boulders(const canvas& c, int variant)
{
    constexpr int edge = 1;  // px, for the dark line around them
    const double w = c.width() - 2 * edge, h = c.height() - 2 * edge;
    const auto& groups = w > h ? low_groups : w < 20 ? upright_groups : large_groups;
    group all = groups[std::size_t(variant) % groups.size()];
    const bool is_mirrored = variant / int(groups.size()) % 2;
    for (boulder& b : all)
        b = {edge + (is_mirrored ? 1 - b.x - b.width : b.x) * w, edge + b.foot * h, b.width * w, b.height * h,
            b.form + variant / 2};
    return all;
}

void draw_outcrop(canvas& c, int variant, thicket plant)
{
    const ramp& leaves = leaves_of(plant);
    draw_mossy_boulders(c, variant, faded(moss, leaves, 0.4), 0.8, plant);
    const double wide = std::min(12.0, c.width() * 0.45);
    const bool is_left = c.random() < 0.5;
    draw_thicket_plant(c, plant, {is_left ? wide / 2 : c.width() - wide / 2, double(c.height())}, {wide, c.height() * 0.2 + 3});
    grow_fringe(c, leaves, 5, 0.5);
}

void draw_outcrop_in_a_glade(canvas& c, int variant)
{
    const ramp& blades = blades_of_any_meadow();
    constexpr std::array bushes{thicket::elder, thicket::bramble, thicket::ivy};
    draw_mossy_boulders(c, variant, blades, 0.75, bushes[std::size_t(variant) % bushes.size()]);
    grow_fringe(c, blades, 6, 0.6);
    constexpr std::array all_petals{linen, brass, blue, crimson};
    const ramp& petals = all_petals[std::size_t(variant) % all_petals.size()];
    for (int i = 0; i < 3; ++i)
        flower(c, c.random_whole(2, c.width() - 3), c.height() - 1, petals[4], petals[5], c.random_whole(3, 6));
}
