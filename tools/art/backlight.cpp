/*
 * Puts light and shadow on shapes that are already drawn, and paints stones, glints and clouds in
 * the same light. A lit edge is mostly found by asking whether the neighbour towards the light is
 * empty. Where a canvas is repainted by such a test, the question goes to a copy made before,
 * since the canvas itself changes pixel by pixel.
 */
#include "backlight.h"

#include <algorithm>

// Each run of filled pixels in a row counts as one round body, with `across` rising from the lit
// side to the other. Without the waver, a run of 10 gets 3 light pixels, 4 untouched and 3 shaded.
void round_off(canvas& part, int side, rgba light, rgba shade)
{
    for (int y = 0; y < part.height(); ++y)
        for (int from = 0, to; from < part.width(); from = to + 1) {
            for (to = from; part.filled(to, y); ++to) {}
            const double waver = 0.14 * (hills(from, y, 5, 14) - 0.5);
            for (int x = from; x < to; ++x) {
                const double across = ((side < 0 ? x - from : to - 1 - x) + 0.5) / (to - from) + waver;
                if (across < 0.27 || across > 0.66)
                    part.tint(x, y, across < 0.27 ? light : shade, across < 0.27 ? 0.42 : 0.55);
            }
        }
}

void stand_against(canvas& thing, const mood& m, const disk_of_light& sun, double middle)
{
    const canvas before = thing;
    const int side = lit_side(sun, middle);
    thing.each(0, 0, wide, tall, [&](int x, int y) {
        if (!before.filled(x, y))
            return clear;
        const rgba own = before.get(x, y);
        const double bright = (own.r + own.g + own.b) / 765.0;
        // Bright colours sink further into the dark: up to a brightness of 0.14 nothing changes,
        // and from about 0.38 on the share stays at 0.58.
        const rgba front = mix(own, m.dark, std::clamp(2.4 * (bright - 0.14), 0.0, 0.58));
        const double far = std::hypot(x - sun.x, y - sun.y) - sun.size;
        const bool faces = !before.filled(x, y - 1) || (!before.filled(x + side, y) && !before.filled(x + side, y - 1));
        const double broken = hills(x, y, 7, 15) > 0.36 ? 1 : 0.5;
        // The distance leaves the rim at full strength up to 11 pixels from the sun's edge and
        // lowers it to 0.3 at 88 and beyond. In front of the sun it is halved.
        return faces ? mix(front, m.rim, 0.9 * broken * (far < 0 ? 0.5 : std::clamp(1.1 - far / 110, 0.3, 1.0))) : front;
    });
}

void broken_stone(canvas& c, const mood& m, spot middle, double half, double high, int side)
{
    const auto plane = [&](const std::vector<spot>& corners, double tone, double moonlight) {
        std::vector<spot> spots;
        for (const spot& corner : corners) {
            // The shift hangs on the corner's own numbers, so a corner shared by several planes
            // moves alike in each and no gap opens between them.
            const double uneven = 0.24 * (speck(int(middle.x + 9 * corner.x), int(9 * corner.y), 47) - 0.5);
            spots.push_back({middle.x + side * half * (corner.x + uneven), middle.y + high * (corner.y + uneven)});
        }
        c.polygon(spots, mix(mix(m.dark, m.haze, tone), m.rim, moonlight));
    };
    plane({{-1.1, 0.3}, {-0.8, -0.7}, {-0.2, -1}, {0.7, -0.8}, {1.05, 0.1}, {0.9, 1.2}, {-0.95, 1.2}}, 0.12, 0);
    plane({{-0.6, -0.1}, {0.5, -0.2}, {1, 0.1}, {0.8, 0.95}, {-0.7, 0.95}}, 0.5, 0);
    plane({{0.5, -0.2}, {0.7, -0.8}, {1.05, 0.1}, {0.8, 0.95}, {0.45, 0.9}}, 0.8, 0.2);
    plane({{-0.8, -0.6}, {-0.2, -1}, {0.7, -0.8}, {0.5, -0.2}, {-0.5, -0.05}}, 0.9, 0.3);
}

void cast_shadow(canvas& ground, const canvas& thing, spot foot, int reach, const disk_of_light& sun, rgba dark)
{
    constexpr double long_as = 0.3;  // the ground is seen from its edge
    // The shadow leans away from the sun: a foot 13 pixels to its right gives 0.5, so 10 rows down
    // the shadow has moved by 5. Through `long_as`, 3 rows further down on the ground look 10
    // pixels further up the thing.
    const double lean = std::clamp((foot.x - sun.x) / 26, -1.2, 1.2);
    for (int down = -1; down < reach; ++down)
        for (int x = 0; x < wide; ++x)
            if (thing.filled(int(std::lround(x - lean * down)), int(foot.y - 2 - down / long_as)))
                ground.tint(x, int(foot.y) + down, dark, 0.75 - 0.02 * down);
}

void against_light(canvas& thing, const mood& m, double dark)
{
    const canvas before = thing;
    thing.each(0, 0, wide, tall, [&](int x, int y) {
        if (!before.filled(x, y))
            return clear;
        const bool edge = !before.filled(x - 1, y) || !before.filled(x, y - 1);
        return edge ? mix(mix(before.get(x, y), m.dark, 0.4), m.rim, 0.55) : mix(before.get(x, y), m.dark, dark);
    });
}

void shine_on(canvas& things, spot lamp, double reach, rgba colour)
{
    const canvas before = things;
    things.each(0, 0, wide, tall, [&](int x, int y) {
        const double u = lamp.x - x, v = lamp.y - y, far = std::hypot(u, v);
        if (!before.filled(x, y) || far > reach)
            return clear;
        // Looks about one pixel towards the lamp; the + 1 prevents a division by zero at the lamp
        // itself.
        const bool faces = !before.filled(x + int(std::lround(1.5 * u / (far + 1))), y + int(std::lround(1.5 * v / (far + 1))));
        const double near = std::min(1.0, (1 - far / reach) * (1.25 + 0.25 * speck(x / 2, y / 2, 8)));
        return with_alpha(colour, int(255 * std::min(0.9, near * (faces ? 0.85 : 0.22))));
    });
}

void glint_on_water(canvas& c, int x, int from, int to, rgba colour)
{
    const auto seed = std::uint32_t(x);
    for (int y = from; y < to; ++y) {
        const double along = double(y - from) / (to - from), reach = 1 + 6 * std::pow(speck(y, 1, seed), 3);
        const double sway = 1.5 * std::sin(y * 0.9 + x) + 2.4 * (speck(y, 3, seed) - 0.5) * (0.4 + along);
        // Halving y keeps or drops rows in pairs, and the limit sinks from 0.9 towards 0.5, which
        // opens more gaps further down.
        if (speck(y / 2, 2, seed) < 0.9 - 0.4 * along)
            c.box(int(std::lround(x + sway - reach)), y, int(std::lround(2 * reach)), 1,
                with_alpha(colour, int(215 * (1 - 0.8 * along))));
    }
}

void flood(canvas& things, spot lamp, double reach, rgba colour, double waver)
{
    things.each(0, 0, wide, tall, [&](int x, int y) {
        const double u = std::abs(lamp.x - x), v = std::abs(lamp.y - y);
        // The largest of the three makes the light an octagon, and the whole number below cuts it
        // into flat steps: a nearness of 0.6 gives int(2.4) = 2 and an alpha of 72.
        const double near = 1 - std::max({u, v, 0.72 * (u + v)}) / reach + waver * (hills(x, y, 19, 18) - 0.5);
        return things.filled(x, y) ? with_alpha(colour, 36 * int(4 * std::clamp(near, 0.0, 1.0))) : clear;
    });
}

void billows(canvas& c, const std::vector<clump>& lumps, spot light, const std::array<rgba, 4>& colours, double base)
{
    canvas shape(wide, tall), heap(wide, tall);
    for (const clump& one : lumps)
        shape.disk(one.x, one.y, one.rx, one.ry, colours[0]);
    heap = shape;
    // Steps are the outer loop, so one lump's colours[1] can't cover another's colours[2].
    for (int step = 1; step < 3; ++step)
        for (const clump& one : lumps) {
            const double u = light.x - one.x, v = light.y - one.y, shift = 0.28 * step / (std::hypot(u, v) + 1);
            heap.disk(one.x + one.rx * u * shift, one.y + one.ry * v * shift, one.rx * (1 - 0.17 * step),
                one.ry * (1 - 0.17 * step), colours[std::size_t(step)]);
        }
    c.each(0, 0, wide, tall, [&](int x, int y) {
        const double u = light.x - x, v = light.y - y, far = std::hypot(u, v) + 1;
        // Only `shape` keeps the true outline: in the second step a disk of 0.66 rx moves by up to
        // nearly 0.56 rx towards the light and can stick out. Around `base` the heap ends in an
        // uneven line.
        if (!shape.filled(x, y) || y > base + 5 * (hills(x, 0, 17, 62) - 0.5) + 2 * hills(x, 0, 5, 62))
            return clear;
        return shape.filled(x + int(std::lround(1.4 * u / far)), y + int(std::lround(1.4 * v / far))) ? heap.get(x, y)
                                                                                                      : colours[3];
    });
}
