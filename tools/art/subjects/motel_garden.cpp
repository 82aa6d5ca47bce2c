// The garden behind a motel: a pool without water, whose tiles still shine between leaves and asters, and slabs that lead to it.

#include "album.h"
#include "weathering.h"

namespace motel_garden {

namespace {

constexpr rgba pale = mix(mix(khaki[4], linen[4], 0.25), stone[3], 0.5), soil = mix(earth[2], earth[3], 0.5),
               grass = mix(mix(moss[3], birch[3], 0.3), soil, 0.15), turquoise = mix(mix(paint[4], lamp[3], 0.4), stone[3], 0.32),
               deep_blue = mix(mix(blue[3], lamp[2], 0.3), stone[3], 0.15),
               chalky = mix(mix(paint[5], linen[4], 0.3), stone[3], 0.6);

// 0 at the rim of the pool, which is shaped like a kidney, and up to 1 inside.
double inside_pool(double x, double y)
{
    const double left = std::hypot((x - 68) / 50, (y - 58) / 38), right = std::hypot((x - 138) / 46, (y - 51) / 31);
    return 1 - std::pow(std::pow(left, -4) + std::pow(right, -4), -0.25);
}

// Tiles of 5 px in a pattern of waves.
rgba tile_at(int x, int y, double depth, std::uint32_t seed)
{
    constexpr int tile = 5;
    const int column = x / tile, row = y / tile;
    const double own = speck(column, row, seed), wave = std::remainder(row * tile - 4 * std::sin(column * tile / 9.0), 25);
    const rgba laid = depth < 0.24 ? deep_blue : std::abs(wave) < 3 ? chalky : turquoise;
    if (own < 0.09)
        return mix(soil, stone[3], 0.4);
    const rgba tone = mix(laid, own < 0.5 ? stone[2] : paint[5], 0.22 * std::abs(own - 0.5));
    return x % tile == 0 || y % tile == 0 ? mix(tone, stone[1], 0.24) : tone;
}

void pool(canvas& c, int)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double depth = inside_pool(x + 0.5, y + 0.5);
        if (depth < 0) {
            // The terrace of broken slabs. Grass has its outer half again.
            const facet slab = facet_at(x, y, 17, 12, c.seed());
            const double left = 0.34 + depth - 0.3 * slab.tone;
            if (left < 0)
                return clear;
            const rgba tone = mix(pale, slab.tone < 0.5 ? stone[2] : brick[4], 0.3 * std::abs(slab.tone - 0.5));
            return slab.edge < 0.1                          ? mix(grass, soil, 0.3)
                : slab.edge < 0.17 && slab.dx + slab.dy < 0 ? mix(tone, linen[4], 0.2)
                                                            : tone;
        }
        if (depth < 0.1) {
            const double along = std::atan2(y - 55.0, x - 103.0) * 20;
            const bool joint = along - std::floor(along) < 0.16;
            return depth < 0.022 || depth > 0.082 ? mix(pale, stone[1], 0.4)
                                                  : mix(pale, joint ? stone[1] : linen[5], joint ? 0.3 : 0.16);
        }
        // The wind has swept earth and leaves to the right, and asters have followed.
        const double swept = clouds(x, y, 24, c.seed() + 1) + 0.0045 * (x - 104) + 0.002 * (y - 55);
        if (swept > 0.72) {
            if (speck(x / 2, y / 2, c.seed() + 2) < 0.13)
                return speck(x / 2, y / 2, c.seed() + 3) < 0.75 ? mix(violet[4], blue[4], 0.4) : brass[4];
            return speck(x, y / 4, c.seed() + 4) > 0.86 ? mix(moss[4], birch[4], 0.3) : grass;
        }
        const rgba tile = tile_at(x, y, depth, c.seed() + 5);
        return swept > 0.54 ? rotten_leaves(x, y, mix(tile, rust[3], 0.2), c.seed() + 6) : tile;
    });
    for (int i = 0; i < 3; ++i)
        crack(c, 40 + i * 34, 50 + i % 2 * 14, 0.4 + 2 * i, 26, mix(stone[1], soil, 0.4), c.seed() + std::uint32_t(10 + i));
}

void stepping_slab(canvas& c, int)
{
    const double x = c.width() / 2.0, y = c.height() / 2.0;
    c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
        const double out =
            std::pow(std::pow(std::abs(i + 0.5 - x) / (x - 2), 3) + std::pow(std::abs(j + 0.5 - y) / (y - 2), 3), 1 / 3.0)
            + 0.24 * (hills(i, j, 5, c.seed()) - 0.5);
        if (out > 1)
            return out < 1.2 && speck(i, j / 2, c.seed()) < 0.5 ? grass : clear;
        return out > 0.84                          ? mix(pale, i + j < x + y ? linen[4] : stone[1], 0.25)
            : speck(i / 2, j, c.seed() + 1) < 0.08 ? mix(pale, moss[3], 0.5)
                                                   : pale;
    });
}

// Leaves of the wild vine, in a thick drift along the wall that thins out over the forecourt. The first frame is the fuller one.
void vine_leaves(canvas& c, int frame)
{
    const double x = c.width() / 2.0, share = frame ? 0.42 : 0.75;
    for (int j = 0; j < c.height() - 2; j += 2)
        for (int i = 0; i < c.width() - 3; i += 3) {
            const double out = std::hypot((i - x) / x, double(j) / c.height()), swept = clouds(i, j * 2, 16, c.seed());
            if (speck(i, j, c.seed() + 1) > share * (1.15 - out) * (swept > 0.5 ? 1.9 : 0.5) || out > 1)
                continue;
            const double own = speck(i, j, c.seed() + 2);
            const rgba leaf = mix(mix(rust[own < 0.4 ? 2 : 3], blood[3], 0.45), bark[2], own > 0.85 ? 0.6 : 0.15);
            const int aside = int(3 * speck(j, i, c.seed() + 3));
            c.box(i + aside, j, 2, 1, mix(leaf, rust[4], 0.25));
            c.box(i + aside + (own < 0.5 ? 1 : -1), j + 1, 2, 1, leaf);
        }
}

}

void draw(album& art)
{
    art.draw("s_floor_vine_leaves", vine_leaves);
    art.draw("s_floor_dry_pool", pool);
    art.draw("s_floor_stepping_slab", stepping_slab);
}

}
