// What the puddles of the city mirror: the sky, and upside down before it whatever stands behind them.

#include "album.h"
#include "weathering.h"

#include <vector>

namespace mirrored_sky {

namespace {

constexpr rgba zenith = mix(mix(wool[3], blue[4], 0.5), paint[4], 0.2), high = mix(mix(blue[4], paint[4], 0.3), linen[4], 0.25),
               low = mix(high, linen[5], 0.14), cloud = mix(mix(flesh[5], linen[5], 0.7), high, 0.5);

// The far end of a puddle shows the lowest part of the sky, and level dashes of light lie before it.
void sky(canvas& c)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double height = y / 24.0 + 0.2 * (hills(x, y * 5, 40, c.seed()) - 0.5);
        const bool is_dash = y % 4 == 1 && hills(x, y * 9, 22, c.seed() + 1) > 0.74;
        return is_dash ? cloud : height < 0.3 ? low : height < 0.7 ? high : zenith;
    });
}

// What stands behind the water hangs from its far shore. Ripples draw its lower end out to level dashes.
struct mirrored {
    double x, half_width, height;
    rgba tone;
};

void mirror(canvas& c, const mirrored& one)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double drawn_out = hills(x, y * 7, 13, c.seed() + 2), aside = 7 * (hills(0, y / 2 * 7, 9, c.seed() + 3) - 0.5);
        if (std::abs(x - one.x + aside * y / one.height) > one.half_width || y > one.height * (0.55 + 0.8 * drawn_out))
            return clear;
        return with_alpha(one.tone, y < 0.45 * one.height ? 150 : 90);
    });
}

}

void draw(album& art)
{
    constexpr rgba ochre = mix(brass[4], khaki[3], 0.55), rose = mix(flesh[4], brick[3], 0.5),
                   blossom = mix(flesh[5], flesh[4], 0.5), leaves = mix(moss[3], pine[3], 0.4);
    static const std::vector<mirrored> behind_it[] = {
        {{24, 17, 11, ochre}, {52, 11, 8, rose}, {98, 22, 13, ochre}},
        {{38, 12, 12, blossom}, {84, 9, 8, leaves}, {104, 14, 13, blossom}},
        {{20, 14, 8, leaves}, {64, 24, 12, rose}, {112, 13, 9, ochre}},
    };
    art.draw("s_floor_mirrored_sky", [](canvas& c, int frame) {
        sky(c);
        for (const mirrored& one : behind_it[frame])
            mirror(c, one);
    });
}

}
