// Fruit trees that the city planted along its streets. They flower every year, and their petals lie below them.

#include "album.h"
#include "crowns.h"

#include <vector>

namespace {

constexpr ramp cherry = faded(flesh, linen, 0.1), apple = faded(flesh, linen, 0.5), young_leaves = faded(moss, birch, 0.4);

struct fruit_tree {
    double height;  // as a share of an old one
    double lean;
    const ramp& petals;
};
constexpr fruit_tree trees[] = {
    {1, 2, cherry}, {0.92, -3, apple}, {0.86, 3, cherry}, {0.7, -2, cherry}, {0.62, 2, apple}, {0.52, -1, cherry}};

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
    foliage(c, {at(-15, 32, 9, 5), at(14, 31, 9, 5), at(1, 36, 10, 5)}, young_leaves, 0.2, 0.6);
    full_crown(c,
        {at(20, 38, 9, 6), at(-20, 39, 9, 6), at(8, 44, 11, 7), at(-9, 47, 11, 7), at(18, 52, 10, 7), at(-16, 55, 10, 7),
            at(2, 62, 12, 8)},
        petals, 0.24, 0.95);
    for (int i = 0; i < 16 * height; ++i) {  // gaps in the blossom
        const int left = int(x + c.random(-24, 24) * height), top = int(foot - c.random(34, 60) * height);
        if (c.get(left, top).a && c.get(left + 2, top + 1).a)
            c.box(left, top, 2, 1, young_leaves[i % 2 ? 2 : 3]);
    }
    c.outline(bark[0]);
}

constexpr rgba fresh_petal = mix(flesh[5], linen[4], 0.35), trodden_petal = mix(flesh[4], linen[3], 0.35);

// They lie thick below the crown, and the wind takes them to the lower right.
void fallen_petals(canvas& c, int)
{
    for (int i = 0; i < 520; ++i) {
        const double angle = c.random(0, 6.28), far = c.random(0.05, 1) * c.random(0.45, 1),
                     drift = 1 + 0.25 * std::cos(angle - 0.6);
        const int x = int(42 + 36 * far * drift * std::cos(angle)), y = int(25 + 21 * far * drift * std::sin(angle));
        if (hills(x, y, 6, c.seed()) > 0.34)
            c.box(x, y, 2, 1, i % 3 ? trodden_petal : fresh_petal);
    }
}

}

void blossoming_trees(album& art)
{
    art.draw("s_tree_in_blossom", tree_in_blossom);
    art.draw("s_floor_petals", fallen_petals);
}
