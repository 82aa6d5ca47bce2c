// The middle of the city's squares, in quarters that the game mirrors: stones laid as a star, as a sun and as a
// sunflower, a dry fountain, beds of roses, cornflowers and marigolds, a labyrinth; and poppies for a whole field.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>
#include <numbers>

namespace centrepieces {

namespace {

constexpr rgba sandstone = mix(mix(khaki[4], brick[4], 0.4), khaki[5], 0.2),
               terracotta = mix(mix(brick[3], rust[3], 0.4), brick[4], 0.35),
               teal = mix(mix(paint[3], blue[3], 0.4), stone[3], 0.15), deep_teal = mix(paint[2], blue[2], 0.4),
               gold = mix(brass[4], khaki[4], 0.35), joint = stone[1], bed = mix(earth[2], moss[2], 0.5);
constexpr ramp fresh = faded(moss, birch, 0.3);
constexpr double radius = 95, squashed = 80.0 / 96, turn = 2 * std::numbers::pi;

// A place in a round figure: how far out it lies, and the angle from the far middle, from 0 to 0.5 at the near one.
struct round_place {
    int x, y;
    double out, angle;
};

// Rings of small stones. Their joints are only a little darker, and moss has some of them.
rgba small_stone(const round_place& at, rgba tone)
{
    constexpr double ring = 6, length = 9;
    const int row = int(at.out / ring);
    const double stones = std::max(4.0, std::floor(row * ring * turn / length)), along = at.angle * stones + row % 2 * 0.5;
    const double own = speck(int(along), row, 811), worn = hills(at.x, at.y, 15, 812);
    if (worn > 0.8 && own < 0.5)
        return mix(moss[3], tone, 0.25);
    const rgba laid = mix(tone, own < 0.5 ? stone[2] : khaki[5], 0.22 * std::abs(own - 0.5));
    return at.out - row * ring < 1 || (along - std::floor(along)) * length < 1 ? mix(laid, joint, 0.2) : laid;
}

// Two rows of stones close every figure off.
rgba border(const round_place& at)
{
    return at.out > radius - 2 ? mix(joint, terracotta, 0.3) : at.out > radius - 8 ? terracotta : sandstone;
}
constexpr double border_width = 14;

// A compass rose: four long rays before four short ones, each with a light and a dark half.
rgba star(const round_place& at)
{
    const auto ray = [&](double shift, double length, double width) {
        const double part = at.angle * 4 + shift, aside = part - std::round(part), far = at.out / length;
        return far < 1 && std::abs(aside) < width * (1 - far) / std::max(0.12, far) ? (aside < 0 ? -1 : 1) : 0;
    };
    if (at.out > radius - border_width)
        return small_stone(at, border(at));
    if (at.out < 11)
        return small_stone(at, at.out < 7 ? gold : deep_teal);
    if (const int side = ray(0, 80, 0.11))
        return small_stone(at, side < 0 ? sandstone : mix(sandstone, terracotta, 0.7));
    if (const int side = ray(0.5, 60, 0.1))
        return small_stone(at, side < 0 ? gold : mix(gold, brick[2], 0.55));
    return small_stone(at, at.out > 44 && at.out < 50 ? sandstone : at.out < 47 ? deep_teal : teal);
}

// Its rays wave like flames, in an evening sky.
rgba sun(const round_place& at)
{
    constexpr double disk = 34, longest = 74;
    if (at.out > radius - border_width)
        return small_stone(at, border(at));
    if (at.out < disk)
        return small_stone(at, at.out > disk - 5 ? terracotta : at.out < 14 ? mix(gold, khaki[5], 0.3) : gold);
    const double far = (at.out - disk) / (longest - disk), part = at.angle * 12 + 0.16 * std::sin(at.out / 6),
                 aside = std::abs(part - std::round(part));
    if (far < 1 && aside < 0.4 * (1 - far))
        return small_stone(at, aside < 0.17 * (1 - far) ? gold : terracotta);
    return small_stone(at, at.out > 70 ? deep_teal : teal);
}

// Rain stands in the lower half of the basin, and leaves have gathered at its near wall.
rgba fountain(const round_place& at)
{
    constexpr rgba water_there = mix(paint[3], lamp[3], 0.35), sky = mix(paint[4], blue[4], 0.4),
                   rim = mix(sandstone, linen[4], 0.12);
    const bool is_far = at.y < 0;
    if (at.out > radius - border_width)
        return small_stone(at, border(at));
    if (at.out > 70)
        return small_stone(at, mix(sandstone, stone[3], 0.45));
    const auto wall = [&](double from, double to) { return at.out > from && at.out <= to; };
    if (wall(62, 70) || wall(18, 23)) {
        const double part = at.angle * (at.out > 40 ? 28 : 10);
        return part - std::floor(part) < 0.05 || wall(69, 70) || wall(18, 19) ? mix(rim, joint, 0.5) : rim;
    }
    if (wall(is_far ? 55 : 60, 62) || (!is_far && wall(23, 28)))
        return mix(deep_teal, joint, 0.25);
    if (at.out < 18)
        return at.out < 5 ? mix(rust[2], stone[1], 0.3) : small_stone(at, mix(moss[3], deep_teal, 0.3));
    const double depth = hills(at.x, at.y * 1.5, 22, 815) + at.y / 90.0;
    if (!is_far && at.out > 46 + 12 * hills(at.x, at.y, 9, 816))
        return rotten_leaves(at.x, at.y, mix(rust[3], brass[3], 0.4), 817);
    if (depth > 0.74)
        return hills(at.x, at.y * 3.4, 20, 818) > 0.6 ? sky : water_there;
    return small_stone(at, int(at.out / 12) % 2 ? mix(teal, paint[4], 0.45) : mix(teal, sandstone, 0.6));
}

// A path around them, a low hedge, and roses in one colour for each ring.
rgba rose_bed(const round_place& at)
{
    constexpr double hedge = 76, inner_hedge = 36;
    if (at.out > radius - border_width)
        return small_stone(at, border(at));
    const auto is_hedge = [&](double out) { return at.out > out - 6 && at.out <= out; };
    if (is_hedge(hedge) || is_hedge(inner_hedge)) {
        const double leaf = speck(at.x / 2, at.y / 2, 821);
        return at.out > (at.out > 50 ? hedge : inner_hedge) - 1.5 ? pine[1]
            : leaf < 0.3                                          ? fresh[4]
            : leaf < 0.75                                         ? fresh[3]
                                                                  : pine[3];
    }
    if (at.out > hedge)
        return small_stone(at, sandstone);
    const double leaf = speck(at.x / 2, at.y / 2, 822);
    return leaf < 0.2 ? fresh[3] : leaf < 0.6 ? pine[2] : mix(pine[2], bed, 0.6);
}

// Paths lead to a sundial, between four beds with hedges of their own.
rgba cornflower_garden(const round_place& at)
{
    constexpr double half_a_path = 8, hedge = 6;
    const double from_path = std::min(std::abs(at.x + 0.5), std::abs(at.y + 0.5) / squashed);
    const double in = std::min({from_path - half_a_path, at.out - 30, radius - border_width - 8 - at.out});
    if (at.out > radius - border_width)
        return small_stone(at, border(at));
    if (at.out < 16)
        return small_stone(at, at.out < 4 ? brass[4] : at.out < 12 ? teal : terracotta);
    if (in < 0)
        return small_stone(at, sandstone);
    const double leaf = speck(at.x / 2, at.y / 2, 831);
    if (in < hedge)
        return in < 1.5 ? pine[1] : leaf < 0.3 ? fresh[4] : leaf < 0.75 ? fresh[3] : pine[3];
    return leaf < 0.25 ? fresh[3] : leaf < 0.6 ? pine[3] : pine[2];
}

// Lozenges that grow from its heart to its petals, in the colours of a late summer.
rgba sunflower(const round_place& at)
{
    constexpr double heart = 13, seeds = 60, lozenges = 20, growth = 6.4;
    constexpr std::array<rgba, 4> tones{
        mix(rust[2], brick[2], 0.4), mix(rust[3], brass[3], 0.4), gold, mix(gold, khaki[5], 0.35)};
    if (at.out > radius - border_width)
        return small_stone(at, border(at));
    if (at.out < heart)
        return small_stone(at, at.out < 6 ? gold : deep_teal);
    if (at.out < seeds) {
        const double out = std::log(at.out / heart) * growth, one = at.angle * lozenges + out, other = at.angle * lozenges - out;
        const int ring = int(std::floor(one) - std::floor(other));
        const double aside = one - std::floor(one), across = other - std::floor(other);
        const bool is_edge = std::min(aside, 1 - across) < 0.14;
        return mix(tones[std::size_t(std::abs(ring) % 4)], joint, is_edge ? 0.45 : 0);
    }
    const double part = at.angle * 14, aside = std::abs(part - std::round(part)), far = (at.out - seeds) / (80 - seeds);
    if (aside < 0.48 * std::sqrt(std::max(0.0, 1 - far * far)))
        return small_stone(at, aside < 0.06 ? tones[1] : part < std::round(part) ? tones[3] : tones[2]);
    return small_stone(at, deep_teal);
}

rgba hedge_leaf(const round_place& at, double from_edge)
{
    const double leaf = speck(at.x / 2, at.y / 2, 841);
    return from_edge < 1.5 ? pine[1] : leaf < 0.3 ? fresh[4] : leaf < 0.75 ? fresh[3] : pine[3];
}

// Rings of boxwood on pale gravel. A gap never faces that of the next ring.
double within_a_ring(double u, double v)
{
    constexpr double first = 16, apart = 16.5, width = 10.5, half_a_gap = 6.5;
    constexpr std::array gaps{0.5, 0.14, 0.36, 0.5};
    const double out = std::hypot(u, v / squashed), angle = std::atan2(std::abs(u), -v / squashed) / turn;
    const int row = int(std::floor((out - first) / apart));
    if (row < 0 || row >= int(gaps.size()))
        return -1;
    const double in = out - first - row * apart, from_gap = std::abs(angle - gaps[std::size_t(row)]) * turn * out;
    return std::min({in, width - in, from_gap - half_a_gap});
}

// The boxwood is lower than a knee: its top is lit and it has hardly a side. High hedges would look like walls, and one walks
// over all of this.
rgba labyrinth(const round_place& at)
{
    constexpr rgba gravel = mix(sandstone, khaki[5], 0.45);
    if (at.out > radius - border_width)
        return small_stone(at, border(at));
    if (at.out < 12)
        return small_stone(at, at.out < 5 ? terracotta : at.out < 10 ? gold : deep_teal);
    const double u = at.x + 0.5, v = at.y + 0.5;
    if (within_a_ring(u, v) >= 0) {
        const double leaf = speck(at.x / 2, at.y / 2, 844);
        return within_a_ring(u, v - 1) < 0 ? fresh[5]
            : within_a_ring(u, v + 1) < 0  ? pine[2]
            : leaf < 0.3                   ? pine[3]
            : leaf > 0.86                  ? fresh[4]
                                           : mix(fresh[3], pine[3], 0.35);
    }
    if (within_a_ring(u, v - 1) >= 0)
        return mix(gravel, joint, 0.45);
    return speck(at.x / 2, at.y, 842) < 0.05 ? mix(gravel, joint, 0.2) : gravel;
}

// How far a place lies within the eight petals of the bed, from 0 at their edge.
double within_a_petal(double out, double angle)
{
    constexpr double from = 22, to = 78;
    const double part = angle * 8, aside = std::abs(part - std::round(part)) / 8 * turn * out, along = (out - from) / (to - from);
    return along <= 0 || along >= 1 ? -1 : 23 * std::sin(along * turn / 2) * (0.55 + 0.45 * along) - aside;
}

rgba marigold_bed(const round_place& at)
{
    if (at.out > radius - border_width)
        return small_stone(at, border(at));
    if (at.out < 18)
        return small_stone(at, at.out < 7 ? deep_teal : at.out < 12 ? gold : terracotta);
    const double in = within_a_petal(at.out, at.angle);
    if (in < 0)
        return small_stone(at, mix(sandstone, teal, 0.25));
    return in < 4 ? hedge_leaf(at, in) : speck(at.x / 2, at.y / 2, 843) < 0.3 ? fresh[3] : pine[2];
}

// A blossom from above: light falls on its upper left.
void blossom(canvas& c, int x, int y, rgba petal, rgba lit, rgba heart)
{
    c.box(x - 1, y - 1, 4, 4, with_alpha(pine[0], 150));
    c.box(x - 1, y - 2, 3, 4, petal);
    c.box(x - 2, y - 1, 5, 2, petal);
    c.box(x - 1, y - 2, 2, 1, lit);
    c.set(x - 2, y - 1, lit);
    c.set(x, y, heart);
}

// Flowers have seeded themselves for years: tall ones stand behind low ones, and none in a row. `grows(u, v)` takes a place as
// seen from the middle, and `draw(x, y, own)` a number that is the flower's own.
template <typename Grows, typename Draw> void let_run_wild(canvas& c, spot middle, Grows grows, Draw draw)
{
    constexpr int across = 5, down = 3;
    for (int row = 0; row < c.height() / down; ++row)
        for (int column = 0; column < c.width() / across; ++column) {
            const int x = across * column + row % 2 * 2 + int(4 * speck(column, row, 833)), y = down * row + 1;
            if (!grows(x - middle.x, (y - middle.y) / squashed) || hills(x, y, 11, 832) < 0.2)
                continue;
            const int tall = 1 + int(4 * hills(x, y, 8, 836));
            c.box(x, y - tall, 1, tall + 1, fresh[4]);
            c.box(x + 1, y - tall + 2, 2, tall, with_alpha(pine[0], 130));
            draw(x, y - tall, speck(column, row, 834));
        }
}

void plant_cornflowers(canvas& c, spot middle)
{
    constexpr ramp petals = faded(blue, violet, 0.3);
    constexpr double from_path = 15, innermost = 38, outermost = 67;
    const auto grows = [](double u, double v) {
        const double out = std::hypot(u, v);
        return std::min(std::abs(u), std::abs(v)) > from_path && out > innermost && out < outermost;
    };
    let_run_wild(c, middle, grows, [&](int x, int y, double own) {
        if (own < 0.08)
            blossom(c, x, y, linen[5], linen[6], brass[4]);
        else if (own < 0.12)
            blossom(c, x, y, crimson[4], crimson[5], ink);
        else
            blossom(c, x, y, petals[own < 0.5 ? 3 : 4], petals[own < 0.5 ? 4 : 5], violet[2]);
    });
}

void plant_roses(canvas& c, spot middle)
{
    constexpr std::array<std::array<rgba, 3>, 2> colours{
        {{mix(flesh[4], crimson[5], 0.4), flesh[5], crimson[3]}, {crimson[4], crimson[5], crimson[2]}}};
    for (int row = -14; row <= 14; ++row)
        for (int column = -17; column <= 0; ++column) {
            const double u = column * 6 + row % 2 * 3 + 2 * (speck(column, row, 823) - 0.5),
                         v = row * 5 + 2 * (speck(column, row, 824) - 0.5);
            const double out = std::hypot(u, v / squashed);
            const bool is_inner = out < 27;
            const bool is_outer = out > 41 && out < 67;
            if ((!is_inner && !is_outer) || hills(u, v, 13, 825) < 0.3)
                continue;
            const auto& [petal, lit, heart] = colours[is_inner];
            blossom(c, int(middle.x + u), int(middle.y + v), petal, lit, heart);
        }
}

void plant_marigolds(canvas& c, spot middle)
{
    const auto grows = [](double u, double v) { return within_a_petal(std::hypot(u, v), std::atan2(-u, -v) / turn) > 4; };
    let_run_wild(c, middle, grows, [&](int x, int y, double own) {
        const bool is_outer = std::hypot(x - middle.x, (y - middle.y) / squashed) + 16 * own > 64;
        blossom(c, x, y, is_outer ? mix(fire[3], brass[4], 0.3) : brass[5], is_outer ? fire[4] : linen[5], rust[3]);
    });
}

constexpr rgba (*figures[])(const round_place&) = {
    star, sun, fountain, rose_bed, cornflower_garden, sunflower, labyrinth, marigold_bed};

void quarter(canvas& c, int frame)
{
    enum { roses = 3, cornflowers, marigolds = 7 };
    const int figure = frame / 2;
    const spot middle{double(c.width()), frame % 2 ? 0.0 : double(c.height())};
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double u = x + 0.5 - middle.x, v = (y + 0.5 - middle.y) / squashed, out = std::hypot(u, v);
        const round_place at{int(x - middle.x), int(y - middle.y), out, std::atan2(-u, -v) / turn};
        return out > radius ? clear : figures[figure](at);
    });
    if (figure == roses)
        plant_roses(c, middle);
    if (figure == cornflowers)
        plant_cornflowers(c, middle);
    if (figure == marigolds)
        plant_marigolds(c, middle);
}

// They have come up between the grass, and the slabs below have gone.
void poppies(canvas& c, int)
{
    constexpr rgba meadow = mix(mix(moss[3], birch[3], 0.42), moss[4], 0.12);
    const double across = c.width() / 2.0, down = c.height() / 2.0;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out =
            std::hypot((x + 0.5 - across) / across, (y + 0.5 - down) / down) + 0.7 * (hills(x, y, 5, c.seed()) - 0.5);
        const double blade = speck(x / 2, y / 2, c.seed() + 1);
        return out > 0.8 ? clear : blade < 0.14 ? fresh[4] : blade < 0.3 ? mix(meadow, pine[2], 0.4) : meadow;
    });
    for (int i = 0; i < 17; ++i) {
        const int x = int(across + c.random(-0.66, 0.66) * across), y = int(down + c.random(-0.5, 0.6) * down);
        c.box(x, y, 1, 4, fresh[2]);
        if (i < 15)
            blossom(c, x, y, i % 3 ? mix(crimson[4], fire[3], 0.3) : crimson[4], mix(crimson[5], fire[4], 0.35), ink);
        else
            c.box(x, y - 2, 1, 4, fresh[5]);
    }
}

}

void draw(album& art)
{
    art.draw("s_floor_centrepiece", quarter).count(2 * int(std::size(figures)));
    art.draw("s_floor_poppies", poppies);
}

}
