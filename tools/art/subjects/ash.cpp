// The ash of the power plant.

#include "ground_pattern.h"

namespace {

// It lies in soft drifts, all of them stretched the way that the wind blows. The higher the ash lies, the lighter it is.
rgba drifted_ash(int x, int y)
{
    const int along = x + y, across = 2 * (y - x);
    const double grain = 0.035 * (speck(x / 2, y, 334) - 0.5);
    const double height = 0.6 * pattern_clouds(along, across, 256, 331) + 0.4 * pattern_clouds(along, across, 64, 332) + grain;
    const rgba hollow = mix(ash_grey, stone[3], 0.38), crest = mix(ash_grey, linen[4], 0.1);
    const rgba tone = height < 0.4 ? hollow
        : height < 0.46            ? mix(hollow, ash_grey, 0.5)
        : height < 0.55            ? ash_grey
        : height < 0.61            ? mix(ash_grey, crest, 0.5)
                                   : crest;
    const double crumb = speck(x / 2, y, 335);
    return crumb < 0.012 ? mix(tone, linen[4], 0.2) : crumb > 0.985 ? mix(tone, stone[2], 0.25) : tone;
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
                part.tint(i, 0, stone[1], 0.26);
                part.tint(i, 1, stone[1], 0.18);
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
                part.tint(0, 0, stone[1], i % 4 < 2 ? 0.2 : 0.1);
                part.tint(0, 1, stone[1], i % 4 < 2 ? 0.1 : 0.2);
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
