// What one finds on the city's squares, one at a time: flowers where slabs are gone, a whirl of leaves; and
// what the wind has swept along walls.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>

namespace {

constexpr ramp fresh = faded(moss, birch, 0.3);

// Slabs are gone here, and a meadow has come up between those that are left.
void meadow_in_a_gap(canvas& c, int frame)
{
    constexpr std::array<std::array<rgba, 2>, 3> petals{
        {{brass[4], brass[5]}, {mix(linen[4], moss[4], 0.15), linen[5]}, {mix(violet[4], blue[4], 0.5), blue[5]}}};
    constexpr rgba soil = mix(mix(moss[3], birch[3], 0.35), earth[3], 0.2);
    const auto& [petal, lit] = petals[std::size_t(frame / 3 % 3)];
    constexpr int unit = 8;
    const auto is_gone = [&](int x, int y) {
        const int column = x / unit, row = y / unit;
        const double out = std::hypot((column + 0.5 - 6) / 5.2, (row + 0.5 - 4) / 3.4);
        return x >= 0 && y >= 0 && out + 0.7 * (speck(column / 2, row, c.seed()) - 0.5) < 0.9;
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (!is_gone(x, y))
            return clear;
        return !is_gone(x, y - 2) || !is_gone(x - 2, y) ? mix(earth[2], moss[2], 0.5)
            : speck(x / 2, y, c.seed() + 1) < 0.1       ? mix(soil, khaki[4], 0.4)
                                                        : soil;
    });
    for (int y = 8; y < c.height() - 2; y += 3)
        for (int x = 4 + y % 2 * 2; x < c.width() - 4; x += 4) {
            const double grown = hills(x, y, 12, c.seed() + 2);
            if (!is_gone(x, y) || grown < 0.3 || speck(x, y, c.seed() + 3) > 0.4 + grown)
                continue;
            const int left = x + c.random_whole(-1, 1), tall = 2 + int(4 * grown);
            c.box(left - 1, y, 3, 1, fresh[2]);
            c.box(left, y - tall, 1, tall, fresh[3]);
            c.set(left + (x / 4 % 2 ? 1 : -1), y - tall + 1, fresh[4]);
            if (grown > 0.5 && speck(x, y, c.seed() + 4) < 0.5) {
                c.box(left - 1, y - tall - 1, 2, 2, petal);
                c.set(left - 1, y - tall - 1, lit);
            }
        }
}

// The wind turns here, and what it carries stays.
void whirl_of_leaves(canvas& c, int frame)
{
    for (int i = 0; i < 120; ++i) {
        const double along = c.random(), angle = 4.6 * along + frame, out = 1 - 0.62 * along;
        const double wide = 5 * std::sin(3.1 * along) + 1;
        fallen_leaf(c, 48 + 38 * out * std::cos(angle) + c.random(-wide, wide),
            32 + 22 * out * std::sin(angle) + c.random(-wide, wide) * 0.7, c.random_whole(0, 3));
    }
}

// Earth, leaves and crumbs of plaster lie at the foot of a wall, thick in the middle.
void sweepings(canvas& c, int frame)
{
    constexpr rgba earth_there = mix(mix(earth[3], rust[3], 0.2), earth[2], 0.35), sand = mix(khaki[4], earth[4], 0.5);
    const double middle = c.width() / 2.0 + c.random(-4, 4), half = c.random(13, 22);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double share = 1 - std::abs(x - middle) / half,
                     deep = 9 * std::sqrt(std::max(0.0, share)) * (0.3 + 0.9 * hills(x, 0, 5, c.seed()));
        if (share < 0 || y > deep)
            return clear;
        return y > deep - 1.5                     ? with_alpha(sand, speck(x / 2, y, c.seed()) < 0.5 ? 200 : 90)
            : speck(x / 2, y, c.seed() + 1) < 0.1 ? sand
                                                  : earth_there;
    });
    for (int i = 0; i < (frame % 3 ? 22 : 7); ++i) {
        const double aside = c.random(-1, 1);
        fallen_leaf(c, middle + aside * half, 1 + c.random(0, 9) * (1 - std::abs(aside)), i);
    }
    for (int i = 0; i < (frame % 3 == 1 ? 1 : 5); ++i) {
        const int x = int(middle + c.random(-half, half) * 0.8), y = c.random_whole(2, 9), wide = 1 + i % 3;
        c.box(x, y + 1, wide + 1, 1, with_alpha(stone[0], 130));
        c.box(x, y, wide, 1 + i % 2, mix(stone[4], frame % 2 ? brick[4] : khaki[4], 0.5));
    }
    if (frame % 4 == 2)
        for (int i = 0; i < 9; ++i) {
            const int x = int(middle + c.random(-half, half) * 0.7), tall = c.random_whole(3, 6);
            c.box(x, 8 - tall, 1, tall, fresh[3]);
            c.set(x + (i % 2 ? 1 : -1), 8 - tall, fresh[4]);
        }
}

}

void square_marks(album& art)
{
    art.draw("s_floor_square_marks", [](canvas& c, int frame) {
        constexpr void (*marks[])(canvas&, int) = {
            meadow_in_a_gap, meadow_in_a_gap, whirl_of_leaves, meadow_in_a_gap, meadow_in_a_gap};
        marks[frame](c, frame);
    });
    art.draw("s_floor_sweepings", sweepings);
}
