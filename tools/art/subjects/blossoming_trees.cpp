// Fruit trees that the city planted along its streets. They flower every year, and their petals lie below them.

#include "album.h"
#include "crowns.h"

#include <vector>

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

// They lie thick below the crown in one soft tone, and fade out. The wind takes them to the lower right.
void fallen_petals(canvas& c, const ramp& petals)
{
    const rgba soft = mix(petals[4], amethyst[5], 0.3);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double u = (x - 42) / 41.0, v = (y - 25) / 24.0, far = std::hypot(u, v), drift = far - 0.12 * (u + v);
        const double thick = 1 - drift + 0.5 * (hills(x, y, 9, c.seed()) - 0.5), heap = hills(x, y, 3, c.seed() + 1),
                     petal = speck((x + y % 2) / 2, y, c.seed() + 2);
        const bool lies_there = far < 1 && 0.35 * heap + 0.65 * petal < 1.3 * thick - 0.1;
        return lies_there ? with_alpha(soft, far < 0.6 ? 210 : 150) : clear;
    });
}

}

void blossoming_trees(album& art)
{
    art.draw("s_tree_in_blossom", tree_in_blossom);
    art.draw("s_floor_petals", [](canvas& c, int frame) { fallen_petals(c, frame < 2 ? cherry : apple); });
}
