// Where gas comes out of the ground, the land has sunk into dark hollows. Sulphur has grown around their vents.

#include "album.h"
#include "weathering.h"

#include <array>

namespace gas_hollows {

namespace {

constexpr int moments = 12;  // of a vent, after which it begins anew
constexpr ramp sulphur = faded(faded(brass, rot, 0.25), khaki, 0.4);
// Gas glows in a cold green, since the sun would turn a yellowish one into plain yellow.
constexpr ramp venom = make_ramp({0x06120f, 0x0a2419, 0x0e4228, 0x16703a, 0x2aa84a, 0x6fdc6a, 0xd2f8b4});

// From 0 in the middle of the picture to 1 at a ragged edge.
double far_out(const canvas& c, int x, int y, double reach, double ragged)
{
    const double aside = (x + 0.5 - c.width() / 2.0) / (c.width() / 2.0),
                 down = (y + 0.5 - c.height() / 2.0) / (c.height() / 2.0);
    return std::hypot(aside, down) / reach + ragged * (clouds(x, y * 1.3, 16, c.seed()) - 0.5);
}

// The breath of a hollow has bleached the grass around it. It thins out in level clusters, then blade by blade.
void withered_land(canvas& c, int)
{
    constexpr rgba shade = mix(earth[2], olive[2], 0.4), bare = mix(earth[2], khaki[2], 0.4);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = far_out(c, x, y, 0.92, 0.5), dab = hills(x / 3.0, y, 2, c.seed() + 5);
        if (out > 1 || dab < 1.5 * out - 0.72)
            return clear;
        return out < 0.72 ? with_alpha(bare, 150) : with_alpha(shade, out < 0.86 ? 110 : 70);
    });
}

// Tufts that lean over the edge of a hollow.
void withered_tuft(canvas& c, int frame)
{
    constexpr std::array straws{mix(khaki[3], brass[3], 0.25), mix(khaki[3], sulphur[4], 0.3), mix(earth[3], olive[3], 0.4)};
    const double foot = c.height() - 4, wide = frame % 2 ? 9 : 6;
    for (int x = int(-wide - 2); x <= int(wide + 2); ++x)
        if (const double y = foot + 2 * (1 - std::pow(x / (wide + 2), 2)); c.random() < 0.8)
            c.line(c.width() / 2.0 + x, foot, c.width() / 2.0 + x, y, mix(earth[1], olive[1], 0.4));
    for (int blade = 0; blade < int(3.2 * wide); ++blade) {
        const double aside = c.random(-wide, wide), high = c.random(3, 9) * (1.1 - std::abs(aside) / wide * 0.6);
        const double x = c.width() / 2.0 + aside, y = foot + c.random(-1, 2);
        const rgba straw = straws[std::size_t(c.random_whole(0, 2))];
        c.line(x, y, x + aside * 0.3, y - high, straw);
        c.set(int(x), int(y), mix(straw, ink, 0.5));
    }
}

// White shapes, which the game colours and lays on top of each other: four large ones for the walls of a hollow, four for its
// floor and four for the wet heart around a vent.
void sunken_shape(canvas& c, int frame)
{
    constexpr std::array reaches{0.94, 0.74, 0.5};
    const double reach = reaches[std::size_t(frame / 4)];
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = far_out(c, x, y, reach, 0.55), crumb = hills(x / 2.0, y, 1.6, c.seed() + 3);
        if (out > 1 || (out > 0.88 && crumb < 0.3))
            return clear;
        return crumb > 0.84 ? hex(0xdcdcdc) : white;
    });
}

// A pointed prism with a lit face, a dark one and a pale tip.
struct shard {
    double x, foot, height, lean;
};
void draw_shard(canvas& c, const shard& one)
{
    const double half = 1.1 + one.height * 0.13;
    c.layer(sulphur[0], [&](canvas& prism) {
        for (int up = 0; up < int(one.height); ++up) {
            const double share = up / one.height, reach = half * std::min(1.0, 2.1 * (1 - share));
            const double middle = one.x + one.lean * share;
            const int left = int(std::floor(middle - reach + 0.5)),
                      right = std::max(left + 1, int(std::floor(middle + reach + 0.5)));
            const int ridge = int(std::floor(middle + 0.3));
            for (int x = left; x < right; ++x) {
                const int lit = share > 0.78 ? 6 : share > 0.36 ? 5 : 4;
                prism.set(x, int(one.foot) - up, sulphur[x < ridge || right - left == 1 ? lit : lit - 2]);
            }
        }
    });
}

// Sulphur stands in groups, in front of which single crystals have broken off.
void sulphur_crystals(canvas& c, int frame)
{
    const double middle = c.width() / 2.0, foot = c.height() - 5, size = std::array{16, 12, 9, 14}[std::size_t(frame)];
    const int side = frame % 2 ? -1 : 1;
    constexpr shard shards[] = {{-0.42, -2, 0.55, -0.3}, {0.4, -2, 0.66, 0.24}, {-0.16, -1, 0.8, -0.14}, {0.14, 0, 1, 0.1},
        {-0.34, 1, 0.34, -0.2}, {0.36, 1, 0.36, 0.2}, {0.8, 0, 0.24, 0.14}};
    c.disk(middle, foot, size * 0.9, 3.4, mix(ink, earth[1], 0.5));
    for (const shard& s : shards)
        draw_shard(c, {middle + side * s.x * size, foot + s.foot, size * s.height * c.random(0.88, 1.08), side * s.lean * size});
}

// A vent covers 16 x 12 px, which is what hurts. It has one mouth or two that have grown together.
struct mouth {
    double x, y, wide, high;
};
struct vent {
    std::array<mouth, 2> mouths;
    double pool;  // the share of a mouth that it fills
    bool breathes;
    std::array<shard, 3> crystals;
};
// Four are low: a round one, two that have grown together, a dry one that has burst, and a shallow one.
// Three have flat bowls, and the last one leads.
constexpr std::array<vent, 8> vents{{
    {{{{12, 10, 8, 5.4}, {}}}, 0.72, false, {}},
    {{{{7.5, 8.5, 5.4, 4.4}, {16.5, 11.5, 5.6, 4.4}}}, 0.78, false, {}},
    {{{{12, 10, 8.6, 5.8}, {}}}, 0.66, false, {{{5, 7, 4, -2}}}},
    {{{{12, 11, 8.8, 4.6}, {}}}, 0.74, false, {}},
    {{{{12, 10, 8.8, 5.4}, {}}}, 0.74, false, {{{17, 6, 5, 2}}}},
    {{{{9, 9, 6, 4.6}, {16, 11.5, 5, 3.6}}}, 0.74, true, {}},
    {{{{12, 10, 8.2, 6}, {}}}, 0.7, true, {{{7, 6, 5, -2}, {16, 6, 7, 1}}}},
    {{{{12, 10, 9, 6.4}, {}}}, 0.86, true, {{{18, 6, 7, 2}, {5, 7, 6, -2}, {8, 6, 10, -1}}}},
}};

// A breath rises out of the hole, bends in the wind and thins out. One sees the hole through it.
void draw_breaths(canvas& c, int moment)
{
    for (int i = 0; i < 3; ++i) {
        const double age = std::fmod(double(moment) / moments + i / 3.0, 1.0), wide = 1.5 + 2.2 * age;
        const double x = 8 + 4 * i + 1.6 * std::sin(5 * age + i), y = 11 - 10 * age;
        c.each(0, 0, c.width(), c.height(), [&](int u, int v) {
            const double out = std::hypot((u + 0.5 - x) / wide, (v + 0.5 - y) / (wide * 0.75));
            const bool is_lit = u + 0.5 - x + v + 0.5 - y < 0;
            return out < 1 ? with_alpha(venom[is_lit ? 5 : 4], int(100 * (1 - age))) : clear;
        });
    }
}

// The land has burst open. A crusted lip stands up around a dark mouth, whose far wall goes down in ledges to a glowing pool. The
// pool boils near the front, where one looks down into the hole.
void breathing_vent(canvas& c, int frame)
{
    const vent& shown = vents[std::size_t(frame / moments)];
    const int still = shown.breathes ? 3 : 4;  // frames, since equal ones take up memory once
    const int moment = frame % moments / still * still;
    const std::uint32_t seed = 730 + 10 * std::uint32_t(frame / moments);
    const double turn = 6.2832 * moment / moments;
    const auto out_of = [&](double x, double y, double size) {
        double nearest = 9;
        for (const mouth& one : shown.mouths)
            if (one.wide > 0)
                nearest =
                    std::min(nearest, std::hypot((x + 0.5 - one.x) / (one.wide * size), (y + 0.5 - one.y) / (one.high * size)));
        return nearest + 0.4 * (hills(x, y, 4.5, seed) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = out_of(x, y, 1.1);
        if (out > 1.18)
            return clear;
        if (out > 0.98) {
            const bool is_far = y < 10;
            const bool is_crusted = hills(x, y, 3, seed + 2) > 0.42;
            return is_crusted ? sulphur[is_far ? 3 : 4] : mix(earth[is_far ? 1 : 2], venom[2], 0.4);
        }
        const double pool = out_of(x, y - 1.6, shown.pool + 0.03 * std::sin(turn));
        if (pool > 1)  // the wall, on which the light of the pool falls
            return venom[pool > 1.5 ? 0 : pool > 1.2 ? 1 : 2];
        const double boil = hills(x + 1.5 * std::cos(turn), 1.5 * y + 1.5 * std::sin(turn), 3, seed + 1);
        const double heat = 1 - pool + 0.5 * (boil - 0.5);
        return venom[heat > 0.62 ? 6 : heat > 0.34 ? 5 : heat > 0.08 ? 4 : 3];
    });
    for (const shard& one : shown.crystals)
        if (one.height > 0)
            draw_shard(c, one);
    if (shown.breathes)
        draw_breaths(c, moment);
}

// The gas of a grenade hurts for some seconds, wherever it falls. So it has no hole, and one sees the floor through it.
void spilt_gas(canvas& c, int moment)
{
    constexpr std::uint32_t seed = 790;
    const double turn = 6.2832 * moment / moments;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double foam = hills(x + 2 * std::cos(turn), y * 1.4 + 2 * std::sin(turn), 3.4, seed + 1);
        const double out = std::hypot((x - 11.5) / 9, (y - 9.5) / 7) + 0.3 * (hills(x, y, 4, seed) - 0.5) + 0.5 * (0.5 - foam);
        return out > 1 ? clear : with_alpha(mix(venom[int(2.2 + 3.6 * foam)], brass[3], 0.12), out > 0.75 ? 100 : 175);
    });
    draw_breaths(c, moment);
}

}

void draw(album& art)
{
    art.draw("s_anomaly_gas", breathing_vent);
    art.draw("s_spilt_gas", spilt_gas);
    art.draw("s_fuming_grass", withered_land);
    art.draw("s_fuming_tuft", withered_tuft);
    art.draw("s_fuming_soil", sunken_shape);
    art.draw("s_fuming_sulphur", sulphur_crystals);
}

}
