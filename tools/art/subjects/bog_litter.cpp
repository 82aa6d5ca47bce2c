// What lies on the swamp's soil: water in every dent, moss, drifts of flowers, and fungi that seem to glow.

#include "album.h"
#include "weathering.h"

#include <array>

namespace bog_litter {

namespace {

constexpr ramp cushion = faded(moss, pine, 0.35), dry_reed = faded(khaki, wool, 0.45);

// One wades through the moor's pools, so their water is clear: one sees the golden bottom along the near bank, and the far one
// stands as a low step of peat before a mirrored sky. So nobody takes a pool for the dark lakes.
constexpr rgba rim_of_moss = mix(moss[4], birch[4], 0.4), lit_rim = mix(moss[5], birch[5], 0.4);
constexpr rgba peat = mix(bark[2], moss[1], 0.4), wet_peat = mix(peat, bark[3], 0.4);
constexpr rgba shoal = mix(mix(khaki[4], moss[4], 0.35), brass[4], 0.14), lit_shoal = mix(shoal, khaki[5], 0.35);
constexpr rgba mirrored_sky = mix(mix(lamp[3], lamp[4], 0.6), khaki[5], 0.24), lit_sky = mix(mirrored_sky, lamp[5], 0.35);
constexpr rgba tea = mix(lamp[2], khaki[3], 0.4);
constexpr rgba sky = mix(lamp[4], khaki[4], 0.3), bright_sky = mix(lamp[5], linen[5], 0.5);

void part_of_a_pool(canvas& c, int frame)
{
    constexpr std::array<double, 4> sizes{3.5, 6, 9, 12};  // see bog_pools.cpp
    constexpr double width = 1.8;
    struct layer {
        double reach;   // beyond the oval
        double frayed;  // how wide the rim is in which more and more is missing
        double below;
        rgba colour, mark;
    };
    constexpr layer layers[] = {{3.4, 2, 0.8, rim_of_moss, lit_rim}, {2, 0, -0.5, peat, wet_peat},
        {0.8, 1, 2.5, shoal, lit_shoal}, {0.2, 0, 1.2, mirrored_sky, lit_sky}};
    const auto& [reach, frayed, below, colour, mark] = layers[frame / int(sizes.size())];
    const bool is_mirror = colour == mirrored_sky;  // which has level streaks
    const int step = frame % int(sizes.size());
    const double narrower = is_mirror ? 0.5 * step : 0;  // since only large ovals leave no gaps between them
    const double size = sizes[std::size_t(step)] + reach - narrower, rough = reach < 1 ? 1.5 : 3;
    const double across = c.width() / 2.0 - 0.5, down = c.height() / 2.0 - 0.5 + below;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x - across) / width, y - down) - size + rough * (hills(x * 0.6, y, 5, c.seed()) - 0.5);
        if (out > -frayed * speck(is_mirror ? 0 : x / 2, y, c.seed() + 2))
            return clear;
        return hills(x * (is_mirror ? 0.15 : 0.4), y, is_mirror ? 2 : 3.5, c.seed() + 1) > 0.64 ? mark : colour;
    });
}

// Moss and blades along a bank: on the near one they hang over the water, on the far one they lean over the step of peat.
void fringe_of_a_pool(canvas& c, int frame)
{
    constexpr int shapes = 4;
    constexpr std::array<rgba, 3> greens{birch[3], lit_rim, rim_of_moss};
    const bool is_near = frame < shapes;
    const double x = c.width() / 2.0, foot = c.height() - 5;
    const double wide = 4 + frame % shapes;
    for (int i = 0; i < 3; ++i) {
        const double aside = (i - 1) * wide * 0.7, size = c.random(2, 3.4);
        c.disk(x + aside, foot + 1, size + 0.8, size * 0.6 + 0.6, cushion[1]);
        c.disk(x + aside, foot, size, size * 0.6, cushion[3]);
        c.disk(x + aside - 0.8, foot - 0.8, size * 0.6, size * 0.35, rim_of_moss);
    }
    const int blades = frame % 2 ? 0 : is_near ? 4 + frame % shapes : 3;
    for (int i = 0; i < blades; ++i) {
        const double aside = 2.0 * (i + 0.5) / blades - 1;
        const int root = int(x + aside * wide), tall = int(c.random(4, 8) * (1 - 0.4 * std::abs(aside)));
        c.line(root, foot, root + int(std::lround(aside * 3)), foot - tall, greens[std::size_t(i % 3)]);
    }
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

// Cotton grass, bog asphodel and heather. Each plant forms cushions with a lit top and a dark foot: white tufts sway above the
// first, and the others are round domes of golden and of purple blossom. Single plants stand around them.
struct flower {
    ramp leaves;
    rgba shade, head, lit;
    int tall;           // of its stalks
    int wide;           // of its heads
    rgba heart = head;  // of the leaves in the middle of a wide drift
};
constexpr flower flowers_of_bog[] = {{faded(moss, birch, 0.2), mix(mix(moss[3], pine[3], 0.4), water[4], 0.3),
                                         mix(mix(moss[4], water[5], 0.6), linen[4], 0.6), mix(linen[5], moss[5], 0.1), 6, 3},
    {faded(moss, olive, 0.4), mix(mix(moss[3], olive[3], 0.4), brass[3], 0.25),
        mix(mix(brass[3], brass[4], 0.65), olive[4], 0.25), mix(brass[5], olive[5], 0.2), 5, 2,
        mix(mix(birch[3], olive[3], 0.4), brass[3], 0.4)},
    {faded(moss, leather, 0.45), mix(mix(violet[2], crimson[2], 0.62), violet[3], 0.12),
        mix(mix(violet[3], crimson[3], 0.55), flesh[3], 0.4), mix(mix(violet[4], flesh[4], 0.6), crimson[4], 0.35), 3, 2,
        mix(faded(moss, leather, 0.45)[2], mix(mix(violet[2], crimson[2], 0.62), violet[3], 0.12), 0.74)}};

void single_plants(canvas& c, const flower& kind, int count)
{
    for (int i = 0; i < count; ++i) {
        const int x = c.random_whole(6, c.width() - 9), foot = 10 + 14 * (i + 1) / (count + 1);
        c.box(x - 1, foot, 4, 1, kind.leaves[2]);
        for (const int aside : {-2, 2, 0}) {
            const int top = foot - kind.tall + std::abs(aside);
            c.line(x, foot - 1, x + aside, top, kind.leaves[3]);
            c.box(x + aside, top, 1, 2, kind.head);
            c.set(x + aside, top, kind.lit);
        }
    }
}

// A dome that the light meets from the upper left. `tones` go from its foot to its lit top.
struct dome {
    double across, down, rx, ry;
};
void draw_dome(canvas& c, const dome& d, const std::array<rgba, 5>& tones)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double u = (x + 0.5 - d.across) / d.rx, v = (y + 0.5 - d.down) / d.ry;
        const double out = std::hypot(u, v) + 0.3 * (hills(x, y, 3, c.seed()) - 0.5);
        if (out > 1)
            return clear;
        const double light = 0.52 - 0.28 * u - 0.62 * v + 0.34 * (hills(x, y * 1.3, 3.2, c.seed() + 1) - 0.5);
        return tones[std::size_t(v > 0.5 && out > 0.72 ? 0 : std::clamp(int(light * 4.4) + 1, 1, 4))];
    });
}

// A low cushion of moss, soft and lit from the upper left, with a smaller one at its foot and a few pale spores.
void moss_cushion(canvas& c, int frame)
{
    constexpr int shapes = 2;
    constexpr std::array<double, 4> sizes{3.2, 4, 5.8, 7};
    constexpr std::array<rgba, 5> tones{mix(moss[2], pine[2], 0.6), mix(moss[3], pine[3], 0.5), mix(moss[3], moss[4], 0.55),
        mix(moss[4], birch[4], 0.35), mix(mix(moss[5], birch[5], 0.4), moss[4], 0.45)};
    const double size = sizes[std::size_t(frame / shapes)], x = c.width() / 2.0, y = c.height() / 2.0;
    const double side = frame % shapes ? 1 : -1;
    c.disk(x + 0.5, y + 1.5, 1.4 * size + 1, 0.95 * size, with_alpha(tones[0], 150));
    draw_dome(c, {x, y, 1.4 * size, 0.95 * size}, tones);
    draw_dome(c, {x + side * size, y + size * 0.6, 0.65 * size, 0.5 * size}, tones);
    for (int i = 0; i < frame / shapes; ++i) {
        const int stalk = int(x + c.random(-0.8, 0.5) * size), top = int(y - c.random(0.3, 1) * size);
        c.box(stalk, top, 1, 2, tones[4]);
        c.set(stalk, top - 1, mix(brass[5], linen[5], 0.3));
    }
}

// A level piece of a drift, without a lit or a shaded side, so that one can't tell the pieces of a drift apart. Its plants stand
// closely in the middle and singly at the rim, where one sees the lawn between their stalks. `tones` go from the gaps to the
// tips.
void piece_of_drift(canvas& c, const dome& d, rgba stalk, const std::array<rgba, 4>& tones)
{
    constexpr double closed = 0.8, farthest = 1.06;
    constexpr int apart = 4, rows_apart = 2;
    const auto out = [&](double x, double y) {
        return std::hypot((x - d.across) / d.rx, (y - d.down) / d.ry) + 0.34 * (hills(x, 1.4 * y, 4, c.seed()) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        return out(x, y) > closed ? clear : tones[hills(0.7 * x, 1.8 * y, 3, c.seed() + 1) > 0.62 ? 0 : 1];
    });
    for (int row = 0, foot = 5; foot < c.height() - 1; foot += rows_apart, ++row)
        for (int column = 1 + row % 2 * 2; column < c.width() - 2; column += apart) {
            const int x = column + c.random_whole(0, 1);
            const double here = out(x, foot);
            if (c.random(closed, farthest) < here || c.random() < 0.25)
                continue;
            const bool is_lit = hills(0.6 * x, foot, 5, c.seed() + 2) > 0.46;
            if (here > closed)
                c.box(x, foot, 1, 2, stalk);
            c.box(x, foot - 2, 2, 2, tones[is_lit ? 2 : 1]);
            c.box(x, foot - 3, 1, 2, tones[is_lit ? 3 : 2]);
        }
}

void drift_of_blossom(canvas& c, const flower& kind, const dome& d)
{
    piece_of_drift(
        c, d, kind.leaves[2], {mix(kind.shade, kind.head, 0.1), mix(kind.shade, kind.head, 0.45), kind.head, kind.lit});
}

// Leaves grow in low cushions that hardly stand out from the moss. Over them sway white tufts, which one sees from afar.
void tussock_of_cotton_grass(canvas& c, const flower& kind, const dome& d)
{
    const ramp& leaves = kind.leaves;
    draw_dome(c, {d.across, d.down + 1.5, d.rx, d.ry - 1.5},
        {mix(leaves[1], leaves[2], 0.6), leaves[2], mix(leaves[2], leaves[3], 0.4), mix(leaves[2], leaves[3], 0.8), leaves[3]});
    const int tufts = int(d.rx * 0.54);
    for (int i = 0; i < tufts; ++i) {
        const double u = 1.7 * (i + c.random(0.2, 0.8)) / tufts - 0.9, rim = d.down + 1.5 - (d.ry - 1.5) * std::sqrt(1 - u * u);
        const int x = int(d.across + u * d.rx), y = int(rim + c.random(-1.5, d.ry));
        c.box(x, y, 1, 4, kind.leaves[4]);
        c.box(x - 1, y - 1, 3, 2, kind.head);
        c.box(x - 1, y - 1, 2, 1, mix(kind.lit, linen[5], 0.4));
    }
}

// Thin blades that the wind has combed to the right, with a few silver plumes. Large tufts close to one level field.
void pale_grass(canvas& c, int size)
{
    constexpr ramp blades = faded(faded(birch, khaki, 0.4), moss, 0.15);
    constexpr rgba plume = mix(linen[4], birch[5], 0.35), lit_plume = mix(linen[5], birch[5], 0.25);
    constexpr rgba field = mix(blades[3], moss[3], 0.3);
    constexpr int apart = 4;
    const double across = 14, down = 16, half = 4 + 2.0 * size, depth = 2 + 1.1 * size;
    const auto out = [&](double x, double y) {
        return std::hypot((x - across) / half, (y - down) / depth) + 0.4 * (hills(x, y, 4, c.seed()) - 0.5);
    };
    if (size > 1)
        c.each(0, 0, c.width(), c.height(), [&](int x, int y) { return out(x, y) < 0.9 ? field : clear; });
    for (int row = 0, foot = 6; foot < c.height() - 2; foot += 3, ++row)
        for (int column = row % 2 * 2; column < c.width() - 4; column += apart) {
            const int x = column + c.random_whole(0, 1), high = c.random_whole(4, 6);
            if (out(x, foot) > 1.05 || c.random() < 0.3)
                continue;
            const bool is_lit = hills(0.6 * x, foot, 5, c.seed() + 1) > 0.5;
            if (out(x, foot) > 0.7)
                c.box(x, foot - 1, 1, 2, blades[2]);
            c.line(x, foot - 1, x + 2, foot - high, blades[is_lit ? 4 : 3]);
            if (size > 1 && c.random() < 0.05) {
                c.box(x + 2, foot - high - 1, 3, 1, lit_plume);
                c.box(x + 3, foot - high, 2, 1, plume);
            }
        }
}

// The calm heart of a drift: leaves that have closed to a low mat, with a few late blossoms.
void mat_of_leaves(canvas& c, const flower& kind, int size)
{
    const rgba leaves = kind.heart;
    piece_of_drift(c, {16, 15, 13.0 + size, 9.0 + size}, kind.leaves[2],
        {mix(kind.leaves[2], leaves, 0.85), leaves, mix(leaves, kind.head, 0.35), mix(leaves, kind.head, 0.7)});
}

// They rise above the cushions, and blossom from below, so that their tips are still pale buds.
void spires(canvas& c, const flower& kind, int size)
{
    const rgba pale = mix(kind.lit, linen[5], 0.4), rosy = mix(kind.head, kind.lit, 0.6);
    piece_of_drift(c, {16, 18.5, 9.0 + size, 6}, kind.leaves[2],
        {mix(kind.leaves[2], kind.heart, 0.85), kind.heart, kind.heart, mix(kind.heart, kind.head, 0.4)});
    const int count = 3 + 2 * size;
    for (int i = 0; i < count; ++i) {
        const double aside = 2.0 * (i * 2 % count + 0.5) / count - 1;
        const int x = int(16 + aside * (7 + 1.5 * size)), foot = 16 + i * 8 / count;
        const int tall = int((11 + 2 * size) * (1 - 0.35 * std::abs(aside)) * c.random(0.6, 1));
        c.box(x, foot - tall / 2, 1, tall / 2 + 1, kind.leaves[3]);
        for (int up = tall / 3; up < tall; ++up) {
            const double share = double(up) / tall;
            const int wide = share > 0.85 ? 1 : share > 0.6 ? 2 : 3;
            c.box(x - (wide > 1), foot - up, wide, 1, up % 3 == 0 ? kind.head : share > 0.7 ? pale : rosy);
            if (wide > 2)
                c.set(x + 1, foot - up, kind.shade);
        }
    }
}

void flowers(canvas& c, int frame)
{
    constexpr int sizes = 6, of_single_plants = 2, other_forms = 4, forms = 3;  // see bog_flower_pictures.h
    constexpr std::array<dome, 4> domes{{{16, 16, 7, 5.2}, {16, 15, 10.5, 7.8}, {16, 14.5, 14, 10}, {15.5, 14, 15, 11.5}}};
    const int kind = frame / sizes, size = frame % sizes;
    if (kind >= other_forms)
        return (size < forms ? mat_of_leaves : spires)(c, flowers_of_bog[kind - other_forms + 1], size % forms);
    if (kind == other_forms - 1)
        return pale_grass(c, size);
    const flower& own = flowers_of_bog[kind];
    if (size < of_single_plants)
        single_plants(c, own, 1 + size);
    else
        (kind == 0 ? tussock_of_cotton_grass : drift_of_blossom)(c, own, domes[std::size_t(size - of_single_plants)]);
}

// Pale blue caps on thin stalks, the far ones first, over a bed of moss.
void foxfire(canvas& c, int)
{
    const double across = c.width() / 2.0, down = c.height() / 2.0 + 2;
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

void draw(album& art)
{
    // The game turns these pictures over, so that nothing in them may have an upper side. Most cells have nothing.
    art.draw("s_floor_bog_litter", [](canvas& c, int frame) {
        constexpr int with_reeds = 2;
        if (frame < with_reeds)
            fallen_reeds(c);
    });
    art.draw("s_floor_foxfire", foxfire);
    art.draw("s_floor_bog_flowers", flowers);
    art.draw("s_floor_bog_pool", part_of_a_pool);
    art.draw("s_floor_bog_fringe", fringe_of_a_pool);
    art.draw("s_floor_moss_cushion", moss_cushion);
    art.draw("s_floor_bog_sheen", sheen);
    art.draw("s_floor_bog_reeds", mirrored_reeds);
    art.draw("s_floor_bog_shoal", stands_in_a_pool);
}

}
