// What lies on the yards of the works in pictures half as wide as a view: coal that has run out, slabs that heavy loads have
// smashed, and the trace of an excavator on ballast. None has a hard edge. Coal thins out into single grains, and broken slabs
// end along their joints.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <numbers>

namespace yard_heaps {

namespace {

constexpr ramp coal = faded(stone, wool, 0.5);

// What has trickled from a heap. `way` is where most of it has run, in quarters of a turn from the right, clockwise.
struct heap {
    const ramp& colours;
    spot crown;
    double size, way;
    spot wheels;  // the middle of the bend that lorries drive through it
    double bend;  // its radius
    int brightest = 3;
};
constexpr heap around_a_heap{coal, {112, 40}, 72, 0.6, {122, -96}, 188, 2};
constexpr double between_the_wheels = 15, tyre = 5;

bool is_under_wheels(const heap& h, double x, double y)
{
    const double out = std::hypot(x - h.wheels.x, y - h.wheels.y) - h.bend;
    return (out >= 0 && out < tyre) || (out >= between_the_wheels && out < between_the_wheels + tyre);
}

// How thick it lies: 1 at the crown, 0 where the last grains are.
double thickness(const heap& h, double x, double y, std::uint32_t seed)
{
    const double aside = x - h.crown.x, below = (y - h.crown.y) * 1.7, far = std::hypot(aside, below) / h.size,
                 way = h.way * std::numbers::pi / 2, down = aside * std::cos(way) + below * std::sin(way),
                 across = below * std::cos(way) - aside * std::sin(way),
                 along = std::max(0.0, down / std::hypot(aside, below, 1));
    const double run_out = far / (0.92 + 0.55 * along * along), streak = hills(down / 5, across, 5, seed) - 0.5;
    return 1 - run_out + 0.34 * (clouds(x, y * 1.4, 32, seed + 1) - 0.5) + 0.5 * streak * std::clamp(2 * run_out - 0.7, 0.0, 1.0);
}

void spill(canvas& c, const heap& h)
{
    constexpr double body = 0.5, loose = 0.04;
    const std::uint32_t seed = c.seed();
    const ramp& tones = h.colours;
    const auto height = [&](int x, int y) {
        const double thick = thickness(h, x, y, seed) - (is_under_wheels(h, x, y) ? 0.13 : 0);
        return 1.5 * thick + 0.4 * hills(x, y * 1.4, 9, seed + 2) + 0.16 * hills(x, y, 3, seed + 3);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double to_the_edge = std::min({x, y, c.width() - 1 - x, c.height() - 1 - y}) / 26.0;
        const bool pressed = is_under_wheels(h, x, y), is_tread = (x + 2 * y) / 2 % 3 == 0;
        double thick = thickness(h, x, y, seed) - (pressed ? 0.12 : 0);
        if (pressed && thick < 0.3)  // tyres have carried it along
            thick = std::max(thick, is_tread ? 0.3 - 0.0016 * std::hypot(x - h.crown.x, y - h.crown.y) : 0);
        thick = std::min(thick, 0.3 * to_the_edge);
        const double lump = 0.55 * hills(x, y, 3, seed + 4) + 0.45 * speck((x + y % 2) / 2, y, seed + 5);
        if (thick > body + 0.24 * (lump - 0.5)) {
            const double slope = height(x + 1, y + 1) - height(x - 1, y - 1);
            const double light = 0.56 + 2.7 * slope + 0.5 * (std::min(thick, 0.9) - 0.6);
            const int step = light > 0.78 ? h.brightest : light > 0.2 ? h.brightest - 1 : h.brightest - 2;
            const rgba tone = light > 0.5 && light <= 0.78 ? mix(tones[step], tones[step + 1], 0.36) : tones[step];
            return pressed ? mix(tone, tones[1], is_tread ? 0.42 : 0.22) : tone;
        }
        if (thick < loose)
            return clear;
        if (lump < 0.18 + 0.9 * thick)
            return speck(x / 2, y, seed + 6) < 0.24 ? tones[h.brightest]
                                                    : mix(tones[h.brightest - 2], tones[h.brightest - 1], 0.8);
        return thick > 0.16 ? with_alpha(tones[h.brightest - 2], thick > 0.28 ? 120 : 64) : clear;
    });
}

void grass_between(canvas& c, int x, int foot, int blades)
{
    c.box(x - blades, foot, 2 * blades + 1, 1, mix(moss[2], earth[1], 0.3));
    for (int blade = 0; blade < blades; ++blade) {
        const int left = x + 2 * blade - blades + c.random_whole(-1, 1), tall = c.random_whole(2, 5);
        c.box(left, foot - tall, 1, tall, blade % 3 ? moss[3] : moss[4]);
        c.set(left + (blade % 2 ? 1 : -1), foot - tall, mix(moss[4], olive[5], 0.3));
    }
}

// The bend of an excavator's tracks, and the rain that stands in their ruts.
struct digging {
    spot middle;
    double bend;
    clump water;
};
constexpr digging dug{{70, 250}, 190, {132, 74, 44, 15}};

// Water that mirrors the sky in level dashes. It is dark below the far bank and light along the near one.
template <typename Test> rgba mirrored_sky(int x, int y, std::uint32_t seed, Test is_wet)
{
    constexpr rgba deep = mix(stone[1], blue[2], 0.5), sky = mix(mix(blue[4], steel[4], 0.5), stone[3], 0.3);
    if (!is_wet(x, y - 1))
        return mix(deep, ink, 0.3);
    if (!is_wet(x, y + 1))
        return mix(sky, linen[4], 0.2);
    return hills(x / 5.0, y, 2.4, seed) > 0.56 ? sky : mix(deep, sky, 0.25);
}

// Wind and rain have nearly closed them: earth hardly darker than the ballast, with a hint of the cleats.
void crawler_tracks(canvas& c, int)
{
    constexpr double belt = 10, apart = 24;
    constexpr rgba pressed = mix(earth[1], stone[1], 0.35);
    const std::uint32_t seed = c.seed();
    const auto is_wet = [&](int x, int y) {
        return std::hypot((x - dug.water.x) / dug.water.rx, (y - dug.water.y) / dug.water.ry)
            + 0.9 * (clouds(x, y * 1.7, 24, seed) - 0.5)
            < 0.8;
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (is_wet(x, y))
            return mirrored_sky(x, y, seed + 1, is_wet);
        if (is_wet(x - 2, y - 3) || is_wet(x + 3, y + 2))
            return with_alpha(pressed, 90);
        const double to_the_edge = std::min({x, y, c.width() - 1 - x, c.height() - 1 - y}) / 40.0;
        const double aside = x - dug.middle.x, below = y - dug.middle.y, out = std::hypot(aside, below) - dug.bend,
                     along = std::atan2(below, aside) * dug.bend + 2000, across = out >= apart ? out - apart : out;
        const double ragged = 3 * (hills(x, y, 5, seed + 3) - 0.5);
        if (across < ragged || across > belt + ragged)
            return clear;
        const double left = std::min(1.0, to_the_edge) * std::clamp(1.9 - 2 * clouds(x, y, 30, seed + 2), 0.2, 1.0);
        return with_alpha(pressed, int(left * (std::fmod(along, 6) < 3 ? 92 : 62)));
    });
    // Grass and tansy stand around the water.
    for (int y = 12; y < c.height() - 8; y += 4)
        for (int x = 12 + y % 3; x < c.width() - 12; x += 6) {
            const bool is_bank = !is_wet(x, y) && (is_wet(x, y + 6) || is_wet(x + 7, y) || is_wet(x - 7, y) || is_wet(x, y - 4));
            if (!is_bank || hills(x, y, 14, seed + 4) < 0.46)
                continue;
            grass_between(c, x, y, 2 + int(3 * speck(x, y, seed + 5)));
            if (speck(y, x, seed + 6) < 0.6) {
                c.box(x - 1, y - 6, 3, 2, mix(brass[4], birch[4], 0.2));
                c.box(x - 1, y - 4, 3, 1, mix(brass[3], rust[3], 0.2));
            }
        }
}

// Where slabs have broken. The whole ones around it lie in steps of 32 px, as the game places the picture on their joints.
struct breakage {
    std::array<clump, 3> blows;
    spot birch, water;
};
constexpr breakage breakages[] = {
    {{{{96, 44, 40, 34}, {84, 84, 58, 30}, {40, 92, 24, 16}}}, {112, 46}, {72, 88}},
    {{{{60, 76, 46, 34}, {116, 50, 48, 34}, {158, 36, 22, 18}}}, {146, 48}, {64, 80}},
    {{{{100, 64, 66, 30}, {60, 40, 30, 24}, {146, 84, 30, 22}}}, {70, 48}, {118, 70}},
};

// Its twigs hang a little, and one sees through them.
void young_birch(canvas& c, int x, int foot)
{
    constexpr int tall = 26, tiers = 6;
    for (int up = 0; up < tall; ++up)
        c.box(x, foot - up, up < 9 ? 2 : 1, 1, up % 5 == 3 ? bark[1] : mix(linen[4], stone[4], 0.4));
    for (int tier = 0; tier < tiers; ++tier)
        for (int leaf = 0; leaf < 7; ++leaf) {
            const int reach = 2 + std::min(tier, tiers - tier) * 2, aside = c.random_whole(-reach, reach),
                      at = foot - tall + 3 * tier + std::abs(aside) / 3 + c.random_whole(-1, 1);
            c.box(x + aside, at + 1, 3, 2, mix(birch[1], moss[2], 0.4));
            c.box(x + aside, at, 2, 2, aside + tier > 3 ? birch[2] : mix(birch[3], moss[4], 0.3));
            if (aside < 0 && leaf % 2)
                c.box(x + aside, at, 2, 1, mix(birch[4], moss[4], 0.4));
        }
}

void smashed_slabs(canvas& c, int frame)
{
    constexpr rgba bed = mix(earth[2], moss[2], 0.5), damp = mix(earth[2], stone[1], 0.5);
    const breakage& broken = breakages[frame];
    const std::uint32_t seed = c.seed();
    const auto force = [&](int x, int y) {
        double most = -1;
        for (const clump& blow : broken.blows)
            most = std::max(most, 1 - std::hypot((x - blow.x) / blow.rx, (y - blow.y) / blow.ry));
        return most + 0.16 * (hills(x, y, 15, seed) - 0.5);
    };
    const auto shard_at = [&](int x, int y) { return facet_at(x + 5 * hills(x, y, 11, seed + 7), y, 40, 29, seed + 1); };
    // Cracks gape most where the blow fell, and some shards are gone.
    const auto is_open = [&](int x, int y) {
        const double here = force(x, y);
        if (here < -0.06)
            return false;
        const facet shard = shard_at(x, y);
        return shard.edge < 0.03 + 0.16 * here || (here > 0.2 && shard.tone < 0.4 * here);
    };
    const auto is_wet = [&](int x, int y) {
        return std::hypot((x - broken.water.x) / 30, (y - broken.water.y) / 14) + 0.5 * (hills(x, y, 9, seed + 3) - 0.5) < 0.85;
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (is_open(x, y)) {
            if (!is_open(x, y - 1))
                return mix(stone[2], earth[1], 0.4);  // the face of a slab, in the shade
            if (is_wet(x, y))
                return mirrored_sky(x, y, seed + 4, [&](int i, int j) { return is_wet(i, j) && is_open(i, j); });
            const double green = hills(x, y * 1.4, 9, seed + 5);
            return green > 0.4 ? (speck(x / 2, y, seed + 6) < 0.25 ? moss[4] : mix(moss[3], earth[2], 0.16))
                : green < 0.2  ? damp
                               : bed;
        }
        if (is_open(x - 1, y) || is_open(x, y - 1))
            return with_alpha(linen[4], 90);
        if (is_open(x + 1, y) || is_open(x, y + 1))
            return with_alpha(stone[1], 110);
        return clear;
    });
    for (int y = 8; y < c.height() - 2; y += 5)
        for (int x = 6; x < c.width() - 6; x += 7)
            if (is_open(x, y) && !is_wet(x, y) && speck(x, y, seed + 8) < 0.25)
                grass_between(c, x, y, 2 + int(3 * speck(y, x, seed + 8)));
    young_birch(c, int(broken.birch.x), int(broken.birch.y));
}

}

void draw(album& art)
{
    art.draw("s_floor_yard_heap", [](canvas& c, int) { spill(c, around_a_heap); });
    art.draw("s_floor_smashed_slabs", smashed_slabs);
    art.draw("s_floor_crawler_tracks", crawler_tracks);
}

}
