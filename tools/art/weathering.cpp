/*
 * Puts wear on surfaces in two ways: some functions work out a single pixel from its place and a
 * seed, others draw on a canvas or tint what it holds. The pixel functions keep no state, so
 * neighbouring pixels agree on one stone or leaf by asking `speck` with the same numbers. `crag`
 * takes its stones from `facet_at` and adds light, joints and layers. `dull` and `warm_above` go
 * over whole pictures and both spare what `keeps_its_light` recognises.
 */
#include "weathering.h"

#include "growth.h"

facet facet_at(double x, double y, double width, double height, std::uint32_t seed, int period)
{
    const double u = x / width, v = y / height;
    // The second remainder brings negative boxes into range: with 12 boxes, -1 becomes 11. Without
    // a period there are 0 boxes, and the number must pass unchanged, or the remainder would
    // divide by zero.
    const auto wrap = [](int i, int boxes) { return boxes ? (i % boxes + boxes) % boxes : i; };
    facet found;
    double nearest = 99, next = 99;
    for (int row = int(std::floor(v)) - 1; row <= int(std::floor(v)) + 1; ++row)
        for (int column = int(std::floor(u)) - 1; column <= int(std::floor(u)) + 1; ++column) {
            const int i = wrap(column, int(period / width + 0.5)), j = wrap(row, int(period / height + 0.5));
            // The distance uses the unwrapped box, so a point across the seam keeps its true
            // place; wrapping affects just the numbers given to `speck`.
            const double dx = u - column - speck(i, j, seed), dy = v - row - speck(i, j, seed + 1);
            const double far = std::sqrt(dx * dx + dy * dy);
            // This must come before `nearest` changes: with 0.5 as the nearest, a point at 0.3
            // leaves 0.5 as the runner-up, and one at 0.4 after it lowers that to 0.4.
            next = std::min(next, std::max(far, nearest));
            if (far < nearest) {
                nearest = far;
                found = {dx, dy, 0, speck(i, j, seed + 2)};
            }
        }
    found.edge = next - nearest;
    return found;
}

rgba rotten_leaves(int x, int y, rgba below, std::uint32_t seed)
{
    // Every second pair of rows shifts by one pixel, so the patches do not line up. The remainder
    // by 4 picks the corner that a leaf lacks: leaf 13 lacks corner 1, the upper right.
    const int i = x + y / 2 % 2, leaf = int(speck(i / 2, y / 2, seed) * 16), corner = i % 2 + y % 2 * 2;
    if (leaf % 4 == corner)
        return mix(below, earth[1], 0.35);
    const rgba colour = leaf > 14 ? rust[4] : leaf > 12 ? brass[2] : leaf > 8 ? earth[3] : earth[2];
    return mix(below, colour, leaf < 4 ? 0.2 : 0.55);
}

rgba crag(int x, int y, const ramp& colours, double shade, std::uint32_t seed, int period)
{
    constexpr double width = 16, height = 21.333;
    const facet f = facet_at(x, y + 4 * hills(x, 0, 8, seed, period / 8), width, height, seed, period);
    if (f.edge < 0.07)
        return colours[int(1.2 + shade)];
    const double face = f.dy + 0.3 * f.dx < -0.27 ? 1.1 : f.dx + 0.25 * f.dy > 0.16 ? -0.8 : 0;
    const bool layer = (y + int(f.tone * 9) + x / 8 % 2) % 7 == 0 && speck(x / 4, y, seed) < 0.55;
    // Rounded down to halves, which keeps planes flat: 2.5 gives an even mix of tones 2 and 3.
    // With `shade` at 0 the step runs from 1 to about 4, and the tone above it is read too, so
    // `shade` must keep both inside the ramp.
    const double step = std::floor(2 * (2.5 + 0.9 * f.tone + face + shade - 0.6 * layer)) / 2;
    return mix(colours[int(step)], colours[int(step) + 1], std::max(0.0, step - int(step)));
}

void puddle(canvas& c, double x, double y, double rx, double ry, std::uint32_t seed)
{
    constexpr rgba undercut = mix(mix(earth[1], pine[1], 0.4), olive[2], 0.3), lit_bank = mix(earth[4], khaki[4], 0.4),
                   shallows = mix(mix(earth[3], olive[4], 0.5), water[5], 0.35), wood = mix(water[3], pine[2], 0.4),
                   sky = mix(mix(stone[4], paint[4], 0.5), wood, 0.2);
    // It has run together out of a row of hollows, so that it has bays and a narrow end.
    struct hollow {
        double x, y, size;
    };
    std::array<hollow, 5> hollows{};
    // One hollow is larger than the rest: the second for an even seed, the fourth for an odd one,
    // so the broad end changes sides.
    for (int i = 0; i < 5; ++i)
        hollows[std::size_t(i)] = {x + 0.42 * rx * (i - 2), y + 0.9 * ry * (speck(i, 2, seed) - 0.5),
            (i == int(seed % 2) * 2 + 1 ? 0.62 : 0.26) + 0.26 * speck(i, 3, seed)};
    const auto depth = [&](double i, double j) {
        double deepest = -9;
        for (const hollow& one : hollows)
            deepest = std::max(deepest, (one.size - std::hypot((i - one.x) / rx, (j - one.y) / ry)) * ry);
        return deepest + 2.4 * (clouds(i, j * 2, 9, seed) - 0.5);
    };
    c.each(int(x - rx * 1.5), int(y - ry * 1.8), int(rx * 3), int(ry * 3.6), [&](int i, int j) {
        const double deep = depth(i, j);
        // Water one or two rows below marks the far bank, water just above marks the near one. The
        // first row of water joins the undercut further down, which makes that rim three rows
        // thick.
        if (deep < 0)  // the far bank hangs over the water, and the near one catches the light here and there
            return depth(i, j + 1) >= 0 || depth(i, j + 2) >= 0          ? undercut
                : depth(i, j - 1) >= 0 && hills(i, 0, 6, seed + 4) > 0.5 ? lit_bank
                                                                         : clear;
        if (depth(i, j - 1) < 0)
            return undercut;
        if (deep < 1.2)
            return shallows;
        // The wood stands upside down along the far bank, and before it lies the sky.
        return depth(i, j - 2 - 5 * hills(i, 0, 4, seed + 5)) < 0.6 ? wood : sky;
    });
    for (int blade = 0; blade < 7; ++blade) {
        const int i = int(x + rx * (1.7 * speck(blade, 5, seed) - 0.85));
        // Looks down the column for shallow water that gets shallower below, which is the near
        // shore; a column without such a place gets no blade.
        for (int j = int(y - ry); j < y + ry; ++j)
            if (const double deep = depth(i, j); deep >= 0 && deep < 1.2 && depth(i, j + 1) < deep) {
                c.box(i, j - 3, 1, 4, olive[4]);
                c.box(i + 1, j - 1, 1, 2, moss[3]);
                break;
            }
    }
}

void crystal_cluster(canvas& c, double x, double foot, double size)
{
    static constexpr ramp colours = faded(amethyst, violet, 0.35);  // under the sun it would outshine people
    struct shard {
        double aside, height, lean, forward;
    };
    constexpr shard shards[] = {
        {-0.2, 0.66, -0.26, -1}, {0.24, 0.56, 0.3, -1}, {0, 1, 0.1, 0}, {-0.32, 0.34, -0.24, 0.5}, {0.2, 0.3, 0.14, 1}};
    for (const shard& s : shards) {
        const double height = size * s.height * c.random(0.85, 1.1);
        crystal(c, x + s.aside * size, foot + s.forward, height, 2.2 + height * 0.25, s.lean * size, colours, c.random());
    }
}

void crack(canvas& c, double x, double y, double angle, int length, rgba colour, std::uint32_t seed)
{
    // The course bends every 3 steps by up to 1 radian. A crack of 30 forks at steps 5, 14 and 23,
    // to alternating sides; those forks are 10 long and do not fork again, so the recursion ends.
    for (int i = 0; i < length; ++i) {
        const double way = angle + 2 * (speck(i / 3, 0, seed) - 0.5);
        x += std::cos(way);
        y += std::sin(way) * 0.8;
        c.tint(int(x), int(y), with_alpha(colour, 255), colour.a / 255.0);
        if (i % 9 == 5 && length > 10)
            crack(c, x, y, angle + (i % 2 ? 1 : -1), length / 3, colour, seed + std::uint32_t(i));
    }
}

bool keeps_its_light(rgba c)
{
    // Equality is exact, so a lamp whose colour was mixed beforehand is no longer spared.
    const auto has = [c](const ramp& light) { return std::ranges::find(light.steps, c) != light.steps.end(); };
    return c == neon || has(fire) || has(candle);
}

void dull(canvas& c, double share)
{
    constexpr rgba dust = mix(stone[3], khaki[3], 0.5);
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x) {
            const rgba there = c.get(x, y);
            if (keeps_its_light(there))
                continue;
            // At a share of 0.72, white is mixed with 0.76 of dust, a grey of 0.5 with 0.32, and
            // black with 0.04.
            const double light = (0.3 * there.r + 0.59 * there.g + 0.11 * there.b) / 255;
            c.tint(x, y, dust, share * light * (0.55 + 0.45 * light) + 0.04);
        }
}

void warm_above(canvas& c)
{
    constexpr rgba sun = mix(brass[6], linen[6], 0.3), shade = mix(blue[0], violet[1], 0.3);
    constexpr int edge = 2;
    const canvas flat = c;
    const std::uint32_t seed = c.seed() + 91;
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        if (!flat.filled(x, y) || keeps_its_light(flat.get(x, y)))
            return clear;
        for (int up = 1; up <= edge; ++up)
            if (!flat.filled(x, y - up) && flat.filled(x, y + 4))
                return with_alpha(sun, up == 1 ? 110 : 50);
        if (!flat.filled(x - 1, y) && flat.filled(x + 4, y))
            return with_alpha(sun, 60);
        // On a picture 100 px high the shade deepens near rows 62, 80 and 94 at the left side, and
        // about 12 rows higher at the right.
        const double down = double(y) / c.height() + 0.12 * x / c.width() + 0.05 * (hills(x, y, 13, seed) - 0.5);
        return down > 0.94 ? with_alpha(shade, 104)
            : down > 0.8   ? with_alpha(shade, 70)
            : down > 0.62  ? with_alpha(shade, 34)
                           : clear;
    });
}

void streaks(canvas& c, int x, int y, int width, int height, rgba colour, double share, std::uint32_t seed)
{
    for (int i = x; i < x + width; ++i) {
        // Where `hills` is below 0.35 the run is negative and the column stays bare. A run of 10
        // gets 6 rows at the full share and 4 at half.
        const double run = (hills(i, 0, 9, seed) - 0.35) * 1.6 * (0.35 + speck(i / 2, 1, seed)) * height;
        for (int j = 0; j < std::min(int(run), height); ++j)
            c.tint(i, y + j, colour, j < run * 0.6 ? share : share / 2);
    }
}

void shine_of_rain(canvas& c)
{
    const canvas dry = c;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x)
            if (dry.filled(x, y) && !dry.filled(x, y - 1))
                c.tint(x, y, snow[5], 0.6);
}
