// What one remembers of a place in the swamp, flat enough to walk over: a spring, three boats, one of them full of water lilies,
// a spiral of stones, a lily pond, an aeroplane, and toadstools, of which the game makes rings.

#include "album.h"
#include "bog_water.h"
#include "weathering.h"

#include <algorithm>
#include <array>
#include <vector>

namespace bog_places {

namespace {

constexpr ramp lush = faded(moss, birch, 0.45), boards = faded(faded(wood, bark, 0.45), moss, 0.18);
// The other two contain some of `dark_bed`, 40% and 10%, so it has to be declared first, and
// changing it shifts all three.
constexpr rgba dark_bed = mix(lush[2], pine[2], 0.35), bed = mix(mix(lush[3], moss[3], 0.5), dark_bed, 0.4),
               bright_bed = mix(mix(lush[3], moss[3], 0.4), dark_bed, 0.1);

// A bed of moss in cushions, each with a lit top, which stand singly at its edge. `out` goes from 0 in its middle to 1 there.
rgba moss_bed(double out, int x, int y)
{
    // Coarse and fine noise fray the edge. The seeds are fixed, so a pixel gets the same cushions
    // in each picture that has a bed.
    const double ragged = out + 0.22 * (hills(x, y, 8, 971) - 0.5) + 0.1 * (hills(x, y, 3, 973) - 0.5);
    const double here = hills(x, 1.5 * y, 6, 972), above = hills(x, 1.5 * (y - 2), 6, 972);
    // The limit rises outwards and only cushions higher than it remain. Up to 0.62 it removes
    // nothing, at 0.85 it is about 0.5, and at 1 about 0.84, where just the tallest tops are left,
    // standing singly.
    if (here < 2.2 * (ragged - 0.62))
        return clear;
    // A pixel clearly lower than the one two rows above it is on the near side of a cushion, and
    // therefore dark.
    return here < above - 0.14 ? dark_bed : here > 0.6 ? bright_bed : bed;
}

void marigold(canvas& c, int x, int y)
{
    // From the bottom up: shade a pixel to the lower right, leaves, and then the flower with its
    // lit corner.
    c.disk(x + 1, y + 1, 4, 2.4, dark_bed);
    c.disk(x + 0.5, y, 3.2, 1.8, lush[4]);
    c.box(x - 1, y - 2, 3, 2, brass[4]);
    c.box(x - 1, y - 2, 2, 1, brass[5]);
}

// One sees its sandy bottom. The water wells up at two places, and its rill seeps away to the lower right.
void spring(canvas& c)
{
    constexpr rgba sand = mix(mix(khaki[3], brass[3], 0.15), moss[3], 0.3), shallow = mix(sand, lamp[4], 0.24),
                   deep = mix(lamp[3], sand, 0.24), well = mix(lamp[3], lamp[2], 0.45);
    // Two ellipses joined into one pool. Where both distances are alike, up to 0.15 is taken off,
    // which widens the waist between them: a point at 1.1 from both gets 0.95 and is under water,
    // before the noise.
    const auto out = [](double x, double y) {
        const double one = std::hypot((x - 44) / 33, (y - 34) / 22), other = std::hypot((x - 72) / 25, (y - 46) / 17);
        const double joined = std::min(one, other) - 0.25 * std::max(0.0, 0.6 - std::abs(one - other));
        return joined + 0.22 * (hills(x, y, 9, 981) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = out(x, y);
        // The moss has its own, larger ellipse. The pool's distance would make it end right at the
        // bank.
        if (here > 1)
            return moss_bed(std::hypot((x - 56) / 56.0, (y - 40) / 40.0), x, y);
        // If it is already land two rows higher, this is the far bank, whose edge is seen in
        // shade. Elsewhere the rim is sand.
        if (here > 0.93)
            return out(x, y - 2) > 1 ? mix(dark_bed, earth[1], 0.4) : sand;
        const rgba water = here > 0.84 ? sand : here > 0.68 ? shallow : here > 0.3 ? deep : well;
        // Rings are 0.2 apart in `here`. Between 0 and 0.3 one fits, from 0.14 to 0.168; the next
        // would begin at 0.34, which the limit below cuts off.
        const double ring = std::fmod(here * 5 + 0.3, 1);
        if (ring < 0.14 && here < 0.3)  // around the two places
            return mix(water, lamp[5], 0.55);
        // Scaling x by 0.15 draws the noise out into level streaks, and the limit of 0.8 keeps
        // them off the shore.
        return here < 0.8 && hills(x * 0.15, y, 2, 983) > 0.7 ? mix(water, lamp[5], 0.3) : water;
    });
    // Seventy fixed places are tried, and where each lies decides what it becomes: a pebble in the
    // shallower water, a marigold just outside the bank, or nothing. Every third pebble is left
    // out.
    for (int i = 0; i < 70; ++i) {
        const int x = int(c.width() * speck(i, 1, 984)), y = int(c.height() * speck(i, 2, 984));
        const double here = out(x, y);
        if (here > 0.5 && here < 0.85 && i % 3) {  // pebbles on the bottom
            c.box(x, y + 1, 3, 1, mix(stone[2], sand, 0.4));
            c.box(x, y, 3, 1, mix(stone[5], sand, 0.35));
        } else if (here > 1.06 && here < 1.3)
            marigold(c, x, y);
    }
}

// Moss has grown up to its gunwale, so that one steps over it. Its bow points to the upper right.
void sunken_punt(canvas& c)
{
    constexpr rgba water = mix(lamp[2], moss[3], 0.45), lit_water = mix(water, lamp[4], 0.3);
    constexpr double slope = -0.2;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // The boat is sheared, not turned: u runs along it and v is the height above or below its
        // sloping middle line. Ribs and seats, which depend on u, thus stay upright in the
        // picture.
        const double u = x - 56, v = y - 40 - slope * u;
        // Half the boat's width: 13.3 at the stern, about 15.3 at u = 8, then an ellipse that
        // closes at u = 48. At u = 32 it is 12.2. The -1 marks what is beyond the ends, and also
        // keeps the root from going negative.
        const double side = u < -42 || u > 48 ? -1 : u < 8 ? 15 + 0.04 * u : 15.3 * std::sqrt(1 - std::pow((u - 8) / 40, 2));
        // How far inside the boat a pixel is, from the nearest side or from the stern. The bands
        // below, from gunwale to open water, are all cut from this.
        const double in = std::min(side - std::abs(v), u + 42);
        if (side <= 0 || in < 0)
            return moss_bed(std::hypot(u / 58, v / 29), x, y);
        const bool is_far = v < 0, is_stove_in = !is_far && u > 20 && u < 31;
        const bool is_mossy = clouds(x, y, 8, 992) > 0.6, is_rib = std::fmod(u + 100, 9) < 2;
        // This has to precede the gunwale, which would otherwise run on across the hole. Halving x
        // gives two neighbouring columns the same depth, so that the break looks splintered.
        if (is_stove_in && in < 6 - 3 * speck(x / 2, 1, 993))
            return in < 2 ? dark_bed : mix(water, ink, 0.3);
        if (in < 3)  // the gunwale
            return is_mossy ? in < 1 ? bed : bright_bed : boards[in < 1 ? 2 : in < 2 ? 5 : 4];
        // One looks in from the near side, so its own inner planks stay hidden and just the far
        // ones are seen.
        if (is_far && in < 8)  // the far side's inner planks
            return boards[is_rib ? 3 : in < 3.8 || in > 7 ? 1 : 2];
        // Two seats, 34 apart, which is why one remainder serves both: it is 0 at u = -18 and at u
        // = 16. The dark line along each seat breaks off there, and the lighter half lies to the
        // left.
        if (std::abs(u + 18) < 3 || std::abs(u - 16) < 3)
            return boards[std::fmod(u + 120, 34) > 1 && std::abs(v + 3) < 0.6 ? 2 : u < -18 || (u > 0 && u < 16) ? 4 : 3];
        // Shade on the water along the sides. It reaches further in on the far side because the
        // planks there take up the first 8.
        if (in < (is_far ? 9.5 : 6.5))
            return mix(water, ink, 0.4);
        return hills(x * 0.35, y, 3, 991) > 0.66 ? lit_water : water;
    });
    constexpr std::array<std::array<int, 3>, 10> lilies{{{-33, -3, 0}, {-29, 3, 1}, {-35, 7, 0}, {-9, -4, 0}, {-2, 0, 1},
        {-10, 5, 0}, {4, 6, 0}, {24, -3, 1}, {31, 1, 0}, {23, 6, 0}}};
    for (const auto& [u, v, blooms] : lilies) {
        // The lilies are placed in the boat's own coordinates, so they follow `slope`. Their three
        // groups lie before, between and behind the seats.
        const double x = 56 + u, y = 40 + v + slope * u;
        bog_water::lily_pad(c, x, y, 4);
        if (blooms)
            bog_water::water_lily(c, x, y, true);
    }
}

// Moss has filled this boat, and reeds grow between its ribs. Its bow points to the upper left.
void overgrown_boat(canvas& c)
{
    constexpr rgba soil = mix(dark_bed, earth[1], 0.55), lit_moss = mix(lush[3], moss[4], 0.4);
    constexpr double slope = 0.24, apart = 10;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // u is mirrored here and grows to the left, so that the bow, at u = 48, points that way.
        const double u = 56 - x, v = y - 40 + slope * u;
        const double taper = std::max(0.0, u - 6) / 42, side = u < -42 || u > 48 ? -1 : 16 * std::sqrt(1 - taper * taper);
        const double in = std::min(side - std::abs(v), u + 42);
        if (side < 0 || in < 0)
            return moss_bed(std::hypot(u / 57, v / 30), x, y);
        // One noise serves the gunwale and the floor, with different limits, so a cushion that
        // hangs over the side continues inside.
        const double grown = hills(x, 1.5 * y, 9, 986);
        if (in < 3)  // the gunwale, over which moss hangs
            return grown > 0.6 ? in < 1 ? bed : lit_moss : boards[in < 1 ? 2 : in < 2 ? 5 : 4];
        const bool is_rib = std::fmod(u + 100, apart) < 2;
        // Tested before the moss on the floor, so the far planks stay bare.
        if (v < 0 && in < 7.5)  // the far side's inner planks
            return boards[is_rib ? 3 : in < 4 || in > 6.5 ? 0 : 1];
        if (grown > 0.42)
            return grown > 0.56 ? lit_moss : bed;
        return is_rib ? boards[2] : soil;
    });
    constexpr std::array<std::array<int, 3>, 5> reeds{{{38, 33, 4}, {57, 41, 5}, {80, 48, 4}, {69, 52, 3}, {90, 46, 2}}};
    for (const auto& [x, foot, stems] : reeds)
        for (int i = 0; i < 2 * stems; ++i) {
            // A clump of 4 has eight blades, two pixels apart, from x - 8 to x + 6. One in three,
            // where i % 3 is 1, carries a brown head.
            const int root = x + 2 * i - 2 * stems, tall = c.random_whole(8, 14), lean = c.random_whole(-2, 2);
            c.line(root, foot + i % 3, root + lean, foot - tall, lush[i % 3 ? 4 : 5]);
            if (i % 3 == 1)
                c.box(root + lean, foot - tall - 1, 2, 4, leather[3]);
        }
}

// It has broken in two. Water stands in its stern, and marigolds grow in its bow, which has turned away.
void broken_boat(canvas& c)
{
    constexpr rgba water = mix(lamp[2], moss[3], 0.45), lit_water = mix(water, lamp[4], 0.35),
                   soil = mix(dark_bed, earth[1], 0.5);
    struct half {
        // Where u and v are 0 in this half, and how much its middle line falls per pixel to the
        // right.
        double x, y, slope;
        bool is_bow;
    };
    constexpr std::array<half, 2> halves{{{34, 47, 0.14, false}, {79, 34, -0.3, true}}};
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        for (const auto& [middle, down, slope, is_bow] : halves) {
            // Three rows share a tear, which makes coarse splinters, and `is_bow` varies the noise
            // so that the two broken ends don't match.
            const double u = x - middle, v = y - down - slope * u, torn = 5 * speck(y / 3, is_bow, 987);
            // The stern ends at x = 51 at the latest and the bow begins at 59 at the earliest, so
            // at least 8 pixels of moss show between them.
            const double from = is_bow ? -20 + torn : -26, to = is_bow ? 28 : 17 - torn;
            const double taper = std::max(0.0, u + 8) / 36, side = is_bow ? 15 * std::sqrt(1 - taper * taper) : 15;
            // The stern counts from its closed end as well. The bow has just its sides to count
            // from, since a broken end has no gunwale.
            const double in = std::min(side - std::abs(v), is_bow ? side : u - from);
            // Past the bow's tip, at u = 28, the root above is of a negative number and gives NaN,
            // which no comparison with `in` would catch. The test of `to` has to stay for that
            // reason.
            if (u < from || u > to || in < 0)
                continue;
            if (in < 3)  // the gunwale
                return clouds(x, y, 8, 988) > 0.64 ? bright_bed : boards[in < 1 ? 2 : in < 2 ? 5 : 4];
            const bool is_rib = std::fmod(u + 90, 9) < 2;
            if (v < 0 && in < 7)  // the far side's inner planks
                return boards[is_rib ? 3 : 1];
            // The bow lies dry: moss, ribs, and planks with a seam every 5 pixels. From here on it
            // is the stern, with its seat and water.
            if (is_bow)
                return hills(x, 1.5 * y, 7, 989) > 0.56 ? bed : is_rib ? boards[3] : boards[std::fmod(v + 40, 5) < 1 ? 1 : 2];
            if (std::abs(u + 9) < 3)
                return boards[u < -9 ? 4 : 3];
            return in < 6 ? mix(water, ink, 0.4) : hills(x * 0.35, y, 3, 991) > 0.62 ? lit_water : water;
        }
        return moss_bed(std::hypot((x - 56) / 57.0, (y - 40) / 33.0), x, y);
    });
    for (const auto& [x, y, length] : {std::array{47, 25, 13}, std::array{58, 60, 11}}) {  // loose boards
        c.box(x, y + 1, length, 3, soil);
        c.box(x, y, length, 3, boards[4]);
        c.box(x, y, length, 1, boards[5]);
    }
    for (const auto& [x, y] : {spot{71, 38}, spot{83, 34}, spot{92, 28}})
        marigold(c, int(x), int(y));
    bog_water::lily_pad(c, 36, 51, 3.6);
    bog_water::lily_pad(c, 42, 46, 2.8);
    bog_water::water_lily(c, 36, 49, true);
}

// The pads lie in drifts, with open water between them.
void lily_pond(canvas& c)
{
    const bog_water::pool water{50, 36, 42, 27, 1, 963};
    bog_water::paint(c, water);
    // Starting at 8 + y % 8 shifts every other row by 4 pixels, so the pads don't stand in
    // columns. Rows go downwards, so nearer pads come later.
    for (int y = 14; y < 70; y += 4)
        for (int x = 8 + y % 8; x < 104; x += 8)
            if (const double drift = hills(x, 1.5 * y, 17, 964); drift > 0.52 && water.out(x, y) < 0.82) {
                const double across = x + c.random(-2, 2), size = c.random(2.4, 4.4);
                bog_water::lily_pad(c, across, y, size);
                // Flowers are kept to the thick of a drift, above 0.6, whereas pads begin at 0.52.
                if (drift > 0.6 && c.random() < 0.4)
                    bog_water::water_lily(c, across, y - 1, c.random() < 0.5);
            }
    bog_water::reed_mace(c, 30, 20, 5, 15);
    bog_water::reed_mace(c, 92, 42, 3, 13);
}

// A spiral of flat stones that leads to an eye of still water.
void spiral_of_stones(canvas& c)
{
    constexpr ramp pale = faded(faded(stone, khaki, 0.45), moss, 0.25);
    constexpr rgba water = mix(lamp[2], moss[2], 0.3), sky = mix(lamp[4], water, 0.45);
    // The spiral widens by 2.9 pixels per radian, so its turns are about 18 pixels apart sideways
    // and, squashed, 13 up and down.
    constexpr double middle_x = 56, middle_y = 40, widening = 2.9, squashed = 0.72, apart = 12.5;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const rgba moss_there = moss_bed(std::hypot((x - middle_x) / 56, (y - middle_y) / 39), x, y);
        // Clear pixels have to stay clear; mixing `dark_bed` into them would give the empty
        // surroundings a colour.
        return moss_there.a ? mix(moss_there, dark_bed, 0.45) : clear;
    });
    std::vector<std::array<double, 3>> stones;
    // Dividing by the radius keeps the stones 12.5 pixels apart along the curve, before it is
    // squashed: the first step is 0.71 radians at radius 17.7, and at radius 36 it is 0.35.
    // Beginning that far out leaves room for the eye.
    for (double angle = 6.1; angle < 17.4; angle += apart / (widening * angle)) {
        // About one stone in twelve is missing, as if it had sunk.
        const double out = widening * angle, chance = speck(int(angle * 10), 2, 996);
        if (chance > 0.08)
            stones.push_back(
                {out * std::cos(angle), squashed * out * std::sin(angle), 4.4 + 1.7 * speck(int(angle * 10), 1, 996)});
    }
    // By height in the picture and not along the spiral, so that nearer stones overlap those
    // behind.
    std::ranges::sort(stones, {}, [](const auto& one) { return one[1]; });
    for (const auto& [u, v, size] : stones) {
        const double x = middle_x + u, y = middle_y + v;
        c.disk(x + 0.5, y + 1.2, size + 0.5, size * 0.66 + 0.5, mix(dark_bed, earth[1], 0.6));
        c.each(int(x - size), int(y - size), int(2 * size) + 2, int(2 * size) + 2, [&](int i, int j) {
            const double across = (i + 0.5 - x) / size, down = (j + 0.5 - y) / (size * 0.64);
            // Noise in the picture's coordinates gives each stone an outline of its own.
            if (std::hypot(across, down) > 1.05 - 0.3 * hills(i, j, 4, 998))
                return clear;
            // Light comes from the upper left: `across + down` is negative there and positive at
            // the lower right.
            return hills(i, j, 5, 999) > 0.68 ? bed : pale[across + down > 0.6 ? 3 : across + down < -0.5 ? 5 : 4];
        });
    }
    // The water is smaller and lies 0.7 lower than this rim, which thus shows 2.1 pixels at the
    // top and 0.7 at the bottom, like a bank seen from the front.
    c.disk(middle_x, middle_y, 12, 8.4, mix(dark_bed, earth[1], 0.6));
    c.disk(middle_x, middle_y + 0.7, 10.6, 7, water);
    c.disk(middle_x - 1.5, middle_y + 0.5, 6, 3, mix(water, sky, 0.5));
    c.box(int(middle_x) - 5, int(middle_y) - 1, 6, 1, sky);
    c.box(int(middle_x) - 1, int(middle_y) + 2, 5, 1, sky);
}

// A small aeroplane from above. It has lain in the moss for decades, with one wing broken off.
void sunken_aeroplane(canvas& c)
{
    constexpr ramp skin = faded(faded(stone, paint, 0.3), moss, 0.3), star = faded(faded(crimson, rust, 0.3), moss, 0.15);
    constexpr double turned = -1.15;
    // The factor 1.12 undoes the foreshortening before the turn. The nose, at u = -37, comes to
    // lie at the lower left, and positive v is the wing on the right.
    const auto flown = [](double x, double y) {  // along the hull from its nose, and across it
        const double across = x - 55, down = (y - 45) * 1.12;
        return spot{across * std::cos(turned) + down * std::sin(turned), -across * std::sin(turned) + down * std::cos(turned)};
    };
    // Half the hull's width: round from the nose at -37 to the full 6 at -30, and from 0 on it
    // narrows towards the tail. Without the `max` the root would fail ahead of the nose.
    const auto hull = [](double u) { return u < -30 ? 6 * std::sqrt(std::max(0.0, (u + 37) / 7)) : u < 0 ? 6 : 6 - u * 0.1; };
    const auto height = [&](double x, double y) {  // 0 beside it
        const auto [u, v] = flown(x, y);
        const double side = std::abs(v), torn = 1.6 * std::sin(u * 1.3);
        if (u > -37 && u < 43 && side < hull(u))
            return 3 + 3.5 * std::sqrt(1 - std::pow(side / hull(u), 2));
        // A gap of 5 pixels with a wavy edge, in the right wing alone. What is beyond it has
        // slipped 4 pixels towards the tail.
        const bool has_broken_off = v > 24 + torn && v < 29 + torn;
        // From 43 outwards `tip` draws in both edges of the wing, by 5.9 pixels at its end, which
        // rounds it.
        const double shift = v > 26 ? 4 : 0, tip = side > 43 ? 0.12 * std::pow(side - 43, 2) : 0;
        if (side < 50 && u > -22 + shift + tip && u < -4 + shift - tip - 0.05 * side && !has_broken_off)
            return 2 + 0.06 * (u + 22);
        return side < 16 && u > 32 + 0.25 * side && u < 42 ? 2.0 : 0.0;
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = height(x, y), grown = hills(x, y, 12, 1021) + 0.1 * hills(x, y, 4, 1022);
        const rgba moss_there = moss_bed(std::hypot((x - 56) / 56.0, (y - 40) / 40.0), x, y);
        // Moss from 0.74 to 0.78 is dark, so each patch that covers the aeroplane gets a rim.
        if (here == 0 || grown > 0.74)  // it lies too deep to throw a shadow
            return here == 0 ? moss_there : grown > 0.78 ? bed : dark_bed;
        const auto [u, v] = flown(x, y);
        // Comparing with the neighbours to the upper left and lower right finds the lit and the
        // shaded outline.
        const bool is_hull = here >= 3, is_edge = height(x - 1, y - 1) == 0, is_shaded = height(x + 1, y + 1) == 0;
        if (is_hull && u > -24 && u < -12 && std::abs(v) < 4.4)
            return std::abs(u + 18) < 0.7 || std::abs(v) < 0.6 ? skin[2]
                : v < 0                                        ? mix(lamp[3], ink, 0.25)
                                                               : mix(lamp[2], ink, 0.4);
        if (is_hull && u < -32)
            return star[u < -35 ? 2 : 3];
        if (!is_hull && std::abs(std::abs(v) - 36) < 7) {  // a star on each wing
            // The 4 repeats `shift` in `height`, so that the star stays on the slipped piece.
            // Change both together.
            const double across = std::abs(v) - 36, along = u + 12.5 - (v > 0 ? 4 : 0), angle = std::atan2(across, along);
            // 0 on a point of the star and 1 midway between two, so the radius goes from 6.5 to
            // 2.7. Adding 10.5 keeps the remainder positive, as the angle contributes -2.5 to 2.5.
            const double point_of_star = std::abs(std::fmod(angle * 5 / 6.2832 + 10.5, 1.0) - 0.5) * 2;
            if (std::hypot(across, along) < 6.5 - 3.8 * point_of_star)
                return star[4];
        }
        const bool is_seam = is_hull ? std::fmod(u + 80, 13) < 1 : std::fmod(std::abs(v), 9) < 0.8;
        const int light = is_hull ? (v < -2 ? 5 : v < 3 ? 4 : 3) : hills(x, y, 9, 1023) > 0.5 ? 3 : 4;
        return skin[light + is_edge - is_shaded - is_seam];
    });
    for (const int side : {-1, 1})  // its propeller
        for (int i = 1; i < 11; ++i) {
            // The blades lie just ahead of the nose and sweep back a little. The next lines are
            // the inverse of `flown` and repeat its 55, 45 and 1.12, which have to change with it.
            const double u = -38.5 + 0.1 * i, v = side * i;
            const double x = 55 + u * std::cos(turned) - v * std::sin(turned),
                         y = 45 + (u * std::sin(turned) + v * std::cos(turned)) / 1.12;
            c.box(int(x), int(y), 2, 2, i > 8 ? brass[4] : bark[3]);
        }
}

constexpr void (*places[])(canvas&) = {spring, sunken_punt, spiral_of_stones, lily_pond, sunken_aeroplane, overgrown_boat,
    broken_boat};  // see `kind` in the game's bog_places.cpp

void toadstool(canvas& c, double x, double y, double size)
{
    constexpr rgba cap = mix(crimson[4], blood[3], 0.5), lit = mix(crimson[4], rust[4], 0.4),
                   under = mix(crimson[2], rust[2], 0.4);
    c.disk(x + 1, y + size * 0.9 + 1, size, size * 0.45, dark_bed);
    // The stem comes before the cap, which hides its upper end. Small ones still get 2 pixels:
    // size 3.2 would give 1.
    c.box(int(x - size * 0.25), int(y), std::max(2, int(size * 0.6)), int(size * 0.9) + 1, linen[4]);
    c.disk(x, y, size, size * 0.66, under);
    // Smaller and 0.7 higher than the disk before it, so the underside shows as a dark rim below.
    c.disk(x, y - 0.7, size * 0.94, size * 0.56, cap);
    c.disk(x - size * 0.22, y - size * 0.3, size * 0.55, size * 0.26, lit);
    for (const auto& [aside, up] : {std::pair{-0.55, 0.1}, {0.05, 0.5}, {0.5, 0.05}, {-0.05, -0.2}})
        c.box(int(x + aside * size), int(y - up * size), size > 4 ? 2 : 1, 1, linen[5]);
}

// From single ones to groups of three, the far ones first.
void toadstools(canvas& c, int frame)
{
    // Three sizes take turns, while the number grows with the frame: one toadstool in frames 0 and
    // 1, two in frame 2, and three from then on.
    const double large = frame % 3 == 0 ? 5.6 : frame % 3 == 1 ? 3.2 : 4.4;
    if (frame > 1)
        toadstool(c, 5, 5, large * 0.6);
    toadstool(c, 10, 7, large);
    if (frame > 2)
        toadstool(c, 4.5, 11, large * 0.7);
}

}

void draw(album& art)
{
    art.draw_each("s_floor_bog_place", places, [](canvas& c, auto draw) { draw(c); });
    art.draw("s_floor_toadstools", toadstools);
}

}
