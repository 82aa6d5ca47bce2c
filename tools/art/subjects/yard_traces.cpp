// What people have left on the yards of the works, and what the rain has made of it: a football field in chalk, a siding, and
// a gutter that the water has found again.

#include "album.h"
#include "weathering.h"

#include <array>

namespace yard_traces {

namespace {

// Chalk is a faded, greyish white. As a plain constant it can serve as the default tone of
// chalk_dot, while the drawings beside the field pass their own colours.
constexpr rgba chalk = mix(linen[4], stone[4], 0.35);

// Feet and rain have rubbed it thin in places.
void chalk_dot(canvas& c, int x, int y, rgba tone = chalk)
{
    // Wear depends only on the place and the seed, so strokes that cross are rubbed thin at the
    // same spots. The fine grain is two pixels wide because x is halved. Up to 0.24 nothing is
    // left, up to 0.42 a faint trace of alpha 110, and above that 205.
    const double left = hills(x, y, 15, c.seed()) + 0.3 * (speck(x / 2, y, c.seed() + 1) - 0.5);
    if (left > 0.24)
        c.set(x, y, with_alpha(tone, left > 0.42 ? 205 : 110));
}

void chalk_line(canvas& c, int x0, int y0, int x1, int y1)
{
    // One step for each pixel of the longer side leaves no gaps. A line that is a single point has
    // zero steps, which is why the divisor below is held at 1 or more.
    const int steps = std::max(std::abs(x1 - x0), std::abs(y1 - y0));
    for (int i = 0; i <= steps; ++i) {
        const int x = x0 + (x1 - x0) * i / std::max(1, steps), y = y0 + (y1 - y0) * i / std::max(1, steps);
        // x + y changes along upright and level lines alike, so one row of noise makes both of
        // them waver slowly. The stroke is three pixels wide, to the right of an upright line and
        // downwards from any other.
        const int shaky = int(2 * hills(x + y, 0, 22, c.seed() + 2));  // nobody had a ruler
        for (int wide = 0; wide < 3; ++wide)
            x0 == x1 ? chalk_dot(c, x + shaky + wide, y) : chalk_dot(c, x, y + shaky + wide);
    }
}

void chalk_circle(canvas& c, double x, double y, double radius, double from, double to)
{
    // Half a pixel of arc per step keeps the ring closed: at radius 24 the angle grows by about
    // 0.021, and even the outermost of the three rings moves only 0.54 pixels. Heights are
    // multiplied by 0.86, so the circle lies flat on the ground.
    for (double angle = from; angle < to; angle += 0.5 / radius)
        for (int wide = 0; wide < 3; ++wide)
            chalk_dot(c, int(x + (radius + wide) * std::cos(angle)), int(y + (radius + wide) * 0.86 * std::sin(angle)));
}

// A goal is two bricks, and the ground before it has been trodden pale.
void goal(canvas& c, int x, int middle, int side)
{
    constexpr int half = 19;
    c.each(0, 0, c.width(), c.height(), [&](int i, int j) {
        // `side` is 1 or -1 and shifts the pale patch 14 pixels from the goal line into the field.
        // The clouds fray its rim, which lies about 21 pixels from the centre where they are at
        // 0.5.
        const double out =
            std::hypot((i - x - side * 14) / 26.0, (j - middle) / 26.0) + 0.6 * (clouds(i, j, 16, c.seed() + 4) - 0.5);
        return out < 0.8 ? with_alpha(khaki[5], out < 0.5 ? 46 : 26) : clear;
    });
    // Each brick is painted from the bottom up: the dark front first, then the top, which starts
    // one row higher and leaves three rows of the front in view, and last a lit edge.
    for (const int post : {-half, half}) {
        c.box(x - 3, middle + post - 2, 8, 6, mix(brick[1], stone[1], 0.3));
        c.box(x - 3, middle + post - 3, 8, 4, mix(brick[4], stone[3], 0.3));
        c.box(x - 3, middle + post - 3, 7, 1, mix(brick[5], stone[4], 0.3));
    }
}

// Beside the field, a smaller child has drawn a sun, a house and a game of hopping.
void chalk_drawings(canvas& c, int x, int y)
{
    constexpr rgba rose = mix(crimson[5], stone[4], 0.35), sky = mix(blue[5], stone[4], 0.3),
                   gold = mix(brass[5], stone[4], 0.35);
    // Steps of 0.04 are enough for short strokes only. The longest here is the floor of the house
    // with 14 pixels, or 0.56 per step; beyond 25 pixels gaps would show. The second dot lies
    // beside the first, so level strokes stay one pixel thin.
    const auto stroke = [&](double x0, double y0, double x1, double y1, rgba tone) {
        for (double i = 0; i <= 1; i += 0.04)
            for (int wide = 0; wide < 2; ++wide)
                chalk_dot(c, int(x0 + (x1 - x0) * i) + wide, int(y0 + (y1 - y0) * i), tone);
    };
    for (int ray = 0; ray < 8; ++ray) {
        const double dx = std::cos(ray * 0.7854), dy = std::sin(ray * 0.7854);
        stroke(x + 4 * dx, y + 4 * dy, x + 9 * dx, y + 8 * dy, gold);
    }
    c.disk(x + 0.5, y + 0.5, 3.5, 3.2, with_alpha(gold, 190));
    stroke(x + 16, y + 10, x + 16, y, rose);
    stroke(x + 30, y + 10, x + 30, y, rose);
    stroke(x + 16, y + 10, x + 30, y + 10, rose);
    stroke(x + 14, y, x + 23, y - 8, sky);
    stroke(x + 23, y - 8, x + 32, y, sky);
    stroke(x + 22, y + 10, x + 22, y + 5, sky);
}

void football_field(canvas& c, int)
{
    constexpr double full = 6.2832;
    // The strip above `top` is kept free for the drawings, which end at row 21, and for the score.
    // The right margin is wider than the left because strokes grow to the right from their x.
    const int left = 8, right = c.width() - 12, top = 24, bottom = c.height() - 9, middle = (top + bottom) / 2,
              half = (left + right) / 2;
    // The goals come first, so that the chalk runs over the trodden ground and the bricks.
    goal(c, left, middle, 1);
    goal(c, right, middle, -1);
    for (const int y : {top, bottom})
        chalk_line(c, left, y, right, y);
    for (const int x : {left, half, right})
        chalk_line(c, x, top, x, bottom);
    // The extra pixel puts the centre on the middle of the halfway line, which is three pixels
    // wide. The two arcs after it cover half a turn each and open towards the field.
    chalk_circle(c, half + 1, middle, 24, 0, full);
    chalk_circle(c, left, middle, 38, -full / 4, full / 4);
    chalk_circle(c, right + 2, middle, 38, full / 4, 3 * full / 4);
    c.disk(half + 2, middle + 1, 3, 2.6, with_alpha(chalk, 200));
    chalk_drawings(c, left + 16, 11);
    for (int goals = 0; goals < 7; ++goals) {  // the score
        // Four strokes against three: they stand at 0, 5, 10 and 15, then after the gap at 34, 39
        // and 44. The lowest rows are shifted by one pixel, which gives each stroke a slight lean.
        const int x = right - 60 + 5 * goals + (goals > 3 ? 14 : 0);
        for (int y = 6; y < 17; ++y)
            for (int wide = 0; wide < 2; ++wide)
                chalk_dot(c, x + wide + (y > 12), y);
    }
}

// A siding that the yard has forgotten. Its pieces follow one another without a seam; at the last two, the first of them on the
// left, the slabs close over it.
void siding(canvas& c, int frame)
{
    constexpr int pieces = 4, period = 256, middle = 32, gauge = 9, sleeper = 16, apart = 8;
    constexpr rgba bed = mix(mix(earth[2], earth[1], 0.4), stone[2], 0.25), gravel = mix(earth[3], stone[4], 0.45),
                   face = mix(stone[1], earth[1], 0.4), lip = mix(stone[5], khaki[5], 0.4);
    // A fixed seed instead of that of the canvas, because all frames must read the same noise to
    // fit together. It repeats after 256 pixels, so the four pieces have to be 64 pixels wide
    // each.
    constexpr std::uint32_t seed = 7741;
    const auto wave = [&](double along, double across, double size, std::uint32_t own) {
        return hills(along, across, size, seed + own, int(period / size));
    };
    const auto is_open = [&](int x, int y) {
        const double along = x + frame % pieces * c.width();
        // At the ends the opening grows from nothing to its full width within 16 pixels. With a
        // frame of 64 pixels the left one opens from x = 20 to 36, the right one mirrors it from
        // 43 to 27. The root rounds the end off, and its argument is kept from going below zero.
        const double to_the_end = frame < pieces ? 1 : (frame == pieces ? x - 20 : c.width() - 21 - x) / 16.0;
        const double broken = 8 * wave(along, y < middle ? 0 : 64, 16, 1) + 6 * wave(along, y, 8, 2) - 7;
        return std::abs(y - middle) < 20 * std::min(1.0, std::sqrt(std::max(0.0, to_the_end))) + broken;
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // Light catches the upper and left rim of the slabs. Just inside the hole, the next test
        // shows their cut face, three pixels deep below the upper rim and two beside the left one.
        if (!is_open(x, y))
            return is_open(x, y + 1) || is_open(x + 1, y) ? with_alpha(lip, 120) : clear;
        if (!is_open(x, y - 3) || !is_open(x - 2, y))
            return face;
        const int along = x + frame % pieces * c.width(), aside = y - middle;
        const double green = wave(along, y, 16, 3) + 0.3 * wave(along, y, 4, 4) + (std::abs(aside) > gauge + 3 ? 0.22 : 0);
        // Each rail is three rows high, 8 to 10 pixels from the middle. Its upper row is the
        // bright one: -10 for the upper rail, 8 for the lower. Rails are decided before the weeds,
        // so nothing grows over them.
        if (std::abs(std::abs(aside) - gauge) < 2) {
            const bool is_top = aside == -gauge - 1 || aside == gauge - 1;
            return is_top ? mix(rust[5], steel[5], 0.4) : std::abs(aside) == gauge ? rust[4] : rust[2];
        }
        if (green > 0.78)
            return speck(along / 2, y, seed) < 0.3 ? birch[4] : green > 0.98 ? moss[4] : mix(moss[3], birch[3], 0.35);
        // Sleepers are five pixels wide with three of gravel between them. The step of 8 divides
        // the frame width of 64, so the rhythm carries on across the seams.
        if (along % apart < 5 && std::abs(aside) < sleeper)
            return along % apart == 0 ? bark[2] : mix(bark[along % apart < 3 ? 4 : 3], stone[4], 0.3);
        const double pebble = speck(along / 2, y / 2, seed + 1);
        return pebble > 0.82 ? gravel : pebble < 0.2 ? mix(bed, ink, 0.2) : bed;
    });
}

// Rain runs along an old gutter, in which the sky shines, into a drain.
void running_water(canvas& c, int)
{
    constexpr rgba deep = mix(water[2], blue[2], 0.5), sky = mix(mix(blue[4], steel[4], 0.5), stone[3], 0.2), damp = stone[1];
    const int drain = c.width() - 44, middle = c.height() / 2;
    // Roughly how many pixels a place lies inside the water, negative on dry ground. The gutter
    // widens by up to 9 within 40 pixels of the drain. It swells from nothing at the left edge to
    // full width at x = 70, and runs dry 28 pixels past the drain.
    const auto depth = [&](int x, int y) {
        const double bend = middle + 13 * (hills(x, 0, 44, c.seed()) - 0.5), from_drain = std::abs(x - drain) / 40.0;
        const double wide = 3.5 + 6 * hills(x, 5, 27, c.seed() + 1) + 9 * std::max(0.0, 1 - from_drain);
        const double ends = std::min({1.0, x / 70.0, (drain + 28 - x) / 16.0});
        return wide * ends - std::abs(y - bend) + 4 * (hills(x, 2 * y, 9, c.seed() + 2) - 0.5);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = depth(x, y);
        if (here < 0)
            return here < -6 ? clear : with_alpha(damp, here < -3 ? 46 : 92);
        // The upper bank throws a shadow on the water and the lower edge catches the light. Where
        // the water is a single row high, the shadow wins.
        if (depth(x, y - 1) < 0)
            return mix(deep, ink, 0.35);
        if (depth(x, y + 1) < 0)
            return mix(sky, linen[5], 0.3);
        // The stretched coordinates make the reflected clouds five times as wide as they are high.
        const double cloud = clouds(x * 0.6, y * 3, 20, c.seed() + 5);
        return cloud > 0.58 ? mix(sky, linen[4], 0.12) : cloud > 0.46 ? mix(deep, sky, 0.6) : mix(deep, sky, 0.2);
    });
    c.box(drain - 15, middle - 8, 32, 16, mix(stone[3], rust[3], 0.3));
    c.box(drain - 15, middle - 8, 32, 1, mix(stone[4], khaki[4], 0.4));
    c.box(drain - 13, middle - 6, 28, 12, stone[0]);
    for (int x = drain - 12; x < drain + 14; x += 4)
        c.box(x, middle - 6, 2, 12, mix(steel[3], rust[3], 0.5));
    for (int x = 12; x < c.width() - 60; x += 5)  // grass stands where it is wet
        for (const int side : {-1, 1}) {
            if (hills(x, side * 9, 18, c.seed() + 7) < 0.54)
                continue;
            int y = middle;
            // Walks from the middle to just beyond the water's edge on this side. The limits keep
            // the tufts on the canvas, as blades rise up to 7 pixels above row 8.
            while (y > 8 && y < c.height() - 4 && depth(x, y) > -1)
                y += side;
            for (int blade = -1; blade < 2; ++blade) {
                const int tall = 3 + int(5 * speck(x, blade, c.seed() + side));
                c.box(x + 2 * blade, y - tall, 1, tall, blade ? moss[4] : birch[4]);
            }
            c.box(x - 2, y, 5, 1, moss[2]);
        }
}

}

void draw(album& art)
{
    // Only the siding reads its frame number: 0 to 3 are the pieces, 4 the left end and 5 the
    // right one.
    art.draw("s_floor_chalk_field", football_field);
    art.draw("s_floor_yard_siding", siding);
    art.draw("s_floor_running_water", running_water);
}

}
