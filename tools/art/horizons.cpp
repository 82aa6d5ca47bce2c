/*
 * Paints landscapes in layers, from the sky through ridges, fog and ruins to the rock and the
 * person in front. Functions draw straight onto the canvas they are given, and `forest`, `ground`
 * and `outcrop` fill everything down to its lower edge, so they have to be called from far to
 * near. Shapes vary through `speck` and `hills`, which take a position and a seed: the same
 * arguments repeat the same picture, and another seed gives another ridge. Soft light goes through
 * `veil`, which turns a strength into a few dithered steps of alpha.
 */
#include "horizons.h"

#include "growth.h"
#include "weathering.h"

#include <tuple>

// Six tiers, each widening from 55% of the cone to its full width. At a height of 60, half the
// width is about 6.9 in row 29 and drops to 4.1 in row 30, where the next tier begins, before
// `speck` frays it.
void fir(canvas& c, double x, double foot, double height, rgba colour, std::uint32_t seed)
{
    for (int y = 0; y < int(height); ++y) {
        const double t = y / height, tier = std::fmod(t * 6, 1);
        const double half = (0.6 + t * height * 0.23) * (0.55 + 0.45 * tier) + (speck(y, int(x), seed) - 0.5) * 1.6;
        c.box(int(x - half), int(foot - height) + y, std::max(1, int(half * 2)), 1, colour);
    }
}

void sky(canvas& c, const mood& m, double sun_x, double sun_y, double size, rgba sun)
{
    c.each(0, 0, wide, tall, [&](int x, int y) {
        // A position among the five colours: 0 in the top row, 2 in row 95, 4 from row 190 down.
        // Clouds and the glow of the sun only shift this position, so they never bring in a colour
        // from outside the mood.
        double at = std::min(1.0, y / 190.0) * 4;
        at += 0.9 * (hills(x * 0.35, y * 1.6, 22, 3) - 0.5) + 0.35 * (hills(x * 0.5, y * 2.2, 8, 4) - 0.5);  // long clouds
        const double far = std::hypot(x - sun_x, (y - sun_y) * 1.2);
        at += 1.5 * std::max(0.0, 1 - far / (size * 5));
        // Stays below 4, so `low` is at most 3 and `low + 1` is still a valid index.
        const double step = std::clamp(at, 0.0, 3.999);
        const int low = int(step);
        // Quarter steps with a dithered border: 0.6 of the way gives 0.5 where `dither` is 0.5,
        // but 0.75 where it is 0.8.
        return mix(m.sky[std::size_t(low)], m.sky[std::size_t(low) + 1], std::floor((step - low) * 4 + dither(x, y) * 0.9) / 4);
    });
    c.disk(sun_x, sun_y, size, size, sun);
    c.each(0, 0, wide, tall, [&](int x, int y) {  // thin clouds before it
        return std::hypot(x - sun_x, y - sun_y) < size && hills(x * 0.3, y * 2.6, 9, 5) > 0.68 ? mix(sun, m.sky[3], 0.4) : clear;
    });
}

void forest(canvas& c, int horizon, double size, rgba colour, std::uint32_t seed, double gap)
{
    // Trees below take their feet from the same `hills` call as this edge, plus 4 px, so they are
    // rooted in the ridge. Change both together.
    c.each(0, 0, wide, tall, [&](int x, int y) { return y > horizon + 8 * (hills(x, 0, 70, seed) - 0.5) ? colour : clear; });
    // `size` and `gap` must be above zero, or `x` never gets past the right edge.
    for (double x = -10; x < wide + 10; x += size * 0.28 * gap * (0.6 + speck(int(x), 1, seed)))
        fir(c, x, horizon + 8 * (hills(x, 0, 70, seed) - 0.5) + 4, size * (0.55 + 0.7 * speck(int(x), 2, seed)), colour, seed);
}

// With `most` = 135, a strength of 0.5 gives 3 of 6 steps, an alpha of 67; at 0.55 the pixels with
// a `dither` from 0.7 up already get 90. Strengths outside 0 to 1 are clamped, so callers may pass
// negative ones.
rgba veil(rgba colour, int most, double strength, int x, int y)
{
    constexpr int steps = 6;
    return with_alpha(colour, int(most * std::floor(std::clamp(strength, 0.0, 1.0) * steps + dither(x, y)) / steps));
}

void fog(canvas& c, int from, int to, rgba colour, std::uint32_t seed)
{
    c.each(0, from, wide, to - from, [&](int x, int y) {
        // The sine is zero at both borders, so the band has no hard edge. `to` must be greater
        // than `from`.
        const double t = double(y - from) / (to - from),
                     thick = std::sin(t * 3.1416) * (0.35 + 0.9 * hills(x * 0.3, y, 18, seed));
        return veil(colour, 135, thick - 0.1, x, y);
    });
}

// --- what stands on the horizon

void cooling_tower(canvas& c, double x, double foot, double height, rgba colour, rgba edge)
{
    for (int y = 0; y < int(height); ++y) {
        // The waist is 30% of the way down. A tower 100 high is 20 wide to either side there,
        // about 24 at the top and nearly 35 at the foot.
        const double t = y / height, half = height * (0.2 + 0.15 * std::pow(std::abs(t - 0.3) / 0.7, 1.6));
        c.each(int(x - half), int(foot - height) + y, int(half * 2), 1, [&](int i, int j) {  // round
            const double across = (i + 0.5 - x) / half, step = std::floor((across + 1) * 4 + dither(i, j)) / 4;
            return step < 0.75 ? mix(edge, colour, 0.25 + step) : mix(colour, ink, (step - 0.75) * 0.3);
        });
    }
}

void lit_block(canvas& c, int x, int foot, int width, int height, rgba colour, rgba edge, rgba window, std::uint32_t seed)
{
    // The looks of a house depend on `x` and `seed` alone; moving it by a pixel may ruin it or
    // mend it.
    const double ruin = speck(x, 3, seed) < 0.45 ? height * 0.35 * speck(x, 4, seed) : 0;
    const bool from_left = speck(x, 5, seed) < 0.5;
    for (int i = 0; i < width; ++i) {
        const double inwards = from_left ? double(i) / width : 1 - double(i) / width;
        // The loss is greatest at the broken side and, but for the ragged noise, ends 62.5% of the
        // way across, where 1.6 * `inwards` reaches 1.
        const int gone = int(std::max(0.0, ruin * (1 - 1.6 * inwards) + (ruin > 0 ? 7 * (hills(i, x, 3, seed) - 0.5) : 0)));
        c.box(x + i, foot - height + gone, 1, height - gone, i ? colour : edge);
    }
    // A pane needs the colour of the wall under both its columns, so none hangs in the air where
    // the corner is gone. This is why the wall is painted first. Fates below 0.45 make a pane,
    // those below 0.018 a lit one.
    for (int j = foot - height + 4; j < foot - 4; j += 5)
        for (int i = x + 3; i < x + width - 3; i += 4)
            if (const double fate = speck(i, j, seed); c.get(i, j) == colour && c.get(i + 1, j) == colour && fate < 0.45)
                c.box(i, j, 2, 2, fate < 0.018 ? window : mix(colour, ink, 0.35));
    // Only an unbroken house can carry a mast, since the middle of a ruined roof may be missing.
    if (ruin == 0 && speck(x, 0, seed) < 0.5) {
        c.box(x + width / 2, foot - height - 9, 1, 9, colour);
        c.set(x + width / 2, foot - height - 10, crimson[5]);
    }
}

// Overlapping puffs add up to a denser plume. The last is 60 px to the right of the first and 65
// px higher, apart from the wobble, and 5.5 times as wide.
void smoke(canvas& c, double x, double y, double size, rgba colour, std::uint32_t seed)
{
    for (int i = 0; i < 26; ++i)
        c.disk(x + i * 2.4 + 7 * (hills(i, 0, 4, seed) - 0.5), y - i * 2.6, size * (0.5 + i * 0.09), size * (0.4 + i * 0.07),
            with_alpha(colour, 70));
}

void lighthouse(canvas& c, const mood& m, int x)
{
    for (int y = 40; y < 180; ++y) {
        // Whole-number division moves the left side at rows 48, 72, 96 and the right side at 60,
        // 84, 108, so the tower never jumps by two pixels at once.
        const int left = x - 6 - y / 24, width = 12 + y / 24 + (y + 12) / 24;  // its sides widen in turn
        const rgba paint_coat = mix((y / 22) % 2 ? linen[3] : crimson[3], m.dark, 0.35);
        c.each(left, y, width, 1, [&](int i, int) {  // round: lit on the left, dark on the right
            const double across = (i - left + 0.5) / width, shade = std::floor(across * 5 + dither(i, y) * 0.8) / 5;
            return shade < 0.25 ? mix(paint_coat, m.rim, 0.28 - shade * 0.5) : mix(paint_coat, m.dark, (shade - 0.25) * 0.9);
        });
    }
    for (const int y : {84, 128})
        c.box(x - 2, y, 3, 6, m.dark);
    c.box(x - 12, 40, 24, 2, m.dark);  // the gallery and its rail
    c.box(x - 12, 36, 24, 1, m.dark);
    c.box(x - 8, 26, 16, 14, lamp[6]);
    for (const int i : {-8, -3, 2, 7})
        c.box(x + i, 26, 1, 14, mix(m.dark, lamp[3], 0.3));
    // `x` is an int, and braces refuse to narrow it to a double; adding 12.0 or 0.0 makes it one.
    c.polygon({{x - 12.0, 27}, {x + 0.0, 16}, {x + 12.0, 27}}, m.dark);
}

void lighthouse_beam(canvas& c, int x, int way)
{
    // The axis starts in row 33, the middle of the lamp, and sinks by 5 px per 100 while the beam
    // spreads by 11 to either side. Even 480 px away it ends near row 110, so 120 rows are enough.
    // The light is gone at 400 px.
    c.each(way < 0 ? 0 : x, 0, way < 0 ? x : wide - x, 120, [=](int i, int j) {
        const double far = std::abs(x - i), spread = far * 0.11, aside = std::abs(j - 33 - far * 0.05) / std::max(spread, 0.5);
        return aside < 1 ? veil(lamp[6], 90, (1 - aside * aside) * (1 - far / 400), i, j) : clear;
    });
}

void crystal_beam(canvas& c, int middle, int foot)
{
    c.each(0, 0, wide, foot, [=](int x, int y) {
        // Negative inside the core, which is 5 px to either side at the foot and widens by 3 per
        // 100 rows. Outside it the glow fades within about 13 px.
        const double beam = std::abs(x - middle) - 5 - (foot - y) * 0.03;
        return beam < 0 ? with_alpha(violet[5], 110) : veil(violet[5], 95, 0.9 - beam / 14, x, y);
    });
}

void lattice_mast(canvas& c, double x, double foot, double height, rgba colour)
{
    for (const int side : {-1, 1})
        c.line(x + side, foot - height, x + side * height * 0.1, foot, colour);
    // Braces cross from one leg to the other, at heights 4, 8.6, 14 and so on; `std::min` lets the
    // last pair end exactly at the foot.
    for (double y = 4, next; y < height; y = next) {  // the wider, the longer its braces
        next = std::min(height, y * 1.16 + 4);
        for (const int side : {-1, 1})
            c.line(x - side * y * 0.1, foot - height + y, x + side * next * 0.1, foot - height + next, colour);
    }
    c.box(int(x), int(foot - height) - 2, 1, 2, crimson[5]);
}

// --- the foreground

void ground(canvas& c, int top, rgba colour, rgba edge, std::uint32_t seed)
{
    for (int x = 0; x < wide; ++x) {
        const int y = top + int(12 * (hills(x, 0, 60, seed) - 0.5));
        c.box(x, y, 1, tall - y, colour);
        const int blade = int(speck(x, 0, seed) * 7);
        c.box(x, y - blade, 1, blade, colour);
        if (speck(x, 1, seed) < 0.25)
            c.set(x, y - blade, edge);
    }
}

// Corners are shares of `size`, across from the middle and up from the feet; the hood ends at
// 1.06. The figure is always built with its light on the right and mirrored at the end if needed.
void wanderer(canvas& c, double x, double foot, double size, rgba dark, rgba glow, bool rifle, bool from_left)
{
    canvas figure(wide, tall);
    const auto at = [&](double u, double v) { return spot{x + u * size, foot - v * size}; };
    const auto part = [&](std::initializer_list<std::pair<double, double>> corners, rgba colour) {
        std::vector<spot> spots;
        for (const auto& [u, v] : corners)
            spots.push_back(at(u, v));
        figure.polygon(spots, colour);
    };
    part({{-0.13, 0.2}, {-0.02, 0.2}, {-0.03, 0.03}, {-0.02, 0}, {-0.16, 0}, {-0.13, 0.05}}, dark);  // boots
    part({{0.02, 0.2}, {0.12, 0.2}, {0.13, 0.05}, {0.17, 0}, {0.04, 0}, {0.04, 0.05}}, dark);
    part({{-0.08, 0.87}, {0.08, 0.87}, {0.17, 0.82}, {0.21, 0.72}, {0.23, 0.55}, {0.19, 0.44}, {0.17, 0.42}, {0.2, 0.22},
             {0.13, 0.19}, {0.04, 0.15}, {-0.05, 0.18}, {-0.13, 0.15}, {-0.2, 0.2}, {-0.17, 0.42}, {-0.19, 0.44}, {-0.23, 0.55},
             {-0.21, 0.72}, {-0.17, 0.82}},
        dark);  // a long coat, the hands in its pockets
    part({{-0.13, 0.82}, {-0.115, 0.93}, {-0.07, 1.02}, {0.0, 1.06}, {0.06, 1.03}, {0.11, 0.94}, {0.13, 0.82}}, dark);
    const canvas body = figure;
    const rgba soft = mix(dark, glow, 0.45);
    // In each row the outermost filled pixel on the right gets the full glow, the next a softer
    // one, the third only here and there. In an empty row the search stops at column 0, which
    // isn't filled, and nothing is drawn.
    for (int j = 0; j < tall; ++j) {
        int edge = wide - 1;
        while (edge > 0 && !body.filled(edge, j))
            --edge;
        for (int i = edge; i > edge - 3 && body.filled(i, j); --i)
            if (i == edge || i == edge - 1 || dither(i, j) < 0.4)
                figure.set(i, j,
                    j > foot - size * 0.16 ? mix(dark, glow, 0.2)
                        : i == edge        ? glow
                                           : soft);  // boots stand in the grass
    }
    // Pack, blanket and rifle come after the rim light, or the search for the edge could find them
    // instead of the coat.
    const rgba pack = mix(dark, glow, 0.12), seam = mix(dark, glow, 0.3), fold = mix(dark, glow, 0.2);
    part({{-0.11, 0.82}, {0.11, 0.82}, {0.13, 0.76}, {0.125, 0.52}, {0.1, 0.49}, {-0.1, 0.49}, {-0.125, 0.52}, {-0.13, 0.76}},
        pack);
    part({{-0.13, 0.87}, {0.13, 0.87}, {0.145, 0.84}, {0.13, 0.8}, {-0.13, 0.8}, {-0.145, 0.84}}, fold);
    figure.line(at(-0.12, 0.7).x, at(-0.12, 0.7).y, at(0.12, 0.7).x, at(0.12, 0.7).y, seam);
    part({{-0.06, 0.66}, {0.06, 0.66}, {0.06, 0.55}, {-0.06, 0.55}}, fold);
    if (rifle) {
        const spot stock = at(0.2, 0.36), breech = at(0.02, 0.68), muzzle = at(-0.2, 1.08);
        figure.line(stock.x, stock.y, breech.x, breech.y, mix(dark, wood[4], 0.6), std::max(2, int(size / 24)));
        figure.line(breech.x, breech.y, muzzle.x, muzzle.y, mix(dark, steel[5], 0.55), size > 60 ? 2 : 1);
        figure.line(
            breech.x - size * 0.02, breech.y, breech.x - size * 0.07, breech.y + size * 0.09, mix(dark, steel[4], 0.5), 2);
    }
    // Mirrors around `x`, not around the canvas: with `x` = 100 the offset is -280, and column 110
    // lands on 89. The rifle changes sides as well.
    if (from_left)
        c.draw(figure, int(2 * x) - wide, 0, true);
    else
        c.draw(figure, 0, 0);
}

void outcrop(canvas& c, const mood& m, int middle, int half_width)
{
    for (int x = 0; x < wide; ++x) {
        // Zero across the flat top, where a figure stands. Beyond it the rock falls by 0.55 per
        // pixel, and its roughness grows over the first 14 px, so there is no step at the rim: 20
        // px out, with `hills` at 0.5, the surface is 24 px below `lookout`.
        const int beyond = std::max(0, std::abs(x - middle) - half_width);
        const int top =
            lookout - 2 + int(beyond * 0.55 + std::min(beyond, 14) * 2 * hills(x, 0, 11, 24) + 2 * hills(x, 0, 5, 25));
        c.each(x, top, 1, tall - top, [&](int, int y) {
            const facet f = facet_at(x, y, 24, 15, 26);
            const double lit = y == top        ? 0.4 * std::max(0.0, 1 - (y - lookout) / 36.0)
                : f.edge > 0.1 && f.dy < -0.15 ? 0.11 * std::max(0.0, 1 - (y - lookout) / 70.0)
                                               : 0;
            return mix(m.dark, m.rim, lit);
        });
        // From -4 to 4, and only positive lengths are drawn, so fewer than half of the columns
        // bear grass.
        if (const int blade = int(speck(x, 0, 27) * 9) - 4; blade > 0)
            c.box(x, top - blade, 1, blade, m.dark);
    }
}

void fire_light(canvas& c, double x, double y, double radius, rgba colour)
{
    c.each(0, 0, wide, tall, [&](int i, int j) {
        // Squared below, so the light drops quickly: halfway out its strength is 0.3. The factor
        // 1.3 flattens the circle.
        const double t = 1 - std::hypot(i - x, (j - y) * 1.3) / radius;
        return t > 0 ? veil(colour, 105, t * t * 1.2, i, j) : clear;
    });
}

void frame_of_trees(canvas& c, rgba dark, rgba rim)
{
    for (const auto& [x, width, lean] : {std::tuple{14.0, 22, 8.0}, {462.0, 18, -6.0}, {440.0, 8, 3.0}}) {
        for (int y = 0; y < tall; ++y) {
            // The lean is full in row 0 and gone in row 270, so `x` is the middle of the trunk at
            // its foot. 270 and 240 stand for the height and half the width of the canvas here,
            // and must follow them.
            const int left = int(x + lean * (1 - y / 270.0) - width / 2.0 * (0.7 + 0.3 * y / 270.0)),
                      w = int(width * (0.7 + 0.3 * y / 270.0));
            c.box(left, y, w, 1, dark);
            if (speck(int(x), y / 5, 7) < 0.55)
                c.set(x < 240 ? left + w - 1 : left, y, rim);
        }
        // Boughs sag under their needles, the lower ones reach farther.
        const double way = x < 240 ? 1 : -1;
        const auto seed = std::uint32_t(x);
        for (double y = -12 + 10 * speck(0, 3, seed); y < 150; y += 17 + 16 * speck(int(y), 4, seed)) {
            const double length = (30 + y * 0.3) * (0.6 + 0.7 * speck(int(y), 5, seed)), sag = 6 + 12 * speck(int(y), 6, seed);
            for (int i = 0; i < int(length); ++i) {
                // Lowest at 0.8 of its length, after which the tip lifts a little.
                const double along = i / length, bough = y + sag * (1.6 * along - along * along);
                const double tuft = (11 - 8 * along) * (0.35 + 0.9 * hills(i, y, 3.1, seed));
                c.box(int(x + way * (i + width * 0.3)), int(bough), 1, 2 + int(tuft), dark);
            }
        }
    }
}

// Each fog lies over the ridge before it, and the nearer ridge then covers the lower part of the
// first fog. That order makes the depth.
void far_hills(canvas& c, const mood& m, int horizon)
{
    forest(c, horizon, 20, mix(m.haze, m.sky[3], 0.35), 11);
    fog(c, horizon - 14, horizon + 22, m.haze, 12);
    forest(c, horizon + 16, 34, mix(m.haze, m.dark, 0.45), 13);
    fog(c, horizon + 4, horizon + 40, m.haze, 14);
}

void near_trees(canvas& c, const mood& m, int top)
{
    forest(c, top, 64, mix(m.haze, m.dark, 0.82), 15, 2.6);
    ground(c, top + 22, m.dark, mix(m.dark, m.rim, 0.45), 16);
}

// The rock comes first, since it would hide the boots. Its flat top reaches 22 px to either side,
// the coat only about 13.
void watcher(canvas& c, const mood& m, int x, bool lit_from_left)
{
    outcrop(c, m, x, 22);
    wanderer(c, x, lookout, 58, m.dark, mix(m.rim, m.dark, 0.2), true, lit_from_left);
}

void skyline(canvas& c, const mood& m, double tallest)
{
    // From the farthest row of houses to the nearest, each darker and on average 14 px taller. The
    // fog at the end hides their feet in row 212.
    for (int layer = 0; layer < 3; ++layer)
        for (int i = 0, x = -8 - layer * 9; x < wide; ++i) {
            const int width = 22 + int(speck(i, layer, 31) * 26);
            const int height = 46 + layer * 14 + int(speck(i, layer, 32) * tallest);
            lit_block(c, x, 212, width, height, mix(m.haze, m.dark, 0.25 + layer * 0.28),
                mix(mix(m.haze, m.dark, layer * 0.28), m.rim, 0.35), layer == 2 ? fire[5] : fire[4], 33 + std::uint32_t(layer));
            x += width + int(speck(i, layer, 34) * 8);
        }
    fog(c, 150, 214, m.haze, 35);
}

void darken_corners(canvas& c)
{
    c.each(0, 0, wide, tall, [](int x, int y) {
        // Nothing changes within 0.75 of this ellipse. In the upper corners `far` is about 1.07, a
        // strength of 0.55, so they get an alpha of 75 or 100 and not the full 150.
        const double far = std::hypot((x - 240) / 290.0, (y - 130) / 190.0);
        return far > 0.75 ? veil(ink, 150, (far - 0.75) * 1.7, x, y) : clear;
    });
}
