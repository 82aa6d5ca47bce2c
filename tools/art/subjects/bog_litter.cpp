// What lies on the swamp's soil: water in every dent, moss, and a few flowers and fungi that seem to glow.

#include "album.h"
#include "weathering.h"

#include <array>

namespace {

constexpr ramp cushion = faded(moss, pine, 0.35), dry_reed = faded(khaki, wool, 0.45);
constexpr rgba soaked = mix(bark[1], rust[1], 0.3);

// One wades through the moor's pools, so their water is clear like tea: golden over the shoals and amber in the middle, where
// moss and sunken leaves show through. So nobody takes a pool for the teal lakes. Its rim is soaked moss without a step.
constexpr rgba lip_of_moss = mix(mix(birch[3], moss[4], 0.4), olive[3], 0.2), lit_lip = mix(birch[4], moss[4], 0.45);
constexpr rgba shoal = mix(mix(brass[3], moss[3], 0.42), moss[4], 0.2), lit_shoal = mix(shoal, brass[4], 0.2);
constexpr rgba tea = mix(mix(brass[2], moss[2], 0.26), brass[3], 0.15), sunken_moss = mix(tea, moss[3], 0.25);
constexpr rgba mirrored_sky = mix(tea, lamp[4], 0.4), lit_sky = mix(tea, lamp[5], 0.34);
constexpr rgba sky = mix(lamp[4], khaki[4], 0.3), bright_sky = mix(lamp[5], linen[5], 0.5);

void part_of_a_pool(canvas& c, int frame)
{
    constexpr std::array<double, 4> sizes{3.5, 6, 9, 12};  // see bog_pools.cpp
    constexpr double width = 1.8;
    struct layer {
        double share, reach;  // of the oval, and beyond it
        double frayed;        // how wide the rim is in which more and more is missing
        double below;
        rgba colour, mark;
    };
    constexpr layer layers[] = {{1, 3.4, 2, 0, lip_of_moss, lit_lip}, {1, 1.7, 1, 0.2, shoal, lit_shoal},
        {1, 0.1, 0, 1, tea, sunken_moss}, {0.76, 0, 5, 1.5, mirrored_sky, lit_sky}};
    const auto& [share, reach, frayed, below, colour, mark] = layers[frame / int(sizes.size())];
    const double size = sizes[std::size_t(frame) % sizes.size()] * share + reach, rough = reach < 1 ? 1.5 : 3;
    const double across = c.width() / 2.0 - 0.5, down = c.height() / 2.0 - 0.5 + below;
    const bool is_mirror = colour == mirrored_sky;  // which ends in level streaks
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x - across) / width, y - down) - size + rough * (hills(x * 0.6, y, 5, c.seed()) - 0.5);
        if (out > -frayed * speck(is_mirror ? 0 : x / 2, y, c.seed() + 2))
            return clear;
        return hills(x * 0.4, y, 3.5, c.seed() + 1) > 0.62 ? mark : colour;
    });
}

// What shows that the water is shallow. A line of light lies where it touches something that stands in it.
constexpr rgba waterline = mix(shoal, brass[4], 0.5), in_the_water = mix(tea, bark[1], 0.55);

void tussock(canvas& c)
{
    const double x = c.width() / 2.0, foot = c.height() - 5, wide = c.random(3.5, 6);
    c.disk(x, foot + 1, wide + 2, 2.6, waterline);
    c.disk(x, foot + 0.5, wide + 1, 2.4, in_the_water);
    c.disk(x, foot - 1, wide, 2.6, cushion[2]);
    c.disk(x - 1, foot - 2, wide * 0.75, 1.6, cushion[3]);
    for (int i = 0; i < 9; ++i) {
        const double aside = (i - 4) / 4.0;
        const int root = int(x + aside * wide * 0.6), tall = int(c.random(5, 9) - 3 * std::abs(aside));
        c.line(root, int(foot) - 2, root + int(std::lround(aside * 4)), int(foot) - 2 - tall, birch[i % 3 == 0 ? 4 : i % 3 + 1]);
    }
}

void stones(canvas& c)
{
    const int count = c.random_whole(1, 3);
    for (int i = 0; i < count; ++i) {
        const double size = c.random(2, 4.5 - count * 0.5), x = c.width() / 2.0 + (i - (count - 1) / 2.0) * 7,
                     foot = c.height() - 6 + c.random(-3, 2);
        c.disk(x, foot + 1, size + 2, size * 0.5 + 1, waterline);
        c.disk(x, foot + 0.5, size + 1, size * 0.5 + 1, in_the_water);
        c.disk(x, foot - 1, size, size * 0.7, stone[2]);
        c.disk(x - 0.5, foot - 1.6, size * 0.8, size * 0.45, stone[3]);
        c.disk(x - 1, foot - 2, size * 0.45, size * 0.25, i % 2 ? moss[4] : stone[4]);
    }
}

// They lie on the bottom, beside a twig, and are paler the deeper they lie.
void sunken_leaves(canvas& c)
{
    const int x = c.random_whole(3, 8), y = c.random_whole(8, 12);
    c.line(x, y, x + 11, y + c.random_whole(-3, 3), in_the_water);
    for (int i = 0; i < 9; ++i) {
        const int left = c.random_whole(2, c.width() - 5), top = c.random_whole(4, c.height() - 4);
        c.box(left, top, 2 + i % 2, 1, mix(tea, i % 3 ? rust[4] : brass[4], 0.45));
        c.box(left + 1, top + 1, 2, 1, mix(tea, rust[2], 0.5));
    }
}

void stands_in_a_pool(canvas& c, int frame)
{
    constexpr void (*kinds[])(canvas&) = {tussock, stones, sunken_leaves};
    kinds[frame / 4](c);
}

// Level streaks, the brightest in the middle.
void sheen(canvas& c, int frame)
{
    constexpr int shapes = 4;
    const double half = frame < shapes ? 9 : 22;
    for (int y = 2 + frame % 2; y < c.height() - 1; y += 3) {
        const double near = 1 - std::abs(y - c.height() / 2.0) / c.height() * 1.6;
        const double length = half * near * c.random(0.45, 1), middle = c.width() / 2.0 + c.random(-0.3, 0.3) * half;
        c.box(int(middle - length), y, int(2 * length), 1, with_alpha(sky, 130));
        if (near > 0.55)
            c.box(int(middle - length * 0.4), y, std::max(2, int(length * c.random(0.5, 1))), 1, with_alpha(bright_sky, 215));
    }
}

// Blades at the far bank, and darker ones that stand on their heads in the water.
void mirrored_reeds(canvas& c, int)
{
    constexpr int foot = 11;
    for (int i = 0; i < 5; ++i) {
        const int x = 3 + i * 3 + c.random_whole(0, 1), tall = c.random_whole(4, 9), lean = c.random_whole(-1, 1);
        c.line(x, foot, x + lean, foot - tall, i % 2 ? birch[3] : birch[4]);
        c.line(x, foot + 2, x + lean, foot + 2 + tall, with_alpha(mix(water[1], birch[2], 0.35), 190));
        if (i % 3 == 1)
            c.box(x + lean, foot - tall - 1, 1, 3, leather[4]);
    }
}

void moss_cushions(canvas& c)
{
    for (int i = c.random_whole(3, 6); i > 0; --i) {
        const double x = 16 + c.random(-8, 8), y = 16 + c.random(-5, 5), size = c.random(1.8, 4.5);
        c.disk(x, y, size + 1, size * 0.7 + 0.6, with_alpha(soaked, 110));
        c.disk(x, y, size, size * 0.65, cushion[2]);
        c.disk(x - size * 0.2, y - size * 0.15, size * 0.6, size * 0.35, cushion[3]);
    }
}

// Flattened stems, all in about the same direction.
void fallen_reeds(canvas& c)
{
    const double way = c.random(-0.6, 0.6);
    for (int i = c.random_whole(3, 6); i > 0; --i) {
        const double x = 16 + c.random(-6, 6), y = 16 + c.random(-5, 5), angle = way + c.random(-0.25, 0.25),
                     half = c.random(3, 7);
        const double across = half * std::cos(angle), down = half * std::sin(angle);
        c.line(x - across, y - down, x + across, y + down, dry_reed[2 + i % 2]);
    }
}

// They come up out of the mud and go down again.
void roots(canvas& c)
{
    for (int i = 0; i < 3; ++i) {
        double x = 15 + c.random(-2, 2), y = 15 + c.random(-2, 2), angle = i * 2.1 + c.random(-0.4, 0.4);
        for (int step = c.random_whole(8, 13); step > 0; --step) {
            angle += c.random(-0.45, 0.45);
            c.box(int(x), int(y), 2, 2, bark[step % 6 == 0 ? 1 : 2]);
            c.set(int(x), int(y), bark[step % 6 == 0 ? 2 : 3]);
            x += std::cos(angle);
            y += std::sin(angle) * 0.8;
        }
    }
}

// A few points of colour over a bed of moss, with a breath of their light around them.
void points_of_colour(canvas& c, rgba colour, rgba heart, int most)
{
    for (const double size : {1.0, 0.7, 0.45})
        c.disk(16, 16, 13 * size, 9 * size, with_alpha(colour, 13));
    for (int i = c.random_whole(4, most); i > 0; --i) {
        const int x = 16 + int(c.random(-9, 9) * c.random()), y = 16 + int(c.random(-6, 6) * c.random());
        c.box(x - 1, y, 5, 2, cushion[2]);
        c.box(x, y, 2 + i % 2, 1, colour);
        c.set(x, y, heart);
    }
}

void marigolds(canvas& c) { points_of_colour(c, brass[4], brass[5], 8); }

// Cotton grass, bog asphodel and heather. Single plants stand along the rim of a drift. Within it they close up to a cushion that
// is wider than a cell, and the game lays the next row over its dark foot. So a drift is one soft mass with a lit top.
struct flower {
    ramp leaves;
    rgba shade, head, lit;
    int tall;               // of its stalks
    int wide;               // of its heads
    int apart;              // at least one head in a box of this size
    bool has_haze = false;  // so many small ones that they colour the whole cushion
};
constexpr flower flowers_of_bog[] = {{faded(moss, birch, 0.25), mix(linen[3], moss[3], 0.82), mix(linen[4], moss[4], 0.35),
                                         mix(linen[5], moss[5], 0.1), 6, 3, 6, true},
    {faded(moss, khaki, 0.3), mix(mix(brass[2], rust[3], 0.2), olive[2], 0.4), mix(brass[3], olive[3], 0.4),
        mix(brass[4], olive[4], 0.3), 5, 2, 7, true},
    {faded(moss, leather, 0.45), mix(mix(flesh[2], violet[2], 0.45), leather[2], 0.4),
        mix(mix(flesh[3], violet[3], 0.6), leather[3], 0.35), mix(mix(flesh[4], violet[4], 0.45), leather[4], 0.25), 3, 2, 5,
        true}};

void single_plants(canvas& c, const flower& kind, int count)
{
    for (int i = 0; i < count; ++i) {
        const int x = c.random_whole(6, c.width() - 9), foot = 10 + 14 * (i + 1) / (count + 1);
        c.disk(x + 1, foot + 0.5, 4, 1.8, kind.leaves[2]);
        c.disk(x + 0.5, foot - 0.5, 3, 1.4, kind.leaves[3]);
        for (const int aside : {-2, 2, 0}) {
            const int top = foot - kind.tall + std::abs(aside) / 2;
            c.line(x, foot - 1, x + aside, top, kind.leaves[3]);
            c.box(x + aside, top, kind.wide, 2, kind.shade);
            c.box(x + aside, top, kind.wide, 1, kind.head);
            c.set(x + aside, top, kind.lit);
        }
    }
}

// Where a head stands, at most one in a box of `apart` px, at a place of its own.
template <typename Visit> void each_head(canvas& c, int apart, Visit visit)
{
    for (int row = 0; row * apart / 2 < c.height(); ++row)
        for (int column = 0; column * apart < c.width(); ++column)
            visit(column * apart + int(apart * speck(column, row, c.seed() + 5)),
                row * apart / 2 + int(0.6 * apart * speck(column, row, c.seed() + 6)));
}

void cushion_of_flowers(canvas& c, const flower& kind, double size)
{
    const double across = c.width() / 2.0 - 0.5, down = 15, rx = 10 + 4 * size, ry = 7 + 3 * size;
    const auto out = [&](int x, int y) {
        return std::hypot((x - across) / rx, (y - down) / ry) + 0.5 * (clouds(x, y, 7, c.seed()) - 0.5);
    };
    const bool is_at_the_rim = size < 0.7;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (out(x, y) > 1)
            return clear;
        const double light = hills(x, y * 1.5, 6, c.seed() + 1) - (is_at_the_rim ? 0.3 : 0.06) * (y - down) / ry;
        if (kind.has_haze && out(x, y + 3) < 0.95 && light > 0.32)
            return light > 0.74 ? mix(kind.head, kind.shade, 0.4) : kind.shade;
        return kind.leaves[is_at_the_rim && out(x, y + 1) > 1 ? 1 : light > 0.45 ? 3 : 2];
    });
    each_head(c, kind.apart, [&](int x, int y) {                                                  // the far ones first
        const bool is_bare = !kind.has_haze && clouds(x, y, 9, c.seed() + 2) < 0.5 - 0.2 * size;  // heads stand in groups
        if (y < 1 || is_bare || out(x, y + 2) > 0.9 || out(x + kind.wide, y) > 1)
            return;
        const bool is_lit = hills(x, y * 1.5, 6, c.seed() + 1) > 0.56 - 0.2 * size;  // most in the middle of a drift
        c.box(x, y + 1, kind.wide, 1, kind.shade);
        c.box(x, y, kind.wide, 1, is_lit ? kind.head : mix(kind.head, kind.shade, 0.5));
        if (is_lit)
            c.set(x, y, kind.lit);
    });
}

void flowers(canvas& c, int frame)
{
    constexpr int sizes = 6, of_single_plants = 2;
    const flower& kind = flowers_of_bog[frame / sizes];
    const int size = frame % sizes;
    if (size < of_single_plants)
        single_plants(c, kind, 1 + size);
    else
        cushion_of_flowers(c, kind, (size - of_single_plants) / 3.0);
}

constexpr void (*finds[])(canvas&) = {moss_cushions, fallen_reeds, moss_cushions, roots, moss_cushions, moss_cushions,
    moss_cushions, fallen_reeds, moss_cushions, marigolds, moss_cushions};

// Pale blue caps on thin stalks, the far ones first, over a bed of moss that they light.
void foxfire(canvas& c, int)
{
    const double across = c.width() / 2.0, down = c.height() / 2.0 + 2;
    for (const double size : {1.0, 0.75, 0.5})
        c.disk(across, down, 19 * size, 11 * size, with_alpha(blue[4], 20));
    for (int i = 0; i < 5; ++i)
        c.disk(across + c.random(-8, 8), down + c.random(-3, 4), c.random(2, 4), c.random(1.2, 2), cushion[2 + i % 2]);
    const int caps = c.random_whole(5, 8);
    for (int i = 0; i < caps; ++i) {
        const int x = int(across + c.random(-10, 10)), foot = int(down - 4 + 9.0 * i / caps), tall = c.random_whole(2, 4);
        const bool is_wide = i % 3 != 0;
        c.box(x + is_wide, foot - tall, 1, tall, mix(linen[3], blue[4], 0.5));
        c.box(x, foot - tall, is_wide ? 3 : 2, 1, blue[4]);
        c.box(x + is_wide, foot - tall - 1, 1, 1, blue[6]);
        c.box(x, foot - tall - (is_wide ? 0 : 1), 1, 1, blue[5]);
    }
}

}

void bog_litter(album& art)
{
    // The game turns these pictures over, so that nothing in them may have an upper side. Most cells have nothing.
    art.draw("s_floor_bog_litter", [](canvas& c, int frame) {
        if (std::size_t(frame) < std::size(finds))
            finds[frame](c);
    });
    art.draw("s_floor_foxfire", foxfire);
    art.draw("s_floor_bog_flowers", flowers);
    art.draw("s_floor_bog_pool", part_of_a_pool);
    art.draw("s_floor_bog_sheen", sheen);
    art.draw("s_floor_bog_reeds", mirrored_reeds);
    art.draw("s_floor_bog_shoal", stands_in_a_pool);
}
