// What one finds on the city's squares, one at a time: a chess board of stones, a mosaic, a bed of flowers where slabs are gone;
// and what the wind has swept along walls.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>

namespace {

constexpr rgba pale_stone = mix(mix(linen[4], khaki[4], 0.5), stone[4], 0.62),
               dark_stone = mix(mix(brick[2], stone[2], 0.5), stone[3], 0.3);
constexpr ramp fresh = faded(moss, birch, 0.3);

// Stones that feet have worn; some are gone, and moss has their places.
void worn_stone(canvas& c, int x, int y, int wide, int high, rgba tone)
{
    const double own = hills(x, y, 8, c.seed());
    if (own > 0.82)
        tone = mix(earth[2], moss[3], 0.6);
    c.box(x, y, wide, high, mix(tone, stone[1], 0.4));
    c.box(x, y, wide - 1, high - 1, mix(tone, stone[3], own < 0.3 ? 0.35 : 0.12));
    c.box(x, y, wide - 1, 1, mix(tone, linen[4], 0.12));
}

void chess_board(canvas& c, int)
{
    constexpr int field = 6, left = 24, top = 8;
    c.box(left - 3, top - 3, 8 * field + 6, 8 * field + 6, mix(dark_stone, stone[1], 0.3));
    c.box(left - 2, top - 2, 8 * field + 4, 8 * field + 4, mix(pale_stone, stone[3], 0.5));
    for (int row = 0; row < 8; ++row)
        for (int column = 0; column < 8; ++column)
            worn_stone(c, left + column * field, top + row * field, field, field, (row + column) % 2 ? dark_stone : pale_stone);
}

// A fish between waves, of small stones. The children of a school have laid it.
void mosaic(canvas& c, int frame)
{
    constexpr int wide = 4, high = 3;
    const legend stones{{"r", mix(brick[3], stone[3], 0.35)}, {"s", mix(mix(blue[3], stone[3], 0.55), khaki[4], 0.1)},
        {"w", mix(paint[4], stone[3], 0.35)}, {"f", mix(mix(rust[4], brick[4], 0.4), stone[3], 0.2)},
        {"y", mix(brass[4], stone[4], 0.4)}, {"l", pale_stone}, {"e", stone[1]}};
    const canvas plan = picture(stones, R"(
rrrrrrrrrrrrrrrrrrrr
rssssssssssssssssssr
rsswwssssssswwsssssr
rswsswsssfffsswssssr
rsssssssfyyyfssssssr
rsssssffffffffssssfr
rssssflfyfyfyfysffyr
rsssflelfyfyfyfffyyr
rsssfllfyfyfyfyffyyr
rsssssffyfyfyfysffyr
rsswssssffffffssssfr
rwwswwssssfyfsswsssr
rsssssswwsssssswwssr
rssssswsswsssssssssr
rrrrrrrrrrrrrrrrrrrr
)");
    const canvas shown = frame % 2 ? plan.mirrored() : plan;
    for (int row = 0; row < shown.height(); ++row)
        for (int column = 0; column < shown.width(); ++column)
            if (const rgba tone = shown.get(column, row); tone.a && hills(column, row, 3.5, c.seed() + 3) < 0.85)
                worn_stone(c, 8 + column * wide, 9 + row * high, wide, high, tone);
}

// Slabs are gone here, and a meadow has come up between those that are left.
void meadow_in_a_gap(canvas& c, int frame)
{
    constexpr std::array<std::array<rgba, 2>, 3> petals{
        {{brass[4], brass[5]}, {mix(linen[4], moss[4], 0.15), linen[5]}, {mix(violet[4], blue[4], 0.5), blue[5]}}};
    constexpr rgba soil = mix(mix(earth[2], earth[3], 0.6), moss[2], 0.2);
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
        return !is_gone(x, y - 2) || !is_gone(x - 2, y) ? mix(earth[1], stone[1], 0.5)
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

void leaf(canvas& c, double x, double y, int kind)
{
    constexpr std::array<rgba, 4> tones{
        mix(rust[3], earth[3], 0.3), mix(brass[3], earth[3], 0.2), mix(rust[4], earth[3], 0.35), mix(brass[4], earth[4], 0.4)};
    const rgba tone = tones[std::size_t(kind % 4)];
    c.box(int(x), int(y) + 1, 2, 1, with_alpha(stone[0], 120));
    c.box(int(x), int(y), 2, 1, tone);
    c.set(int(x) + kind % 2, int(y) - 1, mix(tone, khaki[5], 0.2));
}

// The wind turns here, and what it carries stays.
void whirl_of_leaves(canvas& c, int frame)
{
    for (int i = 0; i < 120; ++i) {
        const double along = c.random(), angle = 4.6 * along + frame, out = 1 - 0.62 * along;
        const double wide = 5 * std::sin(3.1 * along) + 1;
        leaf(c, 48 + 38 * out * std::cos(angle) + c.random(-wide, wide),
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
        leaf(c, middle + aside * half, 1 + c.random(0, 9) * (1 - std::abs(aside)), i);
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
        constexpr void (*marks[])(canvas&, int) = {meadow_in_a_gap, meadow_in_a_gap, chess_board, whirl_of_leaves, mosaic,
            meadow_in_a_gap, meadow_in_a_gap, meadow_in_a_gap, whirl_of_leaves, mosaic};
        marks[frame](c, frame);
    });
    art.draw("s_floor_sweepings", sweepings);
}
