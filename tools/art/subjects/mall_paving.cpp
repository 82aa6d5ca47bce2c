// The forecourt of the mall: fans of small stones in two tones, a ribbon of waves through them, and two large mosaics, a sun and
// a poppy, that feet, moss and leaves have half taken back.

#include "paving_wear.h"
#include "tiles.h"

#include <numbers>

namespace mall_paving {

namespace {

constexpr double turn = 2 * std::numbers::pi;
constexpr rgba clay = mix(mix(mix(khaki[3], brick[4], 0.4), stone[4], 0.28), earth[3], 0.14),
               dark_clay = mix(mix(brick[3], clay, 0.6), stone[2], 0.06),
               cream = mix(mix(khaki[4], linen[4], 0.3), stone[3], 0.35), sea = mix(mix(blue[2], paint[3], 0.45), stone[3], 0.25),
               gold = mix(mix(brass[3], brass[4], 0.35), stone[3], 0.2), red = mix(mix(rust[3], crimson[3], 0.4), stone[3], 0.14),
               orange = mix(mix(rust[4], rust[3], 0.35), stone[3], 0.14), leaf = mix(mix(birch[3], moss[3], 0.5), stone[3], 0.2),
               soil = mix(earth[2], earth[3], 0.5);

// A stone of a ring around some middle. `own` belongs to the stone alone.
struct ring_stone {
    bool is_joint;
    double own;
};
ring_stone stone_in_ring(double out, double angle, std::uint32_t seed)
{
    constexpr double ring = 5, length = 7;
    const int row = int(out / ring);
    const double stones = std::max(6.0, std::floor(row * ring * turn / length)),
                 along = (angle / turn + 1) * stones + row % 2 * 0.5;
    return {out - row * ring < 1 || (along - std::floor(along)) * length < 1, speck(int(along), row, seed)};
}

// Moss comes up between the stones where nobody walks. It is thickest along the rims of fans, and closes over single stones.
rgba grown_over(int x, int y, rgba tone, const ring_stone& one, bool is_rim)
{
    constexpr rgba shade = mix(moss[2], soil, 0.35), green = mix(moss[3], olive[3], 0.45), pale = mix(olive[4], moss[4], 0.35);
    const double damp = pattern_clouds(x, y, 128, 364) + 0.3 * (pattern_clouds(x, y, 16, 365) - 0.5) - 0.66;
    if (damp < 0)
        return tone;
    if (one.is_joint)
        return mix(tone, damp > 0.06 ? green : shade, std::min(0.85, 0.4 + 4 * damp));
    if (one.own > (is_rim ? 9 : 2.4) * damp)
        return tone;
    const double cushion = hills(x, y, 4, 367);
    return cushion > 0.66 ? pale : cushion < 0.36 ? mix(tone, shade, 0.75) : mix(tone, green, 0.8);
}

// What feet and winters leave of a colour. Some stones are gone.
rgba worn(int x, int y, rgba laid, const ring_stone& one, bool is_rim = false)
{
    const double trodden = pattern_clouds(x, y, 64, 361);
    if (one.own < 0.015 + 0.5 * std::max(0.0, trodden - 0.62))
        return mix(soil, moss[3], one.own * 20 > 0.3 ? 0.6 : 0.2);
    const rgba tone = mix(mix(laid, clay,
                              trodden > 0.56       ? 0.45
                                  : trodden > 0.48 ? 0.28
                                                   : 0.14),
        stone[2], one.own < 0.25 ? 0.14 : 0);
    return grown_over(x, y, one.is_joint ? mix(tone, stone[1], 0.22) : tone, one, is_rim);
}

// Each fan lies over the two above it. Its rim is dark.
rgba fans(int x, int y)
{
    constexpr int radius = 32, step = 16;
    for (int row = y / step + 2; row >= y / step - 2; --row) {
        const int shift = row % 2 ? radius : 0;
        const double column = std::floor((x - shift) / double(2 * radius) + 0.5), aside = x + 0.5 - shift - column * 2 * radius,
                     below = y + 0.5 - row * step, out = std::hypot(aside, below);
        if (below > 0 || out >= radius)
            continue;
        const ring_stone one = stone_in_ring(out, std::atan2(below, aside), std::uint32_t(362 + (row + 32) % 32));
        // Fans that were laid in the same summer have one tone.
        const int fan_x = int(x - aside + pattern_size) % pattern_size, fan_y = (row * step + pattern_size) % pattern_size;
        const rgba own = mix(clay, cream, pattern_clouds(fan_x, fan_y, 128, 372) > 0.52 ? 0.3 : 0);
        return worn(x, y, out > radius - 5 ? dark_clay : out > radius - 10 ? mix(own, cream, 0.4) : own, one, out > radius - 5);
    }
    return clay;
}

// Light and dark waves between two rows of dark stones, as on a promenade.
constexpr double ribbon_at = 276, half_a_ribbon = 25;
double across_ribbon(int x, int y) { return y - ribbon_at - 13 * std::sin(x * turn / pattern_size); }

rgba ribbon(int x, int y, double across)
{
    constexpr int small = 4;
    const double wave = 11 * std::sin(x * 8 * turn / pattern_size);
    const bool is_edge = std::abs(across) > half_a_ribbon - 4, is_crest = std::abs(across - wave) < 7.5;
    const int row = y / small, column = (x + row % 2 * 2) / small;
    const ring_stone one{y % small == 0 || (x + row % 2 * 2) % small == 0, speck(column, row, 363)};
    return worn(x, y, is_edge ? dark_clay : is_crest ? cream : sea, one);
}

// Colours by the distance from the middle, as a share of the radius, and by the angle in turns.
rgba sun(double out, double angle)
{
    constexpr int rays = 16;
    const double bent = angle * rays + 1.6 * std::sin(out * 9) * 0.35, ray = bent - std::floor(bent),
                 half = 2 * std::abs(ray - 0.5);
    if (out > 0.95)
        return dark_clay;
    if (out > 0.87)
        return int(angle * 48) % 2 ? cream : red;
    if (out < 0.13)
        return red;
    if (out < 0.32)
        return out < 0.18 ? cream : gold;
    if (out < 0.37)
        return red;
    const double reach = int(std::floor(bent)) % 2 ? 0.84 : 0.68;
    return half < 1.15 * (reach - out) / (reach - 0.37) ? int(std::floor(bent)) % 2 ? gold : orange : sea;
}

rgba poppy(double out, double angle)
{
    constexpr int petals = 6;
    const double at = angle * petals, petal = 2 * std::abs(at - std::floor(at) - 0.5);
    if (out > 0.94)
        return dark_clay;
    if (out > 0.86)
        return cream;
    if (out < 0.12)
        return leaf;
    if (out < 0.24)
        return int(angle * 24) % 2 ? sea : gold;
    const double edge = 0.74 - 0.2 * petal * petal * petal;
    if (out < edge)
        return petal > 0.9 ? dark_clay : out > edge - 0.1 ? orange : out < 0.36 ? mix(red, crimson[1], 0.5) : red;
    return petal > 0.7 && out < 0.82 ? leaf : sea;
}

void mosaic(canvas& pattern, spot middle, int radius, rgba (*colour)(double out, double angle))
{
    constexpr double squashed = 0.9;
    const int size = 2 * radius, left = int(middle.x) - radius, top = int(middle.y) - radius;
    paint_part(pattern, left, top, size, size, [&](canvas& part) {
        part.each(0, 0, size, size, [&](int i, int j) {
            const double aside = i + 0.5 - radius, below = (j + 0.5 - radius) / squashed, out = std::hypot(aside, below),
                         angle = std::atan2(below, aside);
            if (out >= radius)
                return clear;
            const int x = (left + i + pattern_size) % pattern_size, y = (top + j + pattern_size) % pattern_size;
            return worn(x, y, colour(out / radius, angle / turn + 1), stone_in_ring(out, angle, part.seed()));
        });
    });
}

canvas forecourt()
{
    canvas pattern = ground_pattern([](int x, int y) {
        const double across = across_ribbon(x, y);
        return std::abs(across) < half_a_ribbon ? ribbon(x, y, across) : fans(x, y);
    });
    mosaic(pattern, {136, 136}, 104, sun);
    mosaic(pattern, {392, 410}, 84, poppy);
    oil(pattern, 430, 130, 34);
    skid(pattern, 30, 420, 120, -0.25);
    fissures(pattern, 8, 368, stone[1], stone[1]);
    const canvas clean = pattern;
    return ground_pattern([&](int x, int y) {
        const rgba tone = clean.get(x, y);
        // The wind heaps leaves where it turns.
        return pattern_clouds(x, y, 64, 369) + 0.2 * (pattern_clouds(x, y, 16, 370) - 0.5) > 0.76
            ? rotten_leaves(x, y, mix(tone, rust[3], 0.2), 371)
            : tone;
    });
}

}

void draw(album& art) { lay(art, "s_floor_pavers", forecourt(), brink::kerb); }

}
