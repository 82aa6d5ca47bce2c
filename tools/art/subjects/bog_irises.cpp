// Yellow irises that stand in the swamp's lakes, before the banks. One sees the water between their stems and around each clump,
// so that nobody takes them for land.

#include "album.h"
#include "weathering.h"

namespace {

constexpr ramp leaves = faded(faded(moss, birch, 0.5), khaki, 0.1);
constexpr rgba in_the_water = mix(lamp[1], moss[2], 0.3), lit_water = mix(lamp[4], linen[4], 0.25);

struct clump {
    double x, foot, tall;
    int blades, blooms;
};

// Its blades are swords that lean outwards, with the light on the left ones. Below its foot, it stands on its head.
void draw_clump(canvas& c, const clump& one)
{
    const double half = one.blades / 2.0;
    c.disk(one.x + 0.5, one.foot + 1.5, half + 3, 1.6, with_alpha(lit_water, 90));
    const auto each_blade = [&](auto draw) {
        for (int i = 0; i < one.blades; ++i) {
            const double aside = i + 0.5 - half,
                         high = one.tall * (1 - 0.09 * std::abs(aside)) * (0.75 + 0.25 * speck(i, 3, c.seed()));
            draw(aside, one.x + aside * 1.2, one.x + aside * 2.1, high);
        }
    };
    each_blade([&](double, double root, double tip, double high) {
        c.line(root, one.foot + 2, tip, one.foot + 2 + high * 0.5, with_alpha(in_the_water, 140));
    });
    each_blade([&](double aside, double root, double tip, double high) {
        c.line(root, one.foot, tip, one.foot - high, leaves[aside < 0 ? 4 : 2]);
        c.line(root + 1, one.foot, (root + tip) / 2 + 1, one.foot - high * 0.5, leaves[1]);
    });
    c.box(int(one.x - half * 0.7), int(one.foot) + 1, int(half * 1.6) + 1, 1, lit_water);
    for (int i = 0; i < one.blooms; ++i) {
        const int x = int(one.x + 4.5 * (i - (one.blooms - 1) / 2.0)), y = int(one.foot - one.tall - 1 + i % 2 * 3);
        c.line(x + 1, y + 2, one.x, one.foot, leaves[3]);
        c.box(x - 1, y, 5, 2, brass[4]);
        c.box(x, y - 1, 3, 2, brass[5]);
        c.set(x + 1, y + 1, rust[3]);
    }
}

void stand_of_irises(canvas& c, int frame)
{
    constexpr int large_ones = 3;  // see ponds_in_view.cpp
    constexpr clump large[][2] = {{{14, 17, 12, 7, 3}, {39, 21, 8, 5, 0}}, {{40, 16, 10, 6, 2}, {20, 21, 7, 4, 0}},
        {{28, 19, 13, 8, 2}, {47, 16, 7, 4, 1}}};
    if (frame < large_ones)
        for (const clump& one : large[frame])
            draw_clump(c, one);
    else
        draw_clump(c, {28, 19, 8, 5, frame - large_ones});
}

}

void bog_irises(album& art) { art.draw("s_bog_irises", stand_of_irises); }
