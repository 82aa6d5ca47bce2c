// Small pools on the swamp's lawns. Somebody has left something at most of them, and all of it lies flat.

#include "album.h"
#include "bog_water.h"
#include "weathering.h"

#include <array>
#include <vector>

namespace sky_pools {

namespace {

using bog_water::pool;

constexpr ramp boards = faded(faded(wood, bark, 0.4), khaki, 0.25), hull = faded(faded(paint, wood, 0.35), moss, 0.12);
constexpr rgba in_the_water = mix(lamp[1], moss[1], 0.35), lit_water = mix(lamp[5], linen[5], 0.3);

struct lily {
    double x, y, size;
};
void lilies(canvas& c, const std::vector<lily>& pads, const std::vector<spot>& blooms)
{
    for (const auto& [x, y, size] : pads)
        bog_water::lily_pad(c, x, y, size);
    for (std::size_t i = 0; i < blooms.size(); ++i)
        bog_water::water_lily(c, blooms[i].x, blooms[i].y, i % 2 != 0);
}

void still_water(canvas& c)
{
    bog_water::paint(c, {44, 27, 31, 14, 1, c.seed()});
    bog_water::reed_mace(c, 28, 18, 4, 13);
    lilies(c, {{62, 36, 3.4}, {69, 33, 2.6}}, {{62, 34}});
}

void frog_pond(canvas& c)
{
    bog_water::paint(c, {50, 27, 32, 14, -1, c.seed()});
    lilies(c, {{32, 31, 4.4}, {41, 35, 3}, {24, 36, 3}, {36, 25, 2.6}, {62, 26, 4.4}, {69, 30, 3}, {53, 31, 2.4}},
        {{41, 33}, {68, 28}, {25, 35}});
    bog_water::frog(c, 63, 26);
    bog_water::frog(c, 31, 31);
}

// Its stern has gone down, so that one sees the water in it rise towards the left.
void half_sunken_punt(canvas& c)
{
    bog_water::paint(c, {46, 29, 36, 16, 1, c.seed()});
    constexpr double slope = 0.13;  // along the pool, so that all of it lies in the water
    c.each(18, 8, 66, 40, [&](int x, int y) {
        const double u = x - 48, v = y - 28 - slope * u;
        const double side = u < -24 || u > 27 ? -1 : u < 4 ? 7.5 : 7.5 * std::sqrt(1 - std::pow((u - 4) / 23, 2));
        const double in = std::min(side - std::abs(v), u + 24);
        if (side <= 0 || in < 0)
            return side > 0 && v > 0 && in > -2 ? with_alpha(in_the_water, 150) : clear;
        const double sunken = std::clamp((-u) / 36, 0.0, 0.5);
        const bool is_bench = std::abs(u + 8) < 1.6 || std::abs(u - 9) < 1.6;
        const rgba wet = u < 14 ? mix(lamp[1], moss[1], 0.4) : boards[2];
        const rgba own = in < 1 ? hull[v < 0 ? 6 : 3] : in < 2.2 ? hull[v < 0 ? 4 : 5] : is_bench ? boards[4] : wet;
        return mix(own, mix(lamp[3], lamp[2], 0.5), sunken);
    });
    lilies(c, {{33, 27, 3.2}, {46, 28, 2.4}, {35, 38, 2.6}, {67, 39, 3.4}}, {{33, 25}, {66, 37}});
    bog_water::reed_mace(c, 22, 23, 3, 12);
}

// Pads as wide as a table, with a rim that stands up. One has grown around a flower that has no equal on the moor.
void giant_lily(canvas& c)
{
    constexpr ramp pads = faded(faded(moss, birch, 0.45), pine, 0.2);
    constexpr rgba underside = mix(flesh[3], pads[2], 0.45);
    bog_water::paint(c, {47, 28, 35, 17, 1, c.seed()});
    struct pad {
        double x, y, half;
    };
    constexpr std::array<pad, 6> all{{{33, 21, 6}, {59, 21, 7}, {26, 29, 7.5}, {70, 31, 6.5}, {37, 38, 8}, {60, 40, 7}}};
    for (const auto& [x, y, half] : all) {
        c.disk(x + 1, y + 2, half + 1, half * 0.6 + 1, with_alpha(in_the_water, 190));
        c.disk(x, y + 0.8, half, half * 0.6, underside);
        c.disk(x, y, half, half * 0.6, pads[5]);
        c.disk(x + 0.3, y + 0.3, half - 1.2, half * 0.6 - 1, pads[4]);
        for (const double angle : {0.5, 1.6, 2.7, 3.8, 4.9})
            c.line(x, y, x + (half - 2.4) * std::cos(angle), y + (half * 0.6 - 1.6) * std::sin(angle), pads[3]);
    }
    const auto petal = [&](double angle, double far, rgba light, rgba dark) {
        const double x = 48 + far * std::cos(angle), y = 28 + 0.5 * far * std::sin(angle);
        c.disk(x, y + 0.7, 2.6, 2, dark);
        c.disk(x - 0.3, y, 2.2, 1.5, light);
    };
    c.disk(49, 31, 11, 5, with_alpha(in_the_water, 170));
    for (int i = 0; i < 9; ++i)
        petal(-1.57 + (i % 2 ? 1 : -1) * (i + 1) / 2 * 0.7, 7.5, flesh[5], mix(flesh[3], violet[3], 0.3));
    for (int i = 0; i < 7; ++i)
        petal(-1.57 + (i % 2 ? 1 : -1) * (i + 1) / 2 * 0.9, 4, linen[6], flesh[5]);
    c.disk(48, 26.5, 2.2, 1.6, brass[5]);
    c.box(47, 25, 2, 1, brass[6]);
}

// Two boards on which somebody has sat, a rod with its red float in the water, and a tin of bait.
void anglers_place(canvas& c)
{
    bog_water::paint(c, {50, 27, 32, 14, -1, c.seed()});
    for (const int row : {0, 5}) {
        c.box(12, 38 + row, 30, 5, with_alpha(in_the_water, 160));
        c.box(10, 37 + row, 31 - row / 2, 4, boards[4]);
        c.box(10, 37 + row, 31 - row / 2, 1, boards[6]);
        c.box(10, 40 + row, 31 - row / 2, 1, boards[2]);
        c.box(24 + row, 38 + row, 1, 2, boards[2]);
    }
    c.line(18, 43, 56, 29, bark[1], 1);
    c.line(18, 42, 56, 28, brass[5], 1);
    c.box(18, 41, 7, 2, leather[2]);
    c.line(56, 28, 68, 27, linen[5]);
    c.disk(69, 28.5, 4, 1.6, with_alpha(lit_water, 170));
    c.box(68, 25, 3, 2, crimson[4]);
    c.box(68, 27, 3, 1, linen[6]);
    c.box(31, 34, 5, 5, steel[3]);
    c.box(31, 34, 5, 1, steel[6]);
    c.box(32, 35, 3, 1, earth[2]);
    lilies(c, {{56, 36, 3.2}, {63, 34, 2.4}, {40, 22, 3}}, {{41, 20}});
    bog_water::reed_mace(c, 76, 20, 3, 13);
}

// Pale stars, of which people say that lights dance over them at night.
void wisp_flowers(canvas& c)
{
    const pool water{46, 28, 29, 13, 1, c.seed()};
    bog_water::paint(c, water);
    constexpr ramp leaf = faded(moss, pine, 0.35);
    for (int i = 0; i < 34; ++i) {
        const double angle = i * 2.4, far = 1.16 + 0.26 * speck(i, 1, 31);
        const int x = int(50 + 34 * far * std::cos(angle)), y = int(30 + 16 * far * std::sin(angle));
        if (water.out(x, y) < 1.05)
            continue;
        c.disk(x + 0.5, y + 2, 3, 1.5, leaf[2]);
        c.box(x - 2, y + 2, 3, 1, leaf[4]);
        c.box(x - 1, y - 1, 4, 2, blue[5]);
        c.box(x, y - 2, 2, 4, blue[5]);
        c.box(x, y - 1, 2, 1, blue[6]);
        c.set(x + 1, y, brass[6]);
    }
    lilies(c, {{62, 35, 3.2}, {36, 26, 2.6}}, {{61, 33}});
}

// What floats on the brown pools of the moor: pads in a loose drift, of which some bloom, and in one of four a frog.
void drift_of_lilies(canvas& c, int frame)
{
    for (int i = 0; i < 9; ++i) {
        const double angle = 2.4 * i + frame, far = std::sqrt(i / 9.0);
        const double x = c.width() / 2.0 + 0.38 * c.width() * far * std::cos(angle),
                     y = c.height() / 2.0 + 1 + 0.3 * c.height() * far * std::sin(angle);
        bog_water::lily_pad(c, x, y, c.random(2, 4.2));
        if (i % 3 == frame % 3)
            bog_water::water_lily(c, x, y - 1, i % 2 != 0);
    }
    if (frame == 0)
        bog_water::frog(c, c.width() / 2, c.height() / 2 + 1);
}

constexpr void (*pools[])(canvas&) = {half_sunken_punt, frog_pond, giant_lily, wisp_flowers, anglers_place, still_water};

}

void draw(album& art)
{
    art.draw_each("s_floor_sky_pool", pools, [](canvas& c, auto draw) { draw(c); });
    art.draw("s_floor_bog_lilies", drift_of_lilies);
}

}
