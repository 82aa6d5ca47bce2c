#include "boulders.h"

#include "growth.h"
#include "shrubs.h"
#include "weathering.h"
#include "winter.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr ramp sandstone = faded(faded(khaki, stone, 0.3), bark, 0.2), slate = faded(faded(stone, khaki, 0.3), linen, 0.1),
               granite = faded(faded(earth, brick, 0.4), linen, 0.16);
constexpr std::array stones{sandstone, slate, granite};
static_assert(stones.size() == kinds_of_stone);

using group = std::vector<rock>;  // those behind come first; positions are shares of the ground
struct plan {
    double far, squareness;  // px from the canvas's upper edge to the ground
    std::array<group, forms_of_outcrops> rocks;
};

const plan low{7, 0.85,
    {{
        {{0, 0, 0.66, 0.9, 9}, {0.5, 0.2, 1, 1, 6}},
        {{0.26, 0, 1, 0.95, 9, 3}, {0, 0.2, 0.4, 1, 5}},
        {{0, 0, 0.54, 0.8, 6}, {0.48, 0, 1, 0.85, 8}, {0.24, 0.45, 0.7, 1, 4}},
        {{0, 0, 0.8, 0.95, 8, 0, true}, {0.7, 0.3, 1, 1, 5}},
    }}};
const plan upright{5, 0.9,
    {{
        {{0.26, 0, 1, 0.42, 6}, {0, 0.16, 0.6, 0.56, 5}, {0.3, 0.4, 1, 0.82, 6}, {0, 0.6, 0.62, 1, 5}},
        {},  // where a pipe lies
        {{0, 0, 0.66, 0.4, 5}, {0.36, 0.1, 1, 0.5, 5}, {0, 0.36, 0.94, 0.9, 8}, {0.56, 0.74, 1, 1, 3}},
        {{0.12, 0, 0.84, 0.34, 5}, {0, 0.2, 1, 0.74, 8, 4}, {0, 0.66, 0.48, 1, 4}, {0.42, 0.72, 1, 1, 5}},
    }}};
const plan large{8, 0.85,
    {{
        {{0, 0, 0.7, 0.56, 10}, {0.5, 0.16, 1, 0.64, 8}, {0, 0.48, 0.46, 0.9, 6}, {0.32, 0.5, 1, 1, 10}},
        {{0.46, 0, 1, 0.4, 8}, {0, 0.1, 0.96, 0.82, 13, 4}, {0, 0.72, 0.42, 1, 5}, {0.6, 0.7, 1, 0.98, 6}},
        {{0, 0, 0.5, 0.4, 7}, {0.1, 0.1, 1, 0.8, 12, 0, true}, {0, 0.62, 0.5, 1, 7}, {0.56, 0.76, 0.9, 1, 4}},
        {{0.3, 0, 1, 0.5, 9}, {0, 0.16, 0.5, 0.6, 7}, {0.4, 0.4, 1, 0.9, 9}, {0, 0.52, 0.6, 1, 10, 4}},
    }}};

void draw_rocks(canvas& c, int stone_kind, int form, const ramp& cushion, double share)
{
    const ramp& colours = stones[std::size_t(stone_kind)];
    constexpr double small = 13;  // px: moss would hide most of it
    const group rocks = rocks_on(c, form, stone_kind % 2);
    if (rocks.empty())
        draw_pipe(c, 0, c.width(), colours, cushion, 0.44);
    for (const rock& r : rocks) {
        const bool is_small = r.right - r.left < small;
        c.layer(mix(colours[0], cushion[0], 0.4), [&](canvas& one) {
            draw_rock(one, r, colours, cushion, is_small ? share - 0.18 : share);
            if (!is_small)
                crack(one, r.left + c.random(0.35, 0.7) * (r.right - r.left), r.far + 1, 1.5, int(r.near - r.far), colours[1],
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

void draw_pipe(canvas& c, int left, int wide, const ramp& colours, const ramp& moss, double share)
{
    const double half = wide / 2.0 - 1, middle = left + wide / 2.0, low = 0.84 * half, end = c.height() - 3 - low;
    c.layer(colours[1], [&](canvas& one) {
        one.disk(middle, 7, half, 3, colours[4]);
        one.tube(left + 1, 7, wide - 2, int(end) - 6, colours, 2, 5);
        one.box(left + 1, int(end * c.random(0.4, 0.6)), wide - 2, 1, colours[2]);
        const canvas bare = one;
        one.each(0, 0, c.width(), int(end), [&](int x, int y) {
            const double cushion = hills(x, y, 7, c.seed() + 3);
            const rgba grown = moss[cushion < share - 0.1 ? 4 : 3];
            return !bare.filled(x, y) ? clear : snow_on_roof(cushion < share ? grown : bare.get(x, y), x, y, c.seed());
        });
        one.disk(middle, end, half, low, colours[5]);
        one.disk(middle + 0.4, end + 0.4, half - 2.2, low - 2, colours[0]);
    });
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
