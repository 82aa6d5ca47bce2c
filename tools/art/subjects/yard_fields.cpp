// What one remembers a yard of the works by, half as wide as a view: spilled grain and seeds that have sprouted, oil that
// shimmers, and a painted whale.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>

namespace yard_fields {

namespace {

constexpr rgba wet_soil = mix(mix(earth[1], moss[2], 0.4), stone[1], 0.2),
               soil = mix(mix(earth[2], moss[3], 0.45), stone[2], 0.15);

// How far a place lies from the edge of what has run out: 1 in the middle, below 0 beyond the edge.
double inside(const canvas& c, int x, int y, double ragged = 1)
{
    const double across = (x + 0.5) * 2 / c.width() - 1, down = (y + 0.5) * 2 / c.height() - 1;
    const double bays = 1.1 * (clouds(x, y * 1.3, 48, c.seed()) - 0.5) + 0.3 * ragged * (hills(x, y, 6, c.seed() + 1) - 0.5);
    // The noise that makes the bays fades out over the last quarter of the way to the border. At
    // the middle of a side the value is about 0.9 - 1 = -0.1 whatever the seed, so the border
    // never cuts the shape off straight.
    return 0.9 - std::hypot(across, down) + bays * std::min(1.0, 4 * (1 - std::max(std::abs(across), std::abs(down))));
}

// Somebody still drives through it: two ruts that bend.
double from_ruts(const canvas& c, int x, int y)
{
    constexpr double bend = 210, gauge = 9;
    // `out` is the distance from a circle of radius 210 through (0.62 w, 0.5 h), and the ruts lie
    // 9 px to either side of it. On the circle itself the result is 9, in the middle of a rut 0.
    const double out = std::hypot(x - c.width() * 0.62, y - c.height() * 0.5 - bend) - bend;
    return std::abs(std::abs(out) - gauge);
}

// Plants stand in rows, the nearer ones before the others. Wind runs over them in bright waves.
struct crop {
    ramp blades, ears;
    int tall;
    std::array<ramp, 2> petals;
    double in_flower;
};
const std::array<crop, 2> crops{{
    {faded(birch, khaki, 0.45), faded(faded(brass, khaki, 0.4), birch, 0.15), 8, {crimson, blue}, 0.4},
    {faded(moss, birch, 0.3), faded(moss, birch, 0.45), 5, {blue, crimson}, 1.8},
}};

void blossom(canvas& c, int x, int y, const ramp& petals, bool is_large)
{
    c.box(x - 1, y, 3, 2, petals[4]);
    c.box(x - 1, y - 1, is_large ? 3 : 2, 1, petals[5]);
    c.set(x + 1, y + 1, petals[3]);
    c.set(x, y, petals[2]);
}

void sprouted(canvas& c, int kind)
{
    const crop& own = crops[std::size_t(kind)];
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double in = inside(c, x, y, 1.6);
        if (in < 0)
            return in > -0.1 && speck(x / 2, y, c.seed() + 2) < 0.3 ? soil : clear;
        if (in > 0.1 && from_ruts(c, x, y) > 4)
            return mix(own.blades[2], own.blades[3], 0.5);
        // Just below the upper edge the soil is wet and dark. The test must use the same 1.6 as
        // `in`, or this rim would leave the edge.
        return inside(c, x - 1, y - 2, 1.6) < 0 ? wet_soil : hills(x, y, 5, c.seed() + 3) > 0.6 ? soil : mix(soil, wet_soil, 0.5);
    });
    // Rows go downwards, so that nearer plants cover those behind. The first is at 10, as the
    // tallest plant takes 8 px and 2 more for its ear, which just reaches row 0.
    for (int row = 10; row < c.height(); row += 3)
        for (int column = 2 + row / 3 % 2; column < c.width() - 3; column += 2) {
            const int x = column + int(2 * speck(column, row, c.seed() + 10)),
                      y = row + int(2 * speck(row, column, c.seed() + 11));
            const double in = inside(c, x, y), rut = from_ruts(c, x, y);
            if (in < 0.06 + 0.1 * speck(x, y, c.seed() + 4) || rut < 3.5 + hills(x, y, 7, c.seed() + 5))
                continue;
            const double wave = hills(x * 0.8 + y, y * 1.4 - x * 0.3, 17, c.seed() + 6);
            const int light = wave > 0.6 ? 1 : wave < 0.34 ? -1 : 0;
            // Plants are lower near the edge: with `in` at 0.1 a crop of 8 gives int(8 * 0.69) =
            // 5, less 0 or 1. From about 0.23 inwards they may reach full height, and none is
            // lower than 2.
            const int tall = std::max(2, int(own.tall * std::min(1.0, 0.45 + 2.4 * in)) - int(2 * speck(x, y, c.seed() + 7)));
            c.box(x, y - tall, 1, tall, own.blades[3 + light]);
            c.set(x, y - 1, own.blades[2]);
            c.box(x, y - tall - 2, 1 + column / 2 % 2, 3, own.ears[4 + light]);
            if (light > 0)
                c.set(x, y - tall - 2, own.ears[6]);
            // Flowers stand in patches, with none where `patch` is 0.35 or less. At 0.6 the limit
            // is 0.4 * 0.25 = 0.1 for the first crop and 0.45 for the second. Above 0.62 the
            // second colour takes over.
            const double patch = hills(x, y * 1.5, 13, c.seed() + 8);
            if (speck(x, y, c.seed() + 9) < own.in_flower * std::max(0.0, patch - 0.35))
                blossom(c, x, y - tall - 1, own.petals[patch > 0.62], speck(y, x, c.seed()) < 0.5);
        }
}

// Oil on rain: it mirrors the sky, and its skin shines in bands that follow the shore.
void shimmering_oil(canvas& c, int)
{
    constexpr rgba dark = mix(stone[1], blue[1], 0.5), sky = mix(mix(blue[3], steel[4], 0.5), stone[3], 0.2);
    constexpr std::array film{mix(blue[2], stone[2], 0.5), mix(lamp[2], stone[2], 0.35), mix(lamp[3], stone[3], 0.45),
        mix(mix(brass[4], birch[4], 0.5), stone[4], 0.55), mix(mix(flesh[3], blue[4], 0.35), stone[3], 0.4),
        mix(mix(flesh[2], blue[3], 0.5), stone[2], 0.3), mix(blue[2], stone[2], 0.4)};
    const auto depth = [&](int x, int y) { return inside(c, x, y, 0.3) - 0.2; };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = depth(x, y);
        if (here < 0)
            return here > -0.06 ? with_alpha(stone[0], 110) : here > -0.14 ? with_alpha(stone[1], 55) : clear;
        if (depth(x, y - 2) < 0)
            return mix(stone[0], ink, 0.4);
        // The depth makes the bands follow the shore, and the clouds bend them. A swirl of 0.3
        // gives 3.6, so film[3].
        const double swirl = here + 0.6 * (clouds(x * 0.7, y * 1.9, 40, c.seed() + 2) - 0.5), band = 15 * (swirl - 0.06);
        // This is tested before the cast, since -0.5 would become 0, and -1 or less has no defined
        // result as std::size_t.
        if (band >= 0 && band < double(film.size()))
            return film[std::size_t(band)];
        const double cloud = clouds(x * 0.5, y * 2.6, 24, c.seed() + 3);
        return cloud > 0.58 ? sky : cloud > 0.5 ? mix(dark, sky, 0.5) : dark;
    });
}

// Somebody who had much paint and much time has painted a whale on the slabs. Feet and rain have worn it.
void painted_whale(canvas& c, int)
{
    constexpr rgba back = mix(blue[4], stone[3], 0.25), shade = mix(blue[3], stone[2], 0.3), belly = mix(linen[5], stone[4], 0.3),
                   spray = mix(lamp[5], stone[4], 0.35);
    constexpr spot eye{40, 66}, blow{66, 38};
    // The whale is painted at full strength on a canvas of its own and worn once at the end, so
    // that overlapping disks don't add up.
    canvas drawn(c.width(), c.height());
    const auto spine = [](double x) { return 62 - 20 * std::pow(std::max(0.0, (x - 96) / 100), 1.6); };
    // Half the height of the body: an ellipse from the snout at 18 to 70, then a taper down to 4
    // at 192. Both give 31 at 70, so the outline has no step. std::max keeps negative numbers out
    // of the root and the power, which would give NaN.
    const auto half = [](double x) {
        return x < 70 ? 31 * std::sqrt(std::max(0.0, 1 - std::pow((70 - x) / 52, 2)))
                      : 4 + 27 * std::pow(std::max(0.0, 1 - (x - 70) / 122), 1.2);
    };
    drawn.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // -1 is the back and 1 the belly. At x = 18 `half` is 0, so the divisor is held at 1 or
        // more.
        const double aside = (y - spine(x)) / std::max(1.0, half(x));
        if (x < 18 || x > 192 || std::abs(aside) > 1)
            return clear;
        if (aside > 0.24 + 0.8 * std::pow((x - 62) / 100.0, 2))
            return (y + x / 9) % 6 == 0 ? shade : belly;
        return aside < -0.55 ? mix(back, linen[5], 0.16) : back;
    });
    for (const double side : {-1.0, 1.0})  // its flukes
        for (double along = 0; along < 1; along += 0.02) {
            const double thick = 7 * std::sin(3.14 * std::min(1.0, 0.25 + 0.75 * along));
            drawn.disk(190 + 22 * along * (side < 0 ? 0.55 : 1), spine(190) + side * (4 + 22 * along), thick, thick * 0.7, back);
        }
    for (double along = 0; along < 1; along += 0.02)  // and a fin
        drawn.disk(82 + 26 * along, 84 + 26 * along, 8 * (1.1 - along), 6 * (1.1 - along), shade);
    drawn.disk(eye.x, eye.y, 4, 4, belly);
    drawn.disk(eye.x - 0.5, eye.y + 0.5, 2.4, 2.4, stone[1]);
    for (const double side : {-1.0, 1.0})
        for (double along = 0; along < 1; along += 0.03)
            drawn.disk(blow.x + side * 20 * along, blow.y - 34 * std::sin(2.4 * along), 2.4, 2.4, spray);
    // The waves are broken: one in three of their 26 px pieces is left out, at another place in
    // the second row.
    for (int x = 4; x < c.width() - 4; ++x)
        for (const int row : {0, 1})
            if ((x / 26 + row) % 3)
                drawn.box(x, 116 + 7 * row + int(2.4 * std::sin(x / 6.0 + 2 * row)), 1, 2, spray);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // Below 0.22 the paint is gone and below 0.36 it is thin. Even the rest is not opaque, so
        // the slabs show through.
        const double left = hills(x, y, 9, c.seed()) + 0.3 * (speck(x / 2, y / 2, c.seed() + 1) - 0.5);
        const rgba tone = drawn.get(x, y);
        return !tone.a || left < 0.22 ? clear : with_alpha(tone, left < 0.36 ? 90 : 190);
    });
}

}

void draw(album& art)
{
    art.draw("s_floor_yard_field", [](canvas& c, int frame) {
        // Only 0 and 1 may reach `sprouted`, which uses the frame as its index into the two crops.
        if (frame < 2)
            return sprouted(c, frame);
        frame == 2 ? shimmering_oil(c, frame) : painted_whale(c, frame);
    });
}

}
