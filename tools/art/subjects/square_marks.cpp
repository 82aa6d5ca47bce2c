// What one finds on the city's squares, one at a time: flowers where slabs are gone, a drift of leaves; and
// what the wind has swept along walls.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>

namespace square_marks {

namespace {

constexpr ramp fresh = faded(moss, birch, 0.3);

// Where slabs were, around the middle of the picture. Their neighbours have lost corners at a slant.
struct missing_slab {
    double x, y, half_width, half_height;

    // How far a place lies outside of the gap, negative within it.
    double beyond(double from_x, double from_y) const
    {
        const double u = from_x - x, v = from_y - y, across = std::abs(u) - half_width, down = std::abs(v) - half_height;
        const double broken = 4 + 9 * speck(int(x) + (u > 0), int(y) + (v > 0), 361),
                     steep = 0.5 + speck(int(x) + (v > 0), u > 0, 362);
        return std::max({across, down, (across + steep * down + broken) / (1 + steep)});
    }
};
using gap_in_slabs = std::array<missing_slab, 3>;
constexpr std::array<gap_in_slabs, 4> gaps{{
    {{{-10, -5, 19, 15}, {13, 4, 18, 14}, {-18, 10, 13, 9}}},
    {{{-14, 5, 18, 14}, {8, -6, 20, 13}, {20, 7, 13, 11}}},
    {{{0, -2, 17, 19}, {-18, 3, 15, 10}, {18, 5, 15, 12}}},
    {{{-12, -7, 20, 12}, {-2, 7, 18, 12}, {19, 2, 13, 13}}},
}};

double beyond_the_gap(const gap_in_slabs& gap, double x, double y)
{
    double nearest = 99;
    for (const missing_slab& slab : gap)
        nearest = std::min(nearest, slab.beyond(x, y));
    return nearest;
}

// It runs on from a broken corner into the slabs that are left, and its lower lip catches the light.
void crack_from_a_gap(canvas& c, const gap_in_slabs& gap, double angle)
{
    double x = c.width() / 2.0, y = c.height() / 2.0;
    const int length = c.random_whole(8, 17);
    for (int outside = 0; outside < length && x > 1 && y > 1 && x < c.width() - 2 && y < c.height() - 2;) {
        const bool is_outside = beyond_the_gap(gap, x - c.width() / 2.0, y - c.height() / 2.0) > 0;
        if (is_outside) {
            c.set(int(x), int(y) + 1, with_alpha(stone[5], 70));
            c.box(int(x), int(y), outside < 4 ? 2 : 1, 1, with_alpha(stone[0], outside < 9 ? 190 : 120));
            angle += c.random(-0.5, 0.5);
            ++outside;
        }
        x += std::cos(angle);
        y += std::sin(angle) * 0.8;
    }
}

// A piece of a slab has stayed, and grass has lifted it.
void shard_of_a_slab(canvas& c, double x, double y, double half_width, double lean)
{
    constexpr rgba top = mix(mix(stone[4], khaki[4], 0.45), stone[3], 0.25);
    const auto is_shard = [&](int px, int py) {
        const double u = px - x, v = py - y - lean * u;
        return std::abs(v) < half_width * 0.5 && std::abs(u + 0.4 * v) < half_width && u - 1.3 * v < half_width * 1.1;
    };
    c.each(0, 0, c.width(), c.height(), [&](int px, int py) {
        if (!is_shard(px, py))
            return is_shard(px, py - 1) || is_shard(px, py - 2) ? mix(stone[1], earth[1], 0.4) : clear;
        return !is_shard(px, py - 1) || !is_shard(px - 1, py) ? mix(top, khaki[5], 0.35) : top;
    });
}

// Slabs are gone here. A meadow has come up and hangs over the edges of those that are left, more in some places.
void meadow_in_a_gap(canvas& c, int frame)
{
    constexpr std::array<std::array<rgba, 2>, 3> petals{
        {{brass[4], brass[5]}, {mix(linen[4], moss[4], 0.15), linen[5]}, {mix(violet[4], blue[4], 0.5), blue[5]}}};
    constexpr rgba meadow = mix(mix(moss[3], birch[3], 0.42), moss[4], 0.12), shade = mix(meadow, pine[2], 0.55),
                   soil = mix(earth[2], moss[2], 0.35);
    const auto& [petal, lit] = petals[std::size_t(frame * 2 % 3)];
    const gap_in_slabs& gap = gaps[std::size_t(frame - frame / 3)];
    const auto beyond = [&](int x, int y) { return beyond_the_gap(gap, x + 0.5 - c.width() / 2.0, y + 0.5 - c.height() / 2.0); };
    const auto is_grown = [&](int x, int y) {
        const double reach = 17 * (hills(x, y, 9, c.seed() + 2) - 0.54) + 3 * (speck(x / 2, y / 2, c.seed() + 3) - 0.5);
        return beyond(x, y) < std::min(reach, 6.0);
    };
    for (int i = 0; i < 6; ++i)
        crack_from_a_gap(c, gap, i * 1.05 + c.random(-0.3, 0.3));
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = beyond(x, y), leaf = speck(x / 2, y / 2, c.seed() + 4);
        if (is_grown(x, y)) {
            const double height = hills(x, y, 12, c.seed() + 5) - 0.006 * (y - c.height() / 2.0);
            const bool is_blade = speck(x, y / 4, c.seed() + 8) < 0.14;
            return !is_grown(x, y + 1) || !is_grown(x + 1, y) ? pine[2]
                : height > 0.52                               ? (is_blade ? fresh[5] : fresh[4])
                : height > 0.34                               ? (is_blade ? fresh[4] : meadow)
                                                              : shade;
        }
        const bool faces_the_light = beyond(x - 2, y - 2) < 0;
        return out > 0                                     ? (faces_the_light ? with_alpha(khaki[5], 90) : clear)
            : beyond(x, y - 2) > 0 || beyond(x - 2, y) > 0 ? mix(earth[1], stone[1], 0.4)
            : leaf < 0.14                                  ? mix(soil, stone[4], 0.5)
                                                           : soil;
    });
    for (int i = 0; i < 2; ++i)
        shard_of_a_slab(c, c.width() / 2.0 + (i ? 15 : -15) + c.random(-6, 6), c.height() / 2.0 + c.random(-5, 9), c.random(4, 7),
            c.random(-0.4, 0.4));
    // Flowers stand in drifts, and a few have come up in the joints beside them.
    for (int y = 7; y < c.height() - 2; y += 3)
        for (int x = 4 + y % 2 * 2; x < c.width() - 4; x += 4) {
            const double grown = hills(x, y, 12, c.seed() + 6);
            const bool is_inside = is_grown(x, y);
            if (is_inside ? speck(x, y, c.seed() + 7) > 2.6 * grown - 0.95 : beyond(x, y) > 9 || speck(x, y, c.seed() + 7) > 0.09)
                continue;
            const int left = x + c.random_whole(-2, 2), tall = c.random_whole(1, 3) + int(3 * grown);
            c.box(left - 1, y, 3, 1, fresh[2]);
            c.box(left, y - tall, 1, tall, fresh[3]);
            c.set(left + (x / 4 % 2 ? 1 : -1), y - tall + 1, fresh[4]);
            if (grown > 0.48 || !is_inside) {
                c.box(left - 1, y - tall - 1, 2, 2, petal);
                c.set(left - 1, y - tall - 1, lit);
            }
        }
}

// The wind has swept leaves against the upper edge of a slab, where they lie in a long, thin heap.
void drift_of_leaves(canvas& c, int)
{
    constexpr int leaves = 150, edge = 32;
    for (int i = 0; i < leaves; ++i) {
        const double along = c.random(-1, 1) * c.random(0.3, 1),
                     thick = 9 * (1 - std::abs(along)) * (0.6 + hills(along * 40, 0, 9, c.seed()));
        fallen_leaf(c, 48 + 42 * along, edge - thick * c.random() * c.random(), c.random_whole(0, 3));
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

void draw(album& art)
{
    art.draw("s_floor_square_marks", [](canvas& c, int frame) {
        constexpr void (*marks[])(canvas&, int) = {meadow_in_a_gap, meadow_in_a_gap, drift_of_leaves};
        marks[frame](c, frame);
    });
    art.draw("s_floor_sweepings", sweepings);
}

}
