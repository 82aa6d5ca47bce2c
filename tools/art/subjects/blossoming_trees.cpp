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

// They lie thick below the crown, and the wind takes them to the lower right.
void fallen_petals(canvas& c, const ramp& petals)
{
    for (int i = 0; i < 620; ++i) {
        const double angle = c.random(0, 6.28), far = c.random(0.05, 1) * c.random(0.45, 1),
                     drift = 1 + 0.25 * std::cos(angle - 0.6);
        const int x = int(42 + 36 * far * drift * std::cos(angle)), y = int(25 + 21 * far * drift * std::sin(angle));
        if (hills(x, y, 6, c.seed()) > 0.3)
            c.box(x, y, 2, 1, mix(petals[i % 3 ? 4 : 5], snow[4], 0.34));
    }
}

}

void blossoming_trees(album& art)
{
    art.draw("s_tree_in_blossom", tree_in_blossom);
    art.draw("s_floor_petals", [](canvas& c, int frame) { fallen_petals(c, frame < 2 ? cherry : apple); });
}
