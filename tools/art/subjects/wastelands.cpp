// The regions of the power plant's open land that differ from its ash: a salt pan, red grass and a dried river bed. Each is one
// picture that repeats without a seam.

#include "album.h"
#include "weathering.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr int side = 256;

double mist(double x, double y, double size, std::uint32_t seed) { return clouds(x, y, size, seed, side); }

// Salt has crept up along the cracks between its plates: ridges with a lit side, and a shade behind them.
void salt_pan(canvas& c)
{
    constexpr rgba plain = mix(linen[5], wool[5], 0.35), pale = mix(linen[6], snow[6], 0.4), dim = mix(wool[4], linen[4], 0.45),
                   grey = mix(wool[3], linen[3], 0.4);
    constexpr double wide = 256.0 / 7, high = 25.6;
    const auto ridge = [](int x, int y) {
        // Points on a lattice whose rows are shifted make hexagons.
        const double bent = x + 12 * (mist(x, y, 32, 411) - 0.5), bowed = y + 10 * (mist(x, y, 32, 412) - 0.5);
        double nearest = 99, next = 99;
        const int row = int(std::floor(bowed / high));
        for (int j = row - 1; j <= row + 2; ++j)
            for (int i = -1; i <= 2; ++i) {
                const double middle = (std::floor(bent / wide) + i + (j % 2 ? 0.5 : 0)) * wide;
                const double far = std::hypot(bent - middle, (bowed - j * high) * 1.15);
                next = std::min(next, std::max(far, nearest));
                nearest = std::min(nearest, far);
            }
        return next - nearest;
    };
    c.each(0, 0, side, side, [&](int x, int y) {
        const double edge = ridge(x, y), worn = mist(x, y, 64, 413);
        const bool is_ridge = worn < 0.56;
        if (edge < 1.7 && is_ridge)
            return worn < 0.47 ? pale : mix(pale, plain, 0.55);
        if (is_ridge && ridge(x - 1, y - 2) < 1.7)
            return mix(grey, dim, worn < 0.5 ? 0.45 : 0.8);
        const double cluster = 0.85 * mist(x, y * 2, 96, 414) + 0.15 * speck(x / 4, y / 2, 415);
        return cluster > 0.58 ? mix(plain, dim, 0.34) : cluster < 0.4 ? mix(plain, pale, 0.1) : mix(plain, dim, 0.16);
    });
}

// Grass that lives on the poison. The wind lays it down in waves, whose crests catch the light.
void red_grass(canvas& c)
{
    constexpr std::array tones{mix(mix(crimson[2], rust[1], 0.5), wool[2], 0.2),
        mix(mix(crimson[2], rust[2], 0.5), wool[3], 0.16), mix(crimson[3], rust[3], 0.5), mix(crimson[4], rust[4], 0.6),
        mix(rust[5], brass[4], 0.25)};
    c.box(0, 0, side, side, tones[1]);
    const auto set = [&](int x, int y, rgba tone) { c.set((x % side + side) % side, (y % side + side) % side, tone); };
    for (int row = 0; row < side; row += 4)
        for (int column = 0; column < side; column += 2) {
            const int x = column + int(2 * speck(column, row, 421)), y = row + int(4 * speck(column, row, 422));
            const double phase = (x + 2 * y) / double(side) + 1.5 * mist(x, y, 128, 423) + 0.3 * mist(x, y, 32, 424);
            const double gust = mist(x, y, 64, 426) - 0.5, wave = 0.5 + 0.5 * std::sin(phase * 2 * std::numbers::pi) + gust;
            const double light = 0.78 * wave + 0.22 * speck(column, row, 425);
            if (light < 0.5 && speck(column, row, 427) > 0.16 + light * 0.6)
                continue;  // the land between the gusts is calm
            const int tip = light > 0.8 ? 4 : light > 0.56 ? 3 : 2;
            const int tall = 4 + int(2 * std::clamp(wave, 0.0, 1.0)), lean = wave > 0.5 ? 2 : 1;
            for (int up = 0; up < tall; ++up)
                set(x + up * lean / 2, y - up, tones[std::size_t(up == 0 ? 0 : up < tall - 2 ? tip - 1 : tip)]);
        }
}

// Mud of a river that has gone, green with copper. It has dried in plates whose edges have curled up, and the last water has left
// its lines.
void river_bed(canvas& c)
{
    constexpr rgba mud = mix(mix(paint[5], khaki[5], 0.4), stone[4], 0.2),
                   damp = mix(mix(paint[4], khaki[4], 0.3), stone[3], 0.15), curled = mix(paint[6], linen[5], 0.5),
                   gap = mix(paint[2], wool[2], 0.4);
    c.each(0, 0, side, side, [&](int x, int y) {
        const double bent = x + 8 * (mist(x, y, 32, 431) - 0.5), bowed = y + 8 * (mist(x, y, 32, 432) - 0.5);
        const facet plate = facet_at(bent, bowed, 32, 256.0 / 13, 433, side);
        const double wet = mist(x, y, 128, 434);
        const rgba tone = mix(mud, damp, wet > 0.56 ? 0.45 : wet > 0.48 ? 0.25 : plate.tone > 0.6 ? 0.1 : 0);
        if (plate.edge < 0.065 && mist(x, y, 64, 435) < 0.62)
            return mix(tone, gap, wet > 0.5 ? 0.7 : 0.5);
        return plate.edge < 0.17 && plate.dy + plate.dx < -0.1 ? mix(tone, curled, 0.4) : tone;
    });
}

constexpr std::array lands{salt_pan, red_grass, river_bed};

}

void wastelands(album& art)
{
    art.draw("s_floor_wastelands", [](canvas& c, int frame) { lands[std::size_t(frame)](c); });
}
