/*
 * Draws machine parts straight onto the caller's canvas, back to front, with the light from the
 * upper left. Steps of a ramp carry the shading, and a higher step is lighter. pipe() lays its
 * shadow, then the tube, runs corrode() over it and adds the flanges. corrode() finds seams by
 * comparing the brightness of neighbouring pixels, so a shape has to be finished before it is
 * called.
 */
#include "ironwork.h"

#include "weathering.h"

void cuboid(canvas& c, int x, int foot, int width, int depth, int height, const ramp& colours, int top)
{
    const int edge = foot - height;
    c.box(x, edge - depth, width, depth, mix(colours[top], colours[top - 1], 0.5));
    c.box(x, edge - depth, 1, depth, colours[top]);
    c.box(x, edge - 1, width, 1, colours[top]);
    // With `top` at 5 the front has step 3, its left column 4, its right column and two lowest
    // rows 2, and the lower left corner 3 again. So `top` must be at least 3.
    c.each(x, edge, width, height,
        [&](int i, int j) { return colours[top - 2 + (i == x) - (i == x + width - 1 || j >= foot - 2)]; });
}

void drum(canvas& c, int x, int foot, int width, int height, const ramp& colours)
{
    const double radius = width / 2.0, squash = radius * 0.55, sag = squash / 2;  // it stands flat, so its foot is less round
    // Each column grows upwards from its own base on the curve of the foot: at width 20 the
    // outermost starts at foot - 2, the middle one at foot - 1. The hoops are counted from that
    // base too, so they bend with it.
    for (int i = 0; i < width; ++i) {
        const double across = (i + 0.5 - radius) / radius, bulge = sag * std::sqrt(1 - across * across);
        const int step = across < -0.75 ? 3 : across < -0.15 ? 4 : across < 0.5 ? 3 : 2, base = int(foot - sag + bulge);
        for (int up = 0; up < height + int(sag); ++up)
            c.set(x + i, base - up, colours[step - (up == 0 || up == height / 3 || up == height * 2 / 3)]);
    }
    c.disk(x + radius, foot - squash - height + 1, radius, squash, colours[5]);
    c.disk(x + radius, foot - squash - height + 1, radius - 1, squash - 1, colours[3]);
}

void pipe(canvas& c, int x, int y, int to_x, int to_y, int bore, const ramp& colours)
{
    constexpr int flanges_apart = 44;
    const bool upright = x == to_x;
    const int left = std::min(x, to_x), top = std::min(y, to_y);
    const int width = std::abs(to_x - x) + bore, height = std::abs(to_y - y) + bore;
    for (int j = 0; j < height; ++j)
        for (int i = 0; i < width; ++i)
            c.tint(left + i + 2, top + j + 2, ink, 0.5);
    c.tube(left, top, width, height, colours, 1, 5, upright);
    corrode(c, left, top, width, height, 0.3);
    // Flanges come after the rust, so they get none and aren't taken for seams. A pipe 100 px long
    // has them at 22 and 66; one of 30 px or less has none.
    for (int along = flanges_apart / 2; along < std::max(width, height) - 8; along += flanges_apart)
        if (upright)
            c.tube(left - 1, top + along, bore + 2, 3, steel, 1, 5, true);
        else
            c.tube(left + along, top - 1, 3, bore + 2, steel, 1, 5, false);
}

void wheel_valve(canvas& c, double x, double y, double radius, const ramp& colours)
{
    for (const int lift : {0, 1})
        c.each(int(x - radius) - 1, int(y - radius) - 1, int(2 * radius) + 4, int(2 * radius) + 4, [&](int i, int j) {
            // The first pass is the shadow, one pixel right and down; the second is the wheel
            // itself. Spokes need whole numbers for x and y, as u and v must hit 0 exactly.
            const double u = i - x - 1 + lift, v = j - y - 1 + lift, far = std::hypot(u, v);
            const bool iron = far <= radius && (far > radius * 0.72 || u == 0 || v == 0);
            return !iron ? clear : lift ? colours[u + v < 0 ? 5 : 3] : ink;
        });
}

void gauge(canvas& c, int x, int y)
{
    c.disk(x, y, 3.4, 3.4, steel[1]);
    c.disk(x, y, 2.4, 2.4, linen[6]);
    c.line(x - 1, y, x, y - 2, crimson[4]);
}

void rivets(canvas& c, int x, int y, int width, int height, const ramp& colours)
{
    for (int j = 0; j < height; ++j)
        for (int i = 0; i < width; ++i)
            if (((j == 0 || j == height - 1) && i % 5 == 0) || ((i == 0 || i == width - 1) && j % 5 == 0)) {
                c.set(x + i, y + j, colours[5]);
                c.set(x + i, y + j + 1, colours[1]);
            }
}

void hazard_stripes(canvas& c, int x, int y, int width, int height, int alpha)
{
    c.each(x, y, width, height, [&](int i, int j) {
        return with_alpha((i + j) % 10 < 5 ? brass[4] : stone[1], clouds(i, j, 8, 90) < 0.34 ? alpha / 3 : alpha);
    });
}

void corrode(canvas& c, int x, int y, int width, int height, double share)
{
    constexpr int slat = 8, sheet = 30;  // seams closer than that are slats; so far apart are bolts where there is no seam
    // Light is read from this copy; otherwise fresh rust would count as a seam and start more
    // rust.
    const canvas sound = c;
    const auto light_at = [&](int i, int j) { return sound.filled(i, j) ? sound.get(i, j).g : -99; };
    const auto eat = [&](int i, int j, int tone) {
        const int light = light_at(i, j), step = light > 130 ? 4 : light > 70 ? 3 : 2;
        c.tint(i, j, rust[tone > 2 ? step - 1 : step], std::array{0.0, 0.34, 0.62, 0.85}[std::size_t(tone)]);
    };
    for (int i = x; i < x + width; ++i) {
        int run = 0, length = 0, plain = slat;  // how far the streak has come, how far it gets, and px since the last seam
        for (int j = y; j < y + height; ++j) {
            const int light = light_at(i, j);
            if (light < 0) {
                length = 0;
                plain = slat;
                continue;
            }
            const bool upper_edge = !sound.filled(i, j - 1);
            if (clouds(i, j, 18, c.seed() + 92) > 0.5)  // the sun has bleached it
                c.tint(i, j, stone[light > 70 ? 5 : 3], 0.13);
            if (upper_edge)
                c.tint(i, j, linen[5], 0.22);
            // After a gap `plain` equals `slat`, so an upper edge may start a streak at once. The
            // second side of a thin dark line is a seam too, but `above` is then too small.
            const bool seam = upper_edge || std::abs(light - light_at(i, j - 1)) > 22 || plain == sheet;
            const int above = std::exchange(plain, seam ? 0 : plain + 1);
            if (seam && above >= slat) {
                const double wet = hills(i, j, 6, c.seed() + 91) - 0.72 + 0.5 * share;
                // Halving i + j gives pairs of columns the same length. With share 0.3, hills 0.9
                // and speck 0.5, wet is 0.33 and the streak gets 13 px; it replaces an older one
                // only if it outlasts what is left of that.
                const int reach = int(wet * 62 * (0.15 + speck((i + j) / 2, j, c.seed())));
                if (reach > std::max(3, length - run)) {
                    run = 0;
                    length = reach;
                }
            }
            if (run < length)
                eat(i, j, run < 2 && length > 6 ? 3 : run < length / 2 ? 2 : 1);
            ++run;
            // With share 0.3 and hills 0.9 this is 4: the tones from the edge upwards are then 3,
            // 2, 1, 1.
            const int damp = int((hills(i, 0, 5, c.seed() + 93) - 0.5 + share * 0.6) * 7);
            for (int up = 0; up < damp; ++up)  // it also rises from the lower edge
                if (!sound.filled(i, j + up + 1)) {
                    eat(i, j, up == 0 ? 3 : up < damp / 2 ? 2 : 1);
                    break;
                }
        }
    }
}
