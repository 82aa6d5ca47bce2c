// Yellow irises that stand in the swamp's lakes, before the banks. One sees the water between their stems and around each clump,
// so that nobody takes them for land.

#include "album.h"
#include "bog_water.h"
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

// Every other one is a drift of lily pads.
void stand_of_irises(canvas& c, int frame)
{
    const auto pads = [&](double x, double y, int count) {
        for (int i = 0; i < count; ++i)
            bog_water::lily_pad(c, x + 5.5 * (i - (count - 1) / 2.0), y + 2.5 * (i % 3 - 1), i % 2 ? 2.6 : 3.6);
    };
    switch (frame) {  // three large ones and two small ones, see ponds_in_view.cpp
    case 0:
        draw_clump(c, {14, 18, 12, 7, 3});
        draw_clump(c, {27, 21, 8, 5, 1});
        return pads(43, 22, 3);
    case 1: pads(28, 19, 6); return bog_water::water_lily(c, 33, 18, false);
    case 2:
        draw_clump(c, {28, 18, 13, 8, 2});
        draw_clump(c, {41, 21, 7, 4, 0});
        return pads(14, 21, 2);
    case 3: return pads(28, 19, 3);
    default: return draw_clump(c, {28, 19, 9, 5, 1});
    }
}

}

void bog_irises(album& art) { art.draw("s_bog_irises", stand_of_irises); }
