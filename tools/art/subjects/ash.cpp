// The ash of the power plant.

#include "ground_pattern.h"

namespace {

// It has drifted: each drift rises towards the wind and breaks off on its far side.
rgba drifted_ash(int x, int y)
{
    constexpr int drifts_down = 9, drifts_across = 3;
    const double bend = 2.6 * pattern_clouds(x, y, 128, 331) + 0.5 * pattern_clouds(x, y, 32, 332);
    const double rise = double(y * drifts_down + x * drifts_across) / pattern_size + bend;
    const double up = rise - std::floor(rise),
                 deep = pattern_clouds(x, x + 3 * y, 128, 333) + 0.05 * (speck(x / 2, y, 334) - 0.5);
    const rgba light = mix(ash_grey, linen[3], 0.27), dark = mix(ash_grey, stone[1], 0.38);
    const double grain = speck(x / 2, y, 335);
    if (deep < 0.36)  // the wind has blown the ground free
        return grain < 0.05 ? mix(dark, stone[4], 0.3)
            : grain > 0.95  ? mix(dark, stone[1], 0.4)
            : deep < 0.29   ? mix(dark, stone[1], 0.12)
                            : dark;
    if (deep < 0.45)
        return grain < 0.03 ? light : grain > 0.97 ? dark : ash_grey;
    if (up < 0.22)
        return up < 0.08 ? dark : mix(ash_grey, dark, 0.5);
    return up > 0.9 ? mix(light, linen[4], 0.16) : up > 0.6 ? light : up > 0.4 ? mix(ash_grey, light, 0.5) : ash_grey;
}

// Somebody has walked there: left, right, left, right.
void footprints(canvas& pattern, double x, double y, double angle, int steps)
{
    for (int step = 0; step < steps; ++step) {
        angle += 0.3 * (speck(step / 3, steps, 336) - 0.5);
        x += 7 * std::cos(angle);
        y += 6 * std::sin(angle);
        const double aside = step % 2 ? 2.2 : -2.2;
        paint_part(pattern, int(x - aside * std::sin(angle)), int(y + aside * std::cos(angle)), 3, 3, [](canvas& part) {
            for (const int i : {0, 1}) {
                part.tint(i, 0, stone[0], 0.4);
                part.tint(i, 1, stone[0], 0.3);
                part.tint(i + 1, 2, linen[4], 0.16);
            }
        });
    }
}

// The tracks of a lorry's twin tyres.
void wheel_tracks(canvas& pattern, double x, double y, double angle, int length)
{
    constexpr double half_an_axle = 8;
    for (int i = 0; i < length; ++i) {
        angle += 0.012 * std::sin(i / 40.0);
        x += std::cos(angle);
        y += std::sin(angle);
        for (const double wheel : {-half_an_axle, half_an_axle})
            paint_part(pattern, int(x - wheel * std::sin(angle)), int(y + wheel * std::cos(angle)), 1, 3, [&](canvas& part) {
                part.tint(0, 0, stone[0], i % 4 < 2 ? 0.3 : 0.15);
                part.tint(0, 1, stone[0], i % 4 < 2 ? 0.15 : 0.3);
                part.tint(0, 2, linen[4], 0.1);
            });
    }
}

canvas ash_land()
{
    canvas pattern = ground_pattern(drifted_ash);
    wheel_tracks(pattern, 40, 330, -0.15, 400);
    footprints(pattern, 100, 60, 0.9, 34);
    footprints(pattern, 400, 200, 2.5, 26);
    footprints(pattern, 250, 420, -0.5, 30);
    return pattern;
}

}

void ash(album& art) { lay(art, "s_floor_ash", ash_land()); }
