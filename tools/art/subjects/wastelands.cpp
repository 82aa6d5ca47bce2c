// The regions of the power plant's open land that differ from its ash: a salt pan, red grass and a dried river bed. Each is one
// picture that repeats without a seam.

#include "album.h"
#include "weathering.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace wastelands {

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

void set_wrapped(canvas& c, int x, int y, rgba tone) { c.set((x % side + side) % side, (y % side + side) % side, tone); }

// A tussock with a dark foot, a red body and a few orange tips. The higher the wave of wind in which it stands, the taller it is,
// and the farther it leans.
void tussock(canvas& c, int x, int y, double wave)
{
    constexpr std::array tones{mix(mix(crimson[1], crimson[2], 0.5), violet[1], 0.2), mix(crimson[2], rust[2], 0.4),
        mix(crimson[3], rust[3], 0.35), mix(crimson[4], rust[4], 0.55)};
    constexpr rgba tip = mix(rust[5], brass[4], 0.25);
    constexpr int blades = 6;  // to each side
    const double tall = 5 + 6 * wave, lean = 2 + 5 * wave;
    for (int blade = -blades; blade <= blades; ++blade) {
        const double out = double(blade) / blades, own = speck(x + blade, y, 429);
        const double length = tall * (1 - 0.45 * out * out) * (0.75 + 0.3 * own);
        const bool is_tipped = wave > 0.6 && speck(x + blade, y, 430) < 0.3;
        for (int up = 0; up < int(length); ++up) {
            const double along = up / length;
            const int light = std::clamp(int(4.2 * along + 0.9 * (wave - 0.6) - 0.5 * out), 0, 3);
            set_wrapped(c, int(std::floor(x + 3.2 * out + along * along * (lean + 4 * out))), y - up,
                is_tipped && up + 2 > length ? tip : tones[std::size_t(light)]);
        }
    }
}

// Grass that lives on the poison. The wind lays it down in waves, and between them lie paths of short, pale grass.
void red_grass(canvas& c)
{
    constexpr rgba path = mix(mix(crimson[2], rust[2], 0.55), wool[4], 0.2), blade = mix(path, khaki[4], 0.2),
                   foot = mix(path, crimson[1], 0.3);
    constexpr int wide = 11, apart = 6;
    constexpr double short_below = 0.36, bare_below = 0.1;
    const auto wave_at = [](int x, int y) {
        const double phase = (x + 2 * y) / double(side) + 1.5 * mist(x, y, 128, 423) + 0.3 * mist(x, y, 32, 424);
        return 0.5 + 0.5 * std::sin(phase * 2 * std::numbers::pi) + 0.8 * (mist(x, y, 64, 426) - 0.5);
    };
    c.box(0, 0, side, side, path);
    for (int row = 0; row < side; row += apart)
        for (int column = 0; column < side; column += wide) {
            const int x = column + int(wide * speck(column, row, 421)), y = row + int(apart * speck(column, row, 422));
            const double wave = std::min(wave_at(x, y), 1.0);
            if (wave > short_below)
                tussock(c, x, y, wave);
            else if (wave > bare_below)
                for (const int aside : {0, 2, 5}) {
                    set_wrapped(c, x + aside, y + aside % 2, foot);
                    set_wrapped(c, x + aside, y + aside % 2 - 1, blade);
                    set_wrapped(c, x + aside + 1, y + aside % 2 - 2, blade);
                }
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

void draw(album& art)
{
    art.draw("s_floor_wastelands", [](canvas& c, int frame) { lands[std::size_t(frame)](c); });
}

}
