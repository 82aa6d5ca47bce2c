/*
 * Paints years of weather straight onto a canvas that already shows the container's roof. Most
 * patches are described by a depth function of the place, positive inside and ragged at the
 * border: `each_within` visits the roof's pixels and paints where it is positive, and the painters
 * ask the same function about a neighbouring pixel to find the rim. All six public painters share
 * `flake` for lost paint. Noise takes its seed from the canvas with a different offset for each
 * use, while places and sizes come from the canvas's random numbers, so adding or reordering such
 * draws changes the picture.
 */
#include "old_roofs.h"

#include "weathering.h"

#include <cmath>

namespace {

// Calls `paint(x, y, depth)` for each pixel in which `depth`, a function of its place, is above 0.
template <typename Depth, typename Paint> void each_within(const container_roof& at, Depth depth, Paint paint)
{
    // Painting is clipped to the roof, but `depth` may be asked about places beyond it, so a patch
    // that runs over the border gets no false rim there.
    for (int y = at.y; y < at.y + at.depth; ++y)
        for (int x = at.x; x < at.x + at.width; ++x)
            if (const double deep = depth(x, y); deep > 0)
                paint(x, y, deep);
}

// Paint that has come off, and the rust that runs down from there.
void flake(canvas& c, const container_roof& at, double share)
{
    // With `hills` at 0.5, paint is gone where `clouds` exceeds 1 - share: above 0.52 for a share
    // of 0.48, above 0.72 for 0.28.
    const auto depth = [&](int x, int y) {
        return clouds(x, y * 1.6, 15, c.seed() + 11) + 0.25 * (hills(x, y, 4, c.seed() + 12) - 0.5) - 1 + share;
    };
    each_within(at, depth, [&](int x, int y, double deep) {
        const bool is_edge = depth(x - 1, y - 1) <= 0;
        c.tint(x, y, is_edge ? rust[1] : rust[deep > 0.07 ? 4 : 3], is_edge ? 0.55 : 0.62);
    });
}

}

void mossy_roof(canvas& c, const container_roof& at)
{
    // Moss thrives along the lower edge and at both ends. The penalty for the sides peaks at about
    // 0.16, some 58 % of the way across, and falls to 0.06 at the right end and 0 at the left.
    const auto depth = [&](int x, int y) {
        const double from_foot = (at.y + at.depth - y) / double(at.depth), from_side = (x - at.x) / double(at.width);
        return 0.45 * clouds(x, y, 18, c.seed() + 5) + 0.2 * hills(x, y, 5, c.seed() + 6) - 0.3 * from_foot
            - 0.28 * std::min(from_side, 0.9 * (1 - from_side) + 0.2) - 0.04;
    };
    flake(c, at, 0.34);
    each_within(at, depth, [&](int x, int y, double) {
        const bool is_lit = depth(x - 1, y - 1) <= 0, is_low = depth(x + 1, y + 1) <= 0;
        const double cushion = hills(x, y, 4, c.seed() + 7);
        c.set(x, y, mix(moss[is_lit ? 5 : is_low ? 2 : cushion > 0.6 ? 4 : 3], olive[3], 0.25));
    });
}

// Its sheets have sagged, and the sky lies in the hollow.
void wet_roof(canvas& c, const container_roof& at)
{
    const spot middle{at.x + at.width * c.random(0.36, 0.64), at.y + at.depth * 0.52};
    const auto depth = [&, seed = c.seed()](int x, int y) {
        const double u = (x + 0.5 - middle.x) / (at.width * 0.3), v = (y + 0.5 - middle.y) / (at.depth * 0.42);
        return 1 - std::hypot(u, v) + 0.5 * (hills(x, y, 9, seed + 13) - 0.5);
    };
    flake(c, at, 0.3);
    // The outer band is merely tinted, so that the roof shows through like wet metal; further in,
    // the water replaces what was there.
    each_within(at, depth, [&](int x, int y, double deep) {
        if (deep < 0.16)
            return c.tint(x, y, earth[1], 0.5);
        const double sky = hills(x / 3, y, 3, c.seed() + 14);
        c.set(x, y, depth(x, y - 1) < 0.16 ? blue[1] : sky > 0.68 ? blue[5] : mix(blue[deep > 0.5 ? 3 : 4], paint[4], 0.3));
    });
}

// Through the largest hole one sees how dark it is inside.
void rusty_roof(canvas& c, const container_roof& at)
{
    flake(c, at, 0.48);
    const spot hole{at.x + at.width * c.random(0.25, 0.75), at.y + at.depth * c.random(0.4, 0.6)};
    // The hole measures about 9 by 4 px from its middle whatever the size of the roof. Noise takes
    // at most 0.65 away, so the middle stays open.
    const auto depth = [&, seed = c.seed()](int x, int y) {
        return 1 - std::hypot((x + 0.5 - hole.x) / 9, (y + 0.5 - hole.y) / 4) + 1.3 * (hills(x, y, 4, seed + 15) - 0.5);
    };
    // The rims are the reverse of those of moss: dark at the upper left, bright at the lower
    // right, which makes it look sunken.
    each_within(at, depth, [&](int x, int y, double) {
        c.set(x, y, depth(x - 1, y - 1) <= 0 ? rust[1] : depth(x + 1, y + 1) <= 0 ? rust[5] : ink);
    });
}

// Somebody still had a use for it, and a few sheets of another colour.
void mended_roof(canvas& c, const container_roof& at)
{
    flake(c, at, 0.36);
    const ramp* const sheets[] = {&stone, &paint, &khaki};
    // The last sheet starts 25 px before the right end, which leaves room for 24 px and its
    // shadow. A roof of 120 px gets four, at 3, 33, 64 and 95.
    for (int sheet = 0; sheet < 2 + at.width / 60; ++sheet) {
        const int width = c.random_whole(16, 24), depth = std::min(at.depth - 5, c.random_whole(10, 14)),
                  x = at.x + 3 + sheet * (at.width - 28) / (1 + at.width / 60), y = at.y + 1 + c.random_whole(0, 3);
        const ramp& colours = *sheets[sheet % 3];
        c.each(x + 1, y + depth, width, 1, [&](int i, int j) { return mix(c.get(i, j), ink, 0.4); });
        c.each(x, y, width, depth, [&](int i, int j) {
            const bool is_rivet = (i == x + 2 || i == x + width - 3) && (j - y) % 4 == 2;
            const rgba tone = mix(mix(colours[4], c.get(i, j), 0.35), rust[3], hills(i, j, 7, c.seed() + 16) > 0.62 ? 0.45 : 0.1);
            return is_rivet ? colours[2] : j == y || i == x ? mix(colours[5], tone, 0.4) : j == y + depth - 1 ? colours[3] : tone;
        });
    }
}

// The wind has swept them into a corner, and moss grows on those of last year.
void leaves_on_roof(canvas& c, const container_roof& at)
{
    flake(c, at, 0.28);
    const double corner = c.random(0.6, 0.9);
    // Multiplying two random numbers favours small distances, so leaves crowd around the corner
    // and thin out away from it.
    for (int leaf = 0; leaf < at.width * 3 / 2; ++leaf) {
        const double away = c.random(0, 1) * c.random(0, 1), x = at.x + at.width * (corner + (c.random(0, 1) - 0.5) * 1.1 * away),
                     y = at.y + at.depth * (1 - c.random(0, 1) * (0.35 + 0.65 * away)) - 2;
        if (x >= at.x && x < at.x + at.width - 2)
            c.box(int(x), int(y), 2, 1, leaf % 5 == 0 ? brass[4] : leaf % 3 ? rust[3] : mix(rust[4], brass[3], 0.5));
    }
    for (int cushion = 0; cushion < 9; ++cushion) {
        const int x = int(at.x + at.width * corner) + c.random_whole(-9, 7), y = at.y + at.depth - c.random_whole(3, 8);
        c.box(x, y, 3, 2, moss[cushion % 2 ? 5 : 4]);
        c.box(x, y + 2, 3, 1, moss[2]);
    }
}

// The sun has taken the paint from the middle, and rain has drawn dark runs across it.
void bleached_roof(canvas& c, const container_roof& at)
{
    // Height counts double: full bleaching starts 12 px from the ends but 6 px from the long
    // edges.
    const auto depth = [&](int x, int y) {
        const double from_edge = std::min({x - at.x, at.x + at.width - 1 - x, 2 * (y - at.y), 2 * (at.y + at.depth - 1 - y)});
        return std::min(from_edge / 12, 1.0) * 0.5 + clouds(x, y, 20, c.seed() + 17) - 0.72;
    };
    each_within(at, depth, [&](int x, int y, double deep) { c.tint(x, y, linen[5], deep > 0.14 ? 0.3 : 0.16); });
    // Comes last, unlike on the other roofs, so that the bleaching doesn't pale the rust.
    flake(c, at, 0.3);
}
