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

// Calm salt that the wind has combed. The game draws the cracks between its plates.
void salt_pan(canvas& c)
{
    constexpr rgba plain = mix(linen[5], wool[5], 0.35), pale = mix(linen[6], snow[6], 0.4), dim = mix(wool[4], linen[4], 0.45);
    c.each(0, 0, side, side, [&](int x, int y) {
        const double cluster = 0.8 * mist(x, y * 2, 128, 414) + 0.2 * speck(x / 5, y / 2, 415);
        return cluster > 0.6 ? mix(plain, dim, 0.26) : cluster < 0.38 ? mix(plain, pale, 0.08) : mix(plain, dim, 0.14);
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
            if (light < 0.5 && speck(column, row, 427) > 0.05 + light * 0.5)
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
