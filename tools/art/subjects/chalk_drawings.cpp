// What children have drawn on the city's squares with chalk.

#include "album.h"
#include "weathering.h"

#include <array>
#include <numbers>

namespace {

constexpr rgba white_chalk = linen[5], yellow_chalk = brass[5], red_chalk = flesh[5], blue_chalk = mix(blue[5], linen[5], 0.25);

// Boxes are set every 0.05 radians, so 126 of them go round. They lie radius * 0.05 apart, which
// for a wheel of 3.5 is under a fifth of a pixel; beyond a radius of 40 the 2 pixel boxes would no
// longer touch.
void ring(canvas& c, double x, double y, double radius, rgba colour)
{
    constexpr double step = 0.05;
    for (double angle = 0; angle < 2 * std::numbers::pi; angle += step)
        c.box(int(x + radius * std::cos(angle)), int(y + radius * std::sin(angle)), 2, 2, colour);
}

// A child fills a shape with slanting strokes, and leaves its edge for the end.
void scribble(canvas& c, const std::vector<spot>& corners, rgba colour)
{
    // The polygon goes onto a scratch canvas that serves only as a mask, so the strokes below can
    // ask of each pixel whether it lies inside.
    canvas shape(c.width(), c.height());
    shape.polygon(corners, colour);
    // Pixels with the same x + y lie on one slant. Of every five slants three are strong (150) and
    // two faint (70), which gives the strokes.
    c.each(0, 0, c.width(), c.height(),
        [&](int x, int y) { return shape.filled(x, y) ? with_alpha(colour, (x + y) % 5 < 3 ? 150 : 70) : clear; });
    // The remainder closes the outline: with four corners the last line runs from corner 3 back to
    // corner 0.
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const spot &from = corners[i], &to = corners[(i + 1) % corners.size()];
        c.line(from.x, from.y, to.x, to.y, colour, 2);
    }
}

void wheel(canvas& c, double x, double y) { ring(c, x, y, 3.5, white_chalk); }

void sailing_ship(canvas& c)
{
    constexpr int waves = 9, length_of_wave = 13;
    scribble(c, {{30, 40}, {102, 38}, {90, 53}, {42, 53}}, red_chalk);
    c.line(64, 39, 64, 3, white_chalk, 2);
    scribble(c, {{68, 6}, {68, 34}, {98, 34}}, white_chalk);
    scribble(c, {{60, 11}, {60, 34}, {38, 34}}, yellow_chalk);
    scribble(c, {{65, 1}, {78, 3}, {65, 6}}, red_chalk);
    // Nine waves of 13 pixels make 117 steps, from x = 2 to 118. The remainder starts each wave
    // anew, so swell climbs from 0 to just under 4 and falls back, and the waves meet in points.
    for (int i = 0; i < waves * length_of_wave; ++i) {
        const double swell = 4 * std::sin(i % length_of_wave * std::numbers::pi / length_of_wave);
        c.box(i + 2, 53 + int(swell), 2, 2, blue_chalk);
        // The lower row leaves out the first wave and the last two: i runs from 14 to 90, so it
        // spans x = 23 to 99.
        if (i > length_of_wave && i < (waves - 2) * length_of_wave)
            c.box(i + 9, 59 + int(swell), 2, 2, blue_chalk);
    }
}

// Each child has drawn a waggon of its own.
void train(canvas& c)
{
    constexpr std::array waggons{yellow_chalk, blue_chalk};
    constexpr double apart = 37, rails = 55, width = 30;
    for (std::size_t i = 0; i < waggons.size(); ++i) {
        // The waggons start at x = 4 and 41. Each coupling bridges the 7 pixels between width and
        // apart, and the second one ends at 78, just where the engine's cab begins. Whoever
        // changes apart or adds a waggon must move the engine too.
        const double left = 4 + apart * double(i), top = i ? 31 : 28;
        scribble(c, {{left, top}, {left + width, top + 1}, {left + width, 46}, {left, 46}}, waggons[i]);
        c.line(left + width, 43, left + apart, 43, white_chalk, 2);
        wheel(c, left + 7, rails - 5);
        wheel(c, left + 22, rails - 5);
    }
    scribble(c, {{78, 19}, {94, 19}, {94, 46}, {78, 46}}, red_chalk);
    scribble(c, {{95, 30}, {117, 30}, {117, 46}, {95, 46}}, white_chalk);
    scribble(c, {{106, 20}, {114, 20}, {112, 29}, {108, 29}}, white_chalk);
    for (const double x : {85.0, 99.0, 112.0})
        wheel(c, x, rails - 5);
    // Smoke
    for (const auto& [x, y, radius] : {std::array{108.0, 14.0, 4.0}, std::array{99.0, 9.0, 5.0}, std::array{87.0, 8.0, 6.0}})
        c.disk(x, y, radius * 1.3, radius, with_alpha(white_chalk, 150));
    c.line(0, rails + 1, 126, rails + 1, white_chalk, 2);
}

void sun_over_a_house(canvas& c)
{
    constexpr int rays = 12;
    constexpr double x = 30, y = 31, radius = 13;
    std::vector<spot> disc;
    // The disc has 24 corners, 15 degrees apart, and every second one also carries a ray. Corners
    // divisible by 4 get a long yellow ray out to 27, the other even ones a short red ray out to
    // 21.
    for (int corner = 0; corner < 2 * rays; ++corner) {
        const double angle = corner * std::numbers::pi / rays, across = std::cos(angle), down = std::sin(angle);
        disc.push_back({x + radius * across, y + radius * down});
        if (const double from = radius + 4, to = corner % 4 ? 21 : 27; corner % 2 == 0)
            c.line(x + from * across, y + from * down, x + to * across, y + to * down, corner % 4 ? red_chalk : yellow_chalk, 2);
    }
    // The disc can be filled only now, since the loop above has collected its corners while
    // drawing the rays.
    scribble(c, disc, yellow_chalk);
    c.box(int(x) - 6, int(y) - 5, 2, 3, white_chalk);
    c.box(int(x) + 4, int(y) - 5, 2, 3, white_chalk);
    // The parabola makes the mouth smile: its middle is at y = 38, and its ends, where i * i / 9
    // is 4, are at 34.
    for (int i = -6; i <= 6; ++i)
        c.box(int(x) + i, int(y + 7 - i * i / 9.0), 1, 2, white_chalk);
    scribble(c, {{72, 30}, {106, 30}, {106, 58}, {72, 58}}, white_chalk);
    scribble(c, {{67, 29}, {89, 8}, {111, 29}}, red_chalk);
    scribble(c, {{92, 42}, {100, 42}, {100, 57}, {92, 57}}, blue_chalk);
    c.frame(77, 38, 9, 9, blue_chalk);
    c.line(119, 60, 119, 43, mix(moss[6], linen[5], 0.3), 2);
    for (const spot petal : {spot{119, 33}, spot{124, 38}, spot{119, 42}, spot{114, 38}})
        c.disk(petal.x, petal.y, 3, 3, red_chalk);
    c.disk(119.5, 38, 2, 2, yellow_chalk);
}

// The rain hasn't washed all of it away.
void wash_off(canvas& c)
{
    // Shares of the alpha that are kept. A strong stroke of 150 drops to 82 where the chalk is
    // fresh and to 39 where it is worn; empty pixels stay at 0.
    constexpr double fresh = 0.55, worn = 0.26;
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x) {
            // Each pixel is worked out from itself alone, so the canvas can be changed in place.
            const rgba chalk = c.get(x, y);
            c.set(x, y, with_alpha(chalk, int(chalk.a * (hills(x, y, 11, c.seed()) < 0.3 ? worn : fresh))));
        }
}

}

void chalk_drawings(album& art)
{
    art.draw("s_floor_chalk", [](canvas& c, int frame) {
        // The frame is the index into this table, so it must stay between 0 and 2. A new drawing
        // needs a frame of its own.
        constexpr void (*drawings[])(canvas&) = {sailing_ship, train, sun_over_a_house};
        drawings[frame](c);
        // Comes last, because it thins whatever chalk is on the canvas by then.
        wash_off(c);
    });
}
