// The ash of the power plant, and the grass that it has smothered.

#include "ground_pattern.h"

namespace {

constexpr rgba dry_ash = mix(ash_grey, stone[3], 0.45), wet_ash = mix(dry_ash, wool[1], 0.42),
               glint = mix(snow[3], violet[5], 0.35);

// It lies in soft drifts, all of them stretched the way that the wind blows. The higher the ash lies, the lighter it is. Water
// stands in the deepest hollows, and the sky glints in it.
rgba drifted_ash(int x, int y)
{
    const int along = x + y, across = 2 * (y - x);
    const double grain = 0.035 * (speck(x / 2, y, 334) - 0.5);
    const double height = 0.6 * pattern_clouds(along, across, 256, 331) + 0.4 * pattern_clouds(along, across, 64, 332) + grain;
    const rgba hollow = mix(dry_ash, wool[1], 0.2), crest = mix(dry_ash, snow[2], 0.16);
    if (height < 0.3)
        return speck(x / 5, y, 337) < 0.035 && y % 2 ? mix(wet_ash, glint, 0.55) : wet_ash;
    const rgba tone = height < 0.4 ? hollow
        : height < 0.46            ? mix(hollow, dry_ash, 0.5)
        : height < 0.55            ? dry_ash
        : height < 0.61            ? mix(dry_ash, crest, 0.5)
                                   : crest;
    const double crumb = speck(x / 2, y, 335);
    return crumb < 0.006 ? mix(tone, snow[3], 0.2) : crumb > 0.99 ? mix(tone, stone[1], 0.25) : tone;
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
                part.tint(i + 1, 2, snow[3], 0.14);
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
                part.tint(0, 2, snow[3], 0.1);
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

// The first half of the frames are blades that fan out from a dark foot, which the game lets stand in clumps. The others are the
// stubble between them, of which hardly anything shows.
void draw_smothered_grass(canvas& c, int frame, const ramp& colours)
{
    constexpr int living = 6;
    const int w = c.width(), h = c.height();
    if (frame >= living) {
        c.box(w / 2 - 1, h - 1, 2, 1, with_alpha(ink, 40));
        return;
    }
    const double middle = w / 2.0 - 0.5;
    c.box(0, h - 1, w, 1, with_alpha(ink, 70));
    for (const double aside : {0.9, -0.9, 0.1}) {
        const int tall = std::max(3, int(h * (1 - 0.3 * std::abs(aside)) * c.random(0.8, 1.05)));
        for (int up = 1; up < tall; ++up) {
            const double along = double(up) / (tall - 1);
            const int step = (along > 0.75 ? 4 : along > 0.4 ? 3 : 1) - (aside > 0.5);
            c.set(int(std::lround(middle + aside * middle * along)), h - 1 - up, mix(colours[step], ash_grey, 0.4));
        }
    }
}

}

void ash(album& art)
{
    lay(art, "s_floor_ash", ash_land());
    for (const auto& [name, colours] : {std::pair{"low", &khaki}, {"tall", &khaki}, {"forest", &olive}})
        art.draw(
            "s_grass_ash_" + std::string(name), [colours](canvas& c, int frame) { draw_smothered_grass(c, frame, *colours); });
}
