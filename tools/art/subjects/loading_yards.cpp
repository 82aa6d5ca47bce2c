// What lies on the yards of the works: drains, rain and flowers, and the earth that creeps over their edges.

#include "album.h"
#include "growth.h"
#include "paving_wear.h"
#include "weathering.h"

#include <array>

namespace loading_yards {

namespace {

constexpr rgba washed_earth = mix(mix(earth[3], olive[3], 0.45), stone[3], 0.3);

// Rust has run from the grating to where the water comes from.
void drain(canvas& c, int)
{
    c.each(8, 6, 80, 52, [&](int x, int y) {
        const double out = std::hypot((x - 48) / 36.0, (y - 32) / 20.0) + 0.7 * (clouds(x, y * 2, 16, c.seed()) - 0.5);
        return out > 0.9
            ? clear
            : with_alpha(out > 0.55 ? mix(stone[1], rust[2], 0.3) : mix(rust[2], earth[2], 0.4), out > 0.55 ? 45 : 95);
    });
    c.box(34, 26, 28, 12, mix(stone[3], rust[3], 0.3));
    c.box(34, 26, 28, 1, mix(stone[4], khaki[4], 0.3));
    c.box(36, 28, 24, 8, stone[0]);
    for (int x = 37; x < 60; x += 3)
        c.box(x, 28, 1, 8, mix(steel[3], rust[3], 0.5));
}

// Rain that has found a hollow, and the sky in it.
void rain(canvas& c, int)
{
    constexpr rgba deep = mix(wool[2], blue[2], 0.4), sky = mix(wool[3], blue[4], 0.35), damp = stone[1];
    const double long_side = c.random(27, 40), short_side = c.random(11, 19);
    const auto depth = [&](int x, int y) {
        return 1 - std::hypot((x - 48) / long_side, (y - 32) / short_side) + 0.95 * (clouds(x, y * 1.7, 20, c.seed()) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = depth(x, y);
        if (here < 0.22)
            return here < 0.04 ? clear : with_alpha(damp, 75);
        if (depth(x, y - 1) < 0.22)
            return deep;
        if (depth(x, y + 1) < 0.22)
            return mix(sky, linen[5], 0.15);
        return hills(x, y * 4, 24, c.seed() + 5) > 0.45 ? sky : mix(deep, sky, 0.4);  // the sky lies in level bands
    });
}

// Flowers have burst the concrete from below: tansy, and willowherb in every other place.
void flowers(canvas& c, int frame)
{
    const bool is_pink = frame == 3;
    for (int ray = 0; ray < 7; ++ray)
        crack(c, 48, 34, ray * 0.9 + c.random(-0.2, 0.2), c.random_whole(20, 34), stone[1], c.seed() + std::uint32_t(ray));
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x - 48) / 24.0, (y - 34) / 13.0) + 0.8 * (hills(x, y, 6, c.seed()) - 0.5);
        return out > 0.9 ? clear : out > 0.78 ? mix(stone[1], earth[1], 0.5) : mix(washed_earth, earth[2], 0.4);
    });
    for (int y = 22; y < 47; y += 2)
        for (int x = 24; x < 73; x += 4) {
            const double out = std::hypot((x - 48) / 25.0, (y - 34) / 14.0);
            if (out > 0.95 || speck(x, y, c.seed()) < 0.25 + 0.3 * out)
                continue;
            const int left = x + c.random_whole(-1, 1), tall = c.random_whole(4, 9) - int(3 * out);
            c.box(left - 1, y, 3, 1, meadow[1]);
            c.box(left, y - tall, 1, tall, meadow[3]);
            c.box(left + 1, y - tall / 2, 1, 2, meadow[4]);
            if (speck(x, y, c.seed() + 1) < 0.5) {
                c.box(left - 1, y - tall - 1, 3, 2, is_pink ? mix(crimson[4], violet[4], 0.5) : mix(brass[4], olive[4], 0.15));
                c.box(left - 1, y - tall - 1, 2, 1, is_pink ? mix(flesh[4], violet[5], 0.35) : brass[5]);
            }
        }
}

// Turf has crept over the rim of the slabs, with blades along its upper edge. A piece of a slab lies on some.
void verge(canvas& c, int frame)
{
    constexpr int period = 480;
    const double x = c.width() / 2.0, y = c.height() / 2.0 + 1;
    const std::uint32_t seed = c.seed();
    const auto depth = [=](int i, int j) {
        return 0.8 - std::hypot((i + 0.5 - x) / 18, (j + 0.5 - y) / 9) + 1.1 * (hills(i, j, 7, seed) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
        if (depth(i, j) > 0)
            return turf_on_paving(
                i + frame * 48, j, period, hills(i, j, 12, seed + 1) > 0.5, depth(i, j + 1) < 0 || depth(i + 1, j + 1) < 0);
        const int tall = int(14 * speck(i, frame, seed)) - 9;
        return tall > 0 && depth(i, j + tall) > 0 ? mix(moss[4], olive[4], 0.4) : clear;
    });
    if (frame % 3 == 1) {
        const int left = int(x + c.random(-12, 8)), top = int(y + c.random(-4, 3)), wide = c.random_whole(4, 7);
        c.box(left, top + 3, wide, 2, mix(stone[1], earth[1], 0.5));
        c.box(left, top, wide, 3, mix(stone[3], khaki[4], 0.3));
        c.box(left, top, wide, 1, mix(stone[4], khaki[5], 0.4));
    }
}

}

void draw(album& art)
{
    art.draw("s_floor_verge", verge);
    art.draw("s_floor_yard_marks", [](canvas& c, int frame) {
        // The game steps over two to five of them from one place to the next, so that neighbours differ.
        constexpr void (*marks[])(canvas&, int) = {flowers, rain, drain, flowers, flowers, rain, drain};
        marks[frame](c, frame);
    });
}

}
