/*
 * Paints a small pond from bands of distance to a ragged ellipse, and mirrors in water what a
 * canvas already shows above it. For the mirror, the things must have been drawn before the call.
 */
#include "pond.h"

namespace pond {

rgba mud(int x, int y, double outside)
{
    const bool is_damp = outside > 2.5 + 2 * hills(x, y, 5, 49);
    const double gleam = clouds(x, y * 2, 8, 43);
    return is_damp ? damp_soil : gleam > 0.68 ? mix(wet_mud, water[4], 0.45) : wet_mud;
}

void paint(canvas& c, double x, double y, double rx, double ry, std::uint32_t seed)
{
    const double below = std::min(2.0, ry / 5);  // the water lies that much lower than the land
    // Roughly px from the edge: above 0 on land, below 0 in the pond. Neither radius may be 0.
    const auto outside = [&](double i, double j) {
        return (std::hypot((i - x) / rx, (j - y) / ry) - 1 + 0.9 * (clouds(i, j * 1.4, 14, seed) - 0.5)) * ry;
    };
    c.each(int(x - rx * 1.7), int(y - ry * 1.7), int(rx * 3.4), int(ry * 3.4), [&](int i, int j) {
        // Measuring the water from a little further up leaves a strip of bank along the far edge;
        // at the near edge the same shift hides it.
        const double land = outside(i, j), water_side = outside(i, j - below);
        if (land > 0)
            return land < 0.4 * ry * hills(i, j, 5, 48) ? mud(i, j, land) : clear;
        if (water_side > -0.4 * below)
            return bank_face;
        if (water_side > -1.2 * below)
            return shallows;
        // Noise squeezed in height and stretched in width gives flat streaks. They come before the
        // depth, so they cross deep water too.
        const double reflection = clouds(i * 0.4, j * 2.0, 9, seed + 1);
        if (water_side < -4 && reflection > 0.56)
            return speck(i / 4, j, seed) < 0.06 ? mix(sky, glint, 0.3) : mix(murk, sky, reflection > 0.64 ? 0.45 : 0.22);
        return water_side < -0.55 * ry ? deep : murk;
    });
}

void mirror(canvas& c, int waterline, rgba light, rgba dark)
{
    const canvas above = c;
    for (int y = waterline; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x) {
            const int down = y - waterline, aside = int(std::lround(1.4 * std::sin(y * 1.7)));
            // Three rows up for two down: at 4 rows below the waterline it reads 7 above it, so
            // the image is two thirds as tall.
            const rgba there = above.get(x + aside, waterline - 1 - down * 3 / 2);
            const double share = 0.62 - 0.02 * down;
            c.set(x, y,
                there.a > 127 && speck(x / 7, y, c.seed()) > 0.02 * down ? with_alpha(mix(there, dark, 0.6), int(255 * share))
                                                                         : clear);
        }
    // The row just above the water decides, with one px to either side, so a ring reaches slightly
    // beyond what it surrounds.
    for (int x = 1; x < c.width() - 1; ++x)
        if (above.filled(x, waterline - 1) || above.filled(x - 1, waterline - 1) || above.filled(x + 1, waterline - 1)) {
            if (speck(x / 4, 2, c.seed()) < 0.75)
                c.set(x, waterline, light);
            if (speck(x / 5, 1, c.seed()) < 0.4)
                c.set(x, waterline + 3, with_alpha(light, 150));
        }
}

}
