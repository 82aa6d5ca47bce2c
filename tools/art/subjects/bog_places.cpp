// What one remembers of a place in the swamp, flat enough to walk over: a spring, a sunken punt full of water lilies, a
// spiral of stones, and toadstools, of which the game makes rings.

#include "album.h"
#include "weathering.h"

#include <algorithm>
#include <array>
#include <vector>

namespace {

constexpr ramp lush = faded(moss, birch, 0.45), boards = faded(faded(wood, khaki, 0.45), moss, 0.1);
constexpr rgba bed = mix(lush[3], moss[3], 0.4), bright_bed = mix(lush[3], lush[4], 0.35), dark_bed = mix(lush[2], pine[2], 0.35);

// A bed of moss in cushions, each with a lit top. `out` goes from 0 in its middle to 1 at its edge.
rgba moss_bed(double out, int x, int y)
{
    const double ragged = out + 0.22 * (hills(x, y, 8, 971) - 0.5) + 0.1 * (hills(x, y, 3, 973) - 0.5);
    const double here = hills(x, 1.5 * y, 6, 972), above = hills(x, 1.5 * (y - 2), 6, 972);
    if (ragged > 0.92)
        return clear;
    return ragged > 0.88 || here < above - 0.14 ? dark_bed : here > 0.6 ? bright_bed : bed;
}

void marigold(canvas& c, int x, int y)
{
    c.disk(x + 1, y + 1, 4, 2.4, dark_bed);
    c.disk(x + 0.5, y, 3.2, 1.8, lush[4]);
    c.box(x - 1, y - 2, 3, 2, brass[4]);
    c.box(x - 1, y - 2, 2, 1, brass[5]);
}

// One sees its sandy bottom. The water wells up at two places, and its rill seeps away to the lower right.
void spring(canvas& c)
{
    constexpr rgba sand = mix(mix(khaki[4], brass[4], 0.2), moss[3], 0.25), shallow = mix(sand, lamp[4], 0.24),
                   deep = mix(lamp[3], sand, 0.4), well = mix(lamp[3], lamp[2], 0.3);
    const auto out = [](double x, double y) {
        const double one = std::hypot((x - 44) / 33, (y - 34) / 22), other = std::hypot((x - 72) / 25, (y - 46) / 17);
        const double joined = std::min(one, other) - 0.25 * std::max(0.0, 0.6 - std::abs(one - other));
        return joined + 0.22 * (hills(x, y, 9, 981) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = out(x, y);
        if (here > 1)
            return moss_bed(std::hypot((x - 56) / 56.0, (y - 40) / 40.0), x, y);
        if (here > 0.93)
            return out(x, y - 2) > 1 ? mix(dark_bed, earth[1], 0.4) : sand;
        const rgba water = here > 0.76 ? sand : here > 0.5 ? shallow : here > 0.22 ? deep : well;
        const double ring = std::fmod(here * 5 + 0.7 * hills(x, y, 7, 982), 1);
        return ring < 0.13 && here < 0.75 && hills(x, y, 8, 983) > 0.42 ? mix(water, lamp[5], 0.45) : water;
    });
    for (int i = 0; i < 70; ++i) {
        const int x = int(c.width() * speck(i, 1, 984)), y = int(c.height() * speck(i, 2, 984));
        const double here = out(x, y);
        if (here > 0.5 && here < 0.85 && i % 3) {  // pebbles on the bottom
            c.box(x, y + 1, 3, 1, mix(stone[2], sand, 0.4));
            c.box(x, y, 3, 1, mix(stone[5], sand, 0.35));
        } else if (here > 1.06 && here < 1.3)
            marigold(c, x, y);
    }
}

void lily(canvas& c, int x, int y, bool blooms)
{
    constexpr rgba pad = mix(lush[4], pine[4], 0.3);
    c.disk(x + 0.5, y + 0.8, 4.2, 2.6, lush[1]);
    c.disk(x, y, 3.9, 2.3, pad);
    c.box(x - 2, y - 1, 3, 1, mix(pad, lush[5], 0.5));
    c.box(x + 1, y, 3, 1, lush[2]);
    if (!blooms)
        return;
    c.disk(x, y - 0.5, 3, 2, mix(flesh[4], violet[4], 0.3));
    c.disk(x - 0.3, y - 1.2, 2.3, 1.5, linen[5]);
    c.box(x - 1, y - 2, 2, 1, brass[5]);
}

// Moss has grown up to its gunwale, so that one steps over it. Its bow points to the upper right.
void sunken_punt(canvas& c)
{
    constexpr rgba water = mix(lamp[2], moss[3], 0.45), lit_water = mix(water, lamp[4], 0.3);
    constexpr double slope = -0.2;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double u = x - 56, v = y - 40 - slope * u;
        const double side = u < -42 || u > 48 ? -1 : u < 8 ? 15 + 0.04 * u : 15.3 * std::sqrt(1 - std::pow((u - 8) / 40, 2));
        const double in = std::min(side - std::abs(v), u + 42);
        if (side <= 0 || in < 0)
            return moss_bed(std::hypot(u / 58, v / 29), x, y);
        if (in < 1)
            return bark[1];
        if (in < 4)
            return clouds(x, y, 7, 992) > 0.66 ? lush[in < 2 ? 4 : 3] : boards[in < 2 ? 5 : in < 3 ? 4 : 2];
        if (std::abs(u + 18) < 3 || std::abs(u - 16) < 3)
            return boards[std::fmod(u + 120, 34) > 1 && std::abs(v + 3) < 0.6 ? 3 : u < -18 || (u > 0 && u < 16) ? 5 : 4];
        if (v < 0 && in < 6.5)
            return mix(water, ink, 0.45);
        return hills(x * 0.35, y, 3, 991) > 0.66 ? lit_water : water;
    });
    constexpr std::array<std::array<int, 3>, 10> lilies{{{-33, -6, 0}, {-29, 2, 1}, {-36, 7, 0}, {-9, -7, 0}, {-2, -2, 1},
        {-10, 5, 0}, {4, 6, 0}, {24, -5, 1}, {31, 1, 0}, {23, 6, 0}}};
    for (const auto& [u, v, blooms] : lilies)
        lily(c, 56 + u, int(40 + v + slope * u), blooms != 0);
}

// A spiral of pale stones that leads to a slab in its middle. Heather has grown between its turns.
void spiral_of_stones(canvas& c)
{
    constexpr ramp pale = faded(faded(stone, khaki, 0.55), moss, 0.25);
    constexpr double middle_x = 56, middle_y = 40, widening = 2.05, squashed = 0.72, apart = 8.2;
    c.each(0, 0, c.width(), c.height(),
        [&](int x, int y) { return moss_bed(std::hypot((x - middle_x) / 56, (y - middle_y) / 39), x, y); });
    std::vector<std::array<double, 3>> stones{{0, 0, 6.5}};
    for (double angle = 4.4; angle < 22; angle += apart / (widening * angle)) {
        const double out = widening * angle, size = 3.7 + 0.9 * speck(int(angle * 10), 1, 996);
        if (speck(int(angle * 10), 2, 996) > 0.06)
            stones.push_back({out * std::cos(angle), squashed * out * std::sin(angle), size});
        const double between = out + 3.14 * widening;
        const int x = int(middle_x + between * std::cos(angle)), y = int(middle_y + squashed * between * std::sin(angle));
        if (angle < 17 && hills(x, y, 9, 997) > 0.42) {
            c.disk(x + 0.5, y + 1, 3, 2, dark_bed);
            c.disk(x, y, 2.6, 1.7, mix(violet[2], crimson[3], 0.5));
            c.box(x - 1, y - 1, 2, 1, mix(violet[4], flesh[4], 0.6));
        }
    }
    std::ranges::sort(stones, {}, [](const auto& one) { return one[1]; });
    for (const auto& [u, v, size] : stones) {
        const double x = middle_x + u, y = middle_y + v;
        c.disk(x + 0.5, y + 1, size + 0.4, size * 0.68 + 0.3, mix(dark_bed, earth[1], 0.5));
        c.disk(x, y, size, size * 0.66, pale[3]);
        c.disk(x - 0.4, y - 0.5, size * 0.86, size * 0.48, pale[4]);
        c.box(int(x - size * 0.5), int(y - size * 0.45), int(size * 0.8), 1, pale[5]);
    }
}

constexpr void (*places[])(canvas&) = {spring, sunken_punt, spiral_of_stones};  // see `kind` in the game's bog_places.cpp

void toadstool(canvas& c, double x, double y, double size)
{
    constexpr rgba cap = mix(crimson[4], blood[3], 0.5), lit = mix(crimson[4], rust[4], 0.4),
                   under = mix(crimson[2], rust[2], 0.4);
    c.disk(x + 1, y + size * 0.9 + 1, size, size * 0.45, dark_bed);
    c.box(int(x - size * 0.25), int(y), std::max(2, int(size * 0.6)), int(size * 0.9) + 1, linen[4]);
    c.disk(x, y, size, size * 0.66, under);
    c.disk(x, y - 0.7, size * 0.94, size * 0.56, cap);
    c.disk(x - size * 0.22, y - size * 0.3, size * 0.55, size * 0.26, lit);
    for (const auto& [aside, up] : {std::pair{-0.55, 0.1}, {0.05, 0.5}, {0.5, 0.05}, {-0.05, -0.2}})
        c.box(int(x + aside * size), int(y - up * size), size > 4 ? 2 : 1, 1, linen[5]);
}

// From single ones to groups of three, the far ones first.
void toadstools(canvas& c, int frame)
{
    const double large = frame % 3 == 0 ? 5.6 : frame % 3 == 1 ? 3.2 : 4.4;
    if (frame > 1)
        toadstool(c, 5, 5, large * 0.6);
    toadstool(c, 10, 7, large);
    if (frame > 2)
        toadstool(c, 4.5, 11, large * 0.7);
}

}

void bog_places(album& art)
{
    art.draw_each("s_floor_bog_place", places, [](canvas& c, auto draw) { draw(c); });
    art.draw("s_floor_toadstools", toadstools);
}
