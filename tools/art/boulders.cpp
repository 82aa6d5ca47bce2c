#include "boulders.h"

#include "growth.h"
#include "shrubs.h"
#include "weathering.h"
#include "winter.h"

#include <algorithm>
#include <cmath>

namespace {

// They lie in green land for ever, so that their light and their dark sides hardly differ.
constexpr ramp weathered(const ramp& stone, const ramp& lichen)
{
    ramp old = faded(stone, lichen, 0.3);
    for (rgba& step : old.steps)
        step = mix(step, old.steps[3], 0.24);
    return old;
}
constexpr ramp sandstone = weathered(faded(khaki, stone, 0.3), bark), slate = weathered(faded(stone, khaki, 0.36), moss),
               granite = weathered(faded(earth, linen, 0.24), olive);
constexpr std::array stones{sandstone, slate, granite};
static_assert(stones.size() == kinds_of_stone);

using group = std::vector<rock>;  // those behind come first; positions are shares of the ground
struct plan {
    double far, squareness;  // px from the canvas's upper edge to the ground
    std::array<group, forms_of_outcrops> rocks;
};

const plan low{6, 0.75,
    {{
        {{0, 0, 0.74, 1, 8}, {0.62, 0.3, 1, 1, 4}},
        {{0.2, 0, 1, 0.95, 8, 3}, {0, 0.24, 0.36, 1, 4}},
        {{0.4, 0, 1, 0.86, 7}, {0, 0.1, 0.6, 1, 6}},
        {{0, 0, 1, 1, 8}},
    }}};
const plan upright{5, 0.85,
    {{
        {{0.08, 0, 1, 0.6, 6}, {0, 0.36, 0.92, 1, 7}},
        {{0, 0, 0.92, 0.5, 5}, {0.06, 0.26, 1, 1, 8}},
        {{0, 0, 1, 0.84, 8}, {0, 0.66, 0.7, 1, 4}, {0.5, 0.74, 1, 1, 3}},
        {{0.1, 0, 1, 0.4, 5}, {0, 0.16, 1, 0.8, 7}, {0.3, 0.68, 1, 1, 4}},
    }}};
const plan large{7, 0.75,
    {{
        {{0, 0, 0.8, 0.62, 9}, {0.3, 0.24, 1, 1, 11}, {0, 0.56, 0.46, 1, 6}},
        {{0.1, 0, 1, 0.5, 8}, {0, 0.12, 1, 0.94, 13, 5}, {0.56, 0.78, 1, 1, 4}},
        {{0, 0, 1, 0.84, 12}, {0, 0.62, 0.52, 1, 6}, {0.6, 0.72, 1, 1, 4}},
        {{0.24, 0, 1, 0.56, 9}, {0, 0.14, 0.7, 0.8, 10}, {0.3, 0.48, 1, 1, 9}},
    }}};

void draw_rocks(canvas& c, int stone_kind, int form, const ramp& cushion, double share)
{
    const ramp& colours = stones[std::size_t(stone_kind)];
    constexpr double small = 13;  // px: moss would hide most of it
    for (const rock& r : rocks_on(c, form, stone_kind % 2)) {
        const bool is_small = r.right - r.left < small;
        c.layer(mix(colours[1], cushion[0], 0.5), [&](canvas& one) {
            draw_rock(one, r, colours, cushion, is_small ? share - 0.18 : share);
            if (!is_small)
                crack(one, r.left + c.random(0.35, 0.7) * (r.right - r.left), r.far + 1, 1.5, int(r.near - r.far) / 2, colours[2],
                    c.seed());
        });
        c.seed(c.seed() + 17);
    }
}

void grow_fringe(canvas& c, const ramp& blades, double highest, double light)
{
    const int foot = c.height() - 1;
    for (double x = c.random(0, 5); x < c.width(); x += c.random(3, 8))
        draw_tussock(c, {x, double(foot - c.random_whole(0, 1))}, c.random(3, 5), c.random(2, highest), blades, light);
}

}

std::vector<rock> rocks_on(const canvas& c, int form, bool is_mirrored)
{
    constexpr int edge = 1;  // px, for the dark line around them
    const double w = c.width() - 2 * edge, h = c.height() - edge;
    const plan& all = w > h ? low : w < 20 ? upright : large;
    group own = all.rocks[std::size_t(form)];
    for (rock& r : own) {
        const double left = is_mirrored ? 1 - r.right : r.left, right = is_mirrored ? 1 - r.left : r.right, deep = h - all.far;
        r = {edge + left * w, all.far + r.far * deep, edge + right * w, all.far + r.near * deep, std::min(r.high, 0.3 * h + 2),
            r.ledge, r.is_split, all.squareness};
    }
    return own;
}

void draw_outcrop(canvas& c, int stone_kind, int form, thicket plant)
{
    const ramp& leaves = leaves_of(plant);
    draw_rocks(c, stone_kind, form, faded(moss, leaves, 0.3), c.width() > c.height() ? 0.52 : 0.6);
    const double wide = std::min(8.0, c.width() * 0.4);
    const bool is_left = c.random() < 0.5;
    draw_thicket_plant(c, plant, {is_left ? wide / 2 : c.width() - wide / 2, double(c.height())}, {wide, 7});
    grow_fringe(c, leaves, 3, 0.5);
}

void draw_outcrop_in_a_glade(canvas& c, int stone_kind, int form)
{
    const ramp& blades = blades_of_any_meadow();
    draw_rocks(c, stone_kind, form, blades, c.width() > c.height() ? 0.48 : 0.56);
    grow_fringe(c, blades, 3, 0.6);
    constexpr std::array all_petals{linen, brass, blue, crimson};
    const ramp& petals = all_petals[std::size_t(form) % all_petals.size()];
    for (int i = 0; i < 3; ++i)
        flower(c, c.random_whole(2, c.width() - 3), c.height() - 1, petals[4], petals[5], c.random_whole(3, 6));
}
