// The pavements of city, mall, works and plant, and what lies on them.

#include "ground_pattern.h"

namespace {

constexpr rgba tar = mix(stone[3], earth[3], 0.4), sand = khaki[5], gap = stone[1];

// Where nobody walks, plants come up between the stones.
double overgrown(int x, int y) { return pattern_clouds(x, y, 32, 301) + 0.16 * (speck(x / 3, y / 2, 302) - 0.5); }

// Sand lies where people walk, damp where nobody does. Both end in grains, since soft edges would look like clouds.
rgba weathered(int x, int y, rgba tone, rgba dust = sand)
{
    const double grain = 0.16 * (speck(x / 2, y, 303) - 0.5);
    const double walked = pattern_clouds(x, y, 128, 304) + grain, damp = pattern_clouds(x, y, 32, 305) + grain;
    if (walked > 0.56)
        tone = mix(tone, dust, walked > 0.66 ? 0.15 : 0.08);
    return damp > 0.66 ? mix(tone, stone[1], damp > 0.76 ? 0.16 : 0.08) : tone;
}

rgba joint(int x, int y, rgba tone, double depth)
{
    const double up = overgrown(x, y);
    return up > 0.68 ? mix(tone, moss[up > 0.76 ? 4 : 3], 0.6) : mix(tone, stone[1], depth);
}

// A crack wanders over several slabs and forks once or twice. Its lower lip catches the light, and grass stands in some.
void fissure(canvas& pattern, double x, double y, double angle, int length, rgba deep, int forks = 2)
{
    const std::uint32_t seed = scramble(std::uint32_t(int(x * 977 + y)));
    const auto tint = [&](int i, int j, rgba colour, double share) {
        paint_part(pattern, i, j, 1, 1, [&](canvas& part) { part.tint(0, 0, colour, share); });
    };
    double way = angle;
    for (int i = 0; i < length; ++i) {
        way += 0.8 * (speck(i / 4, 0, seed) - 0.5) - 0.25 * (way - angle);
        x += std::cos(way);
        y += std::sin(way);
        const bool grown = pattern_clouds(int(x), int(y), 32, 306) > 0.62;
        tint(int(x), int(y), grown ? moss[3] : deep, 0.6);
        tint(int(x), int(y) + 1, grown ? moss[4] : stone[5], grown ? 0.35 : 0.14);
        if (forks && i == length * (3 - forks) / 3)
            fissure(pattern, x, y, angle + (speck(i, 1, seed) < 0.5 ? 0.9 : -0.9), length / 2, deep, forks - 1);
    }
}

// A trench for pipes, filled up and tarred over; it has sunk since.
void trench(canvas& pattern, int x, int y, int width, int height)
{
    paint_part(pattern, x, y, width, height, [&](canvas& part) {
        part.each(0, 0, width, height, [&](int i, int j) {
            const int to_edge = std::min({i, j, width - 1 - i, height - 1 - j});
            const double in = to_edge - 2.5 * hills(i, j, 5, part.seed());
            if (in < 0)
                return clear;
            const rgba tone = mix(tar, mix(stone[4], khaki[4], 0.4), clouds(i, j, 16, part.seed() + 1) > 0.55 ? 0.48 : 0.36);
            return in < 1 ? mix(tone, stone[1], 0.2) : speck(i / 2, j, part.seed()) < 0.04 ? mix(tone, stone[4], 0.35) : tone;
        });
    });
}

// Two tyres have braked, and left rubber.
void skid(canvas& pattern, int x, int y, int length, double bend)
{
    constexpr int between_the_wheels = 15;
    const int room = 2 * length;
    paint_part(pattern, x, y - room / 2, room, room, [&](canvas& part) {
        for (int i = 0; i < length; ++i)
            for (const int wheel : {0, between_the_wheels})
                if (const double along = double(i) / length; speck(i / 3, wheel, part.seed()) > along * along)
                    for (const int tread : {0, 1})
                        part.tint(i, room / 2 + wheel + tread + int(bend * along * along * length), stone[1], 0.2);
    });
}

void oil(canvas& pattern, int x, int y, int width)
{
    const int height = width * 2 / 3;
    paint_part(pattern, x, y, width, height, [&](canvas& part) {
        part.each(0, 0, width, height, [&](int i, int j) {
            const double out = std::hypot((i + 0.5) * 2 / width - 1, (j + 0.5) * 2 / height - 1);
            const double in = 1 - out + 1.1 * (hills(i, j, 7, part.seed()) - 0.55);
            return in < 0.1 ? clear : with_alpha(stone[1], in < 0.35 ? 45 : 85);
        });
    });
}

// The rails of a tram that ran before the poison. Where a street was mended, tar hides them.
void tram_rails(canvas& pattern, int x, int y, int length)
{
    constexpr int gauge = 17;
    paint_part(pattern, x, y, length, gauge + 4, [&](canvas& part) {
        for (const int rail : {0, gauge})
            for (int i = 0; i < length; ++i) {
                const bool buried = clouds(i, rail, 24, 307) > 0.6;
                part.tint(i, rail, mix(steel[5], rust[4], 0.4), buried ? 0.1 : 0.5);
                part.tint(i, rail + 1, stone[0], buried ? 0.2 : 0.6);
            }
    });
    trench(pattern, x - 26, y - 6, 34, gauge + 16);
    trench(pattern, x + length - 8, y - 8, 40, gauge + 18);
}

// Cobbles of many sizes, as the old town has them. Rows would look like a wall.
canvas setts()
{
    canvas pattern = ground_pattern([](int x, int y) {
        const facet f = facet_at(x, y, 8, 6.4, 310, pattern_size);
        const rgba base = mix(mix(stone[4], khaki[4], 0.4), stone[3], f.tone < 0.25 ? 0.4 : f.tone < 0.8 ? 0.22 : 0.08);
        const rgba tone = weathered(x, y, base);
        if (f.edge < 0.13 || std::hypot(f.dx, f.dy) > 0.68)
            return joint(x, y, tone, 0.22);
        return f.dy < -0.15 && f.dx < 0.25 ? mix(tone, stone[5], 0.1) : tone;
    });
    tram_rails(pattern, 60, 130, 260);
    trench(pattern, 330, 300, 20, 150);
    trench(pattern, 120, 380, 90, 26);
    oil(pattern, 420, 60, 34);
    oil(pattern, 210, 250, 26);
    skid(pattern, 380, 190, 90, 0.3);
    return pattern;
}

// Bricks of 8 x 4 in herringbone.
canvas pavers()
{
    canvas pattern = ground_pattern([](int x, int y) {
        const int column = x / 4, row = y / 4, turn = ((column - row) % 4 + 4) % 4;
        const bool lies = turn < 2, second = turn == 1 || turn == 2;
        const bool edge = lies ? y % 4 == 3 || (second && x % 4 == 3) : x % 4 == 3 || (second && y % 4 == 3);
        const double own = speck(column - (lies && second), row - (!lies && second), 311);
        const rgba base = mix(mix(khaki[3], brick[4], 0.35), stone[4], 0.28);
        const rgba tone = weathered(x, y, own < 0.14 ? mix(base, brick[3], 0.2) : own > 0.8 ? mix(base, linen[3], 0.16) : base);
        return edge ? joint(x, y, tone, 0.26) : tone;
    });
    trench(pattern, 70, 90, 130, 22);
    trench(pattern, 388, 250, 24, 140);
    oil(pattern, 300, 180, 30);
    oil(pattern, 160, 420, 24);
    skid(pattern, 230, 330, 110, -0.25);
    return pattern;
}

// Divides a place into slabs of all sizes. Equal ones would look like graph paper, and rows of them like a wall.
void pour(canvas& pattern, int x, int y, int width, int height, int largest, rgba light, rgba dark)
{
    const double chance = speck(x, y, 313), where = 0.36 + 0.28 * speck(y, x, 313);
    if (std::max(width, height) > largest + 30 * chance) {
        const int left = width > height ? int(width * where) : width, top = width > height ? height : int(height * where);
        pour(pattern, x, y, left, top, largest, light, dark);
        if (width > height)
            pour(pattern, x + left, y, width - left, height, largest, light, dark);
        else
            pour(pattern, x, y + top, width, height - top, largest, light, dark);
        return;
    }
    pattern.box(x, y, width, height, mix(dark, light, std::floor(chance * 4) / 3));
    pattern.box(x, y, width, 1, gap);
    pattern.box(x, y, 1, height, gap);
}

canvas slabs(int largest, rgba light, rgba dark)
{
    canvas pattern(pattern_size, pattern_size);
    pour(pattern, 0, 0, pattern_size, pattern_size, largest, light, dark);
    return pattern;
}

// The joints of `clean` are drawn in `gap`. Dirt gathers along them, and the edge below one is worn round.
canvas weathered_slabs(const canvas& clean, rgba dust, rgba seam = stone[3])
{
    const auto is_joint = [&](int x, int y) { return clean.get(x % pattern_size, y % pattern_size) == gap; };
    return ground_pattern([&](int x, int y) {
        if (is_joint(x, y))
            return joint(x, y, weathered(x, y, seam, dust), 0.3);
        rgba tone = weathered(x, y, clean.get(x, y), dust);
        if (is_joint(x, y + pattern_size - 1) || is_joint(x + pattern_size - 1, y))
            return mix(tone, stone[5], 0.12);
        const int reach = int(9 * pattern_clouds(x, y, 16, 317)) - 2;
        for (int i = 1; i <= reach; ++i)
            if (is_joint(x, y + i) || is_joint(x + i, y) || is_joint(x, y + pattern_size - i)
                || is_joint(x + pattern_size - i, y))
                return mix(tone, earth[2], 0.14);
        const double pit = speck(x / 2, y, 312);
        return pit < 0.01 ? mix(tone, stone[5], 0.2) : pit > 0.988 ? mix(tone, stone[2], 0.3) : tone;
    });
}

void fissures(canvas& pattern, int count, std::uint32_t seed, rgba deep, rgba every_other)
{
    for (int i = 0; i < count; ++i)
        fissure(pattern, speck(i, 0, seed) * pattern_size, speck(i, 1, seed) * pattern_size, speck(i, 2, seed) * 6.28, 24 + i * 3,
            i % 2 ? deep : every_other);
}

canvas concrete()
{
    const rgba grey = mix(stone[4], khaki[4], 0.3);
    canvas pattern = weathered_slabs(slabs(110, mix(grey, stone[3], 0.32), mix(grey, stone[3], 0.54)), sand);
    fissures(pattern, 18, 314, stone[1], stone[1]);
    trench(pattern, 40, 210, 190, 20);
    trench(pattern, 350, 330, 26, 120);
    trench(pattern, 290, 70, 44, 34);
    for (const spot at : {spot{120, 60}, {330, 260}, {60, 400}, {460, 470}})
        oil(pattern, int(at.x), int(at.y), 26 + int(at.x) % 16);
    skid(pattern, 130, 300, 130, 0.25);
    skid(pattern, 400, 130, 90, -0.3);
    return pattern;
}

// The plant's plates have burst, and what grows below them shines out of the cracks.
canvas graphite()
{
    const rgba grey = mix(stone[4], khaki[4], 0.4);
    canvas pattern = weathered_slabs(slabs(100, grey, mix(grey, stone[3], 0.3)), linen[3], mix(grey, stone[2], 0.2));
    fissures(pattern, 26, 316, stone[1], violet[5]);
    return pattern;
}

void moss_cushions(canvas& c, int)
{
    for (int cushion = 0; cushion < 4; ++cushion) {
        const double x = 12 + c.random(-6, 6), y = 12 + c.random(-5, 5), size = c.random(1.5, 3.4);
        c.disk(x, y + 0.8, size + 0.5, size * 0.7, mix(moss[2], stone[2], 0.3));
        c.disk(x, y, size, size * 0.65, mix(moss[3], stone[3], 0.2));
        c.disk(x - size / 3, y - size / 4, size * 0.5, size * 0.3, moss[4]);
    }
}

void gully(canvas& c, int)
{
    c.box(6, 9, 12, 7, mix(stone[3], stone[4], 0.5));
    c.box(7, 10, 10, 5, stone[0]);
    for (int x = 8; x < 17; x += 2)
        c.box(x, 10, 1, 5, mix(steel[3], rust[3], 0.3));
    c.each(4, 14, 16, 5, [&](int x, int y) { return hills(x, y, 3, c.seed()) > 0.62 ? with_alpha(earth[2], 130) : clear; });
}

// A stone is gone, and grass stands in the sand.
void missing_stones(canvas& c, int)
{
    c.each(3, 5, 18, 14, [&](int x, int y) {
        const double in = 1 - std::hypot((x - 11.5) / 9, (y - 11.5) / 7) + 0.8 * (hills(x / 4 * 4, y / 4 * 4, 4, c.seed()) - 0.5);
        return in < 0.2 ? clear : speck(x / 2, y, c.seed()) < 0.2 ? earth[2] : mix(earth[3], khaki[3], 0.4);
    });
    for (int blade = 0; blade < 12; ++blade) {
        const int x = c.random_whole(7, 16), foot = c.random_whole(10, 16);
        c.line(x, foot, x + blade % 3 - 1, foot - c.random_whole(1, 4), moss[3 + blade % 3]);
    }
}

// A place on the cell, mostly near its middle: the wind sweeps things together.
spot swept(canvas& c)
{
    const spot way{c.random(-9, 9), c.random(-7, 7)};
    const double far = c.random();
    return {11 + way.x * far, 12 + way.y * far};
}

void fallen_leaves(canvas& c, int frame)
{
    const ramp& colours = frame % 2 ? rust : earth;
    for (int leaf = 0; leaf < 16; ++leaf) {
        const spot at = swept(c);
        const int x = int(at.x), y = int(at.y);
        c.box(x, y, 2, 1, mix(colours[3 + leaf % 2], stone[3], 0.25));
        c.box(x, y + 1, 1, 1, mix(colours[2], stone[2], 0.4));
    }
}

// Sodden newspapers, too dull to be worth a look.
void newspapers(canvas& c, int)
{
    for (int sheet = 0; sheet < 2; ++sheet) {
        const int x = c.random_whole(4, 12), y = c.random_whole(5, 14);
        const rgba paper = mix(linen[3], stone[4], 0.5);
        c.polygon({{double(x), y + 1.0}, {x + 6.0, double(y)}, {x + 7.0, y + 4.0}, {x + 1.0, y + 5.0}}, paper);
        for (const int line : {1, 3})
            c.line(x + 2, y + line, x + 5, y + line, mix(paper, stone[2], 0.45));
    }
}

void crumbs(canvas& c, int)
{
    for (int i = 0; i < 8; ++i) {
        const spot at = swept(c);
        const int x = int(at.x), y = int(at.y), width = 1 + i % 3;
        c.box(x, y + 1, width + 1, 1, with_alpha(stone[0], 110));
        c.box(x, y, width, 1 + i % 2, mix(stone[4 + i % 2], khaki[4], 0.35));
    }
}

// A blow has burst the paving, like a star.
void burst(canvas& c, int)
{
    for (int ray = 0; ray < 5; ++ray) {
        double x = 12, y = 12;
        const double angle = ray * 1.26 + c.random();
        for (int i = 0; i < 5 + ray % 3 * 2; ++i) {
            c.set(int(x), int(y), with_alpha(stone[0], 120 - i * 8));
            x += std::cos(angle + 0.8 * (c.random() - 0.5));
            y += 0.85 * std::sin(angle + 0.8 * (c.random() - 0.5));
        }
    }
    c.disk(12, 12, 2, 1.6, with_alpha(stone[0], 110));
}

void drops_of_oil(canvas& c, int)
{
    for (int drop = 0; drop < 6; ++drop) {
        const double size = c.random(0.8, 3);
        c.disk(4 + drop * 3, 12 + c.random(-4, 4), size * 1.3, size, with_alpha(stone[1], 80));
    }
}

void twigs(canvas& c, int)
{
    for (int twig = 0; twig < 3; ++twig) {
        const int x = c.random_whole(4, 12), y = c.random_whole(6, 17), rise = c.random_whole(-3, 3);
        c.line(x, y, x + 7, y + rise, mix(bark[3], stone[3], 0.5));
        c.line(x + 4, y + rise / 2, x + 6, y + rise / 2 - 3, mix(bark[2], stone[3], 0.5));
    }
}

// What lies here and there on any paving. Nothing in it is whole, bright or has an edge, so that nobody tries to take it.
void draw_litter(canvas& c, int frame)
{
    constexpr void (*things[])(canvas&, int) = {moss_cushions, fallen_leaves, crumbs, missing_stones, burst, gully, fallen_leaves,
        newspapers, drops_of_oil, missing_stones, twigs, crumbs};
    things[std::size_t(frame) % std::size(things)](c, frame / int(std::size(things)));
}

}

void pavements(album& art)
{
    lay(art, "s_floor_setts", setts());
    lay(art, "s_floor_pavers", pavers());
    lay(art, "s_floor_graphite", graphite());
    lay(art, "s_floor_concrete", concrete());
    art.draw("s_floor_concrete4", draw_litter);
    art.same("s_floor_concrete2", "s_floor_concrete");
    art.same("s_floor_concrete3", "s_floor_concrete");
}
