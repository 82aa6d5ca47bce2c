// Fruit trees that the city planted along its streets. They flower every year, and their petals lie below them.

#include "album.h"
#include "crowns.h"

#include <vector>

namespace blossoming_trees {

namespace {

// Rosy in the light and mauve in the shade.
constexpr ramp cherry = faded(faded(flesh, amethyst, 0.13), crimson, 0.16), apple = faded(cherry, linen, 0.42),
               young_leaves = faded(moss, birch, 0.4);

struct fruit_tree {
    double height;  // as a share of an old one
    double lean;
    const ramp& petals;
};
constexpr fruit_tree trees[] = {
    {1, 0, cherry}, {0.92, -2, apple}, {0.86, 2, cherry}, {0.7, -2, cherry}, {0.62, 2, apple}, {0.52, -1, cherry}};

// Boughs fork low and spread wide, each with a cloud of blossom. Leaves come out in the shade below.
void tree_in_blossom(canvas& c, int frame)
{
    const auto& [height, lean, petals] = trees[frame];
    constexpr double foot = 78;
    const double x = 32 + lean, fork = foot - 30 * height;
    const auto at = [&](double aside, double up, double wide, double high) {
        return clump{x + aside * height, foot - up * height, wide * height, high * height};
    };
    trunk(c, 32, int(foot), int(fork), height > 0.8 ? 6 : 4, lean, bark, 1, 4);
    for (const double way : {-17.0, -7.0, 8.0, 18.0})
        c.line(x, fork + 4, x + way * height, fork - (24 - std::abs(way)) * height, bark[way < 0 ? 3 : 2], height > 0.8 ? 2 : 1);
    full_crown(c, {at(-15, 34, 8, 5), at(14, 33, 8, 5), at(1, 36, 10, 5)}, young_leaves, 0.15, 0.7);
    full_crown(c,
        {at(1, 48, 20, 14), at(2, 63, 13, 10), at(-15, 57, 11, 9), at(16, 55, 11, 9), at(-20, 44, 9, 7), at(20, 43, 9, 7),
            at(-8, 45, 12, 8), at(9, 44, 12, 8), at(0, 55, 12, 9)},
        petals, 0.22, 0.96);
    c.outline(mix(petals[0], ink, 0.3));
}

// A drift of petals, flat and closed, with its shaded edge away from the light. Single ones have stayed behind at its ends.
struct drift {
    double x, y, half_length, half_depth;
    double rise = 0;  // of its right end, in px
};

void lay_drift(canvas& c, const drift& d)
{
    constexpr rgba lit = mix(cherry[5], linen[4], 0.45), pink = mix(mix(cherry[4], linen[4], 0.3), stone[4], 0.2),
                   mauve = mix(cherry[3], stone[4], 0.5);
    // How deep a place lies in the drift, in px from its edge.
    const auto depth = [&](int x, int y) {
        const double along = (x + 1 - d.x) / d.half_length, aside = std::abs(y + 0.5 - d.y + d.rise * along);
        return d.half_depth * std::sqrt(std::max(0.0, 1 - along * along))
            * (0.7 + 0.5 * hills(x, 0, 9, c.seed() + std::uint32_t(d.x)))
            - aside;
    };
    for (int y = 0; y < c.height(); ++y)
        for (int x = y % 2; x < c.width(); x += 2) {
            const double in = depth(x, y), own = speck(x, y, c.seed() + 9);
            const double share = in < -3                  ? 0
                : in < 0                                  ? 0.07
                : in < 1.6                                ? 0.72
                : hills(x, y * 2, 6, c.seed() + 8) > 0.62 ? 0.5
                                                          : 0.96;
            if (speck(x, y, c.seed() + 7) < share)
                c.box(x, y, 2, 1, depth(x, y + 1) <= 0.4 || own > 0.86 ? mauve : own < 0.2 ? lit : pink);
        }
}

// Below a crown they lie around the trunk, and the wind takes them to the lower right. In the open it has swept them into long
// drifts.
void fallen_petals(canvas& c, int frame)
{
    static const std::vector<drift> drifts[] = {
        {{45, 26, 35, 14}, {70, 41, 12, 3}},
        {{43, 25, 33, 13, -2}, {66, 43, 15, 4}, {19, 41, 9, 2}},
        {{42, 25, 39, 11, 4}},
        {{46, 22, 32, 7, -3}, {25, 38, 14, 4}},
        {{36, 26, 22, 5, 2}, {66, 35, 10, 3}},
    };
    for (const drift& one : drifts[frame])
        lay_drift(c, one);
}

}

void draw(album& art)
{
    art.draw("s_tree_in_blossom", tree_in_blossom);
    art.draw("s_floor_petals", fallen_petals);
}

}
