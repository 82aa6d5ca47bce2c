// What rises from the swamp's lakes, where a village has drowned: a roof with a heron on it, a bell tower, and telegraph poles.

#include "album.h"
#include "clutter.h"
#include "pond.h"
#include "weathering.h"

namespace bog_village {

namespace {

// Paints three ruins that stand in water and hands them to the album under one name. Each painter
// uses fixed pixel positions and stops above row 50, and `draw` then has pond::mirror start from
// that same row. What overlaps is painted from back to front, so the order of steps within a
// painter decides what hides what.
constexpr int waterline = 50;
constexpr ramp shingles = faded(faded(bark, rust, 0.2), moss, 0.15), cushion = faded(moss, birch, 0.2),
               plaster = faded(faded(linen, stone, 0.45), moss, 0.12), tin = faded(faded(paint, rust, 0.25), moss, 0.15),
               poles = faded(bark, stone, 0.35);
constexpr rgba lit_water = mix(lamp[4], water[4], 0.4), deep_water = mix(lamp[1], water[1], 0.4);

// It stands on one leg, with its neck drawn in.
void heron(canvas& c, int x, int foot)
{
    // The foot is the row where the leg ends, and everything else is measured up from it. The bill
    // reaches five columns left of x and the head sixteen rows above the foot, so that much room
    // must be free.
    c.line(x + 3, foot - 6, x + 3, foot, leather[4]);
    c.ball(x + 3.5, foot - 8, 4.5, 3.2, stone, 0.45, 0.95);
    c.line(x + 7, foot - 7, x + 9, foot - 5, stone[2], 2);
    c.line(x + 1, foot - 10, x + 1, foot - 14, stone[6], 2);
    c.box(x - 1, foot - 16, 4, 2, stone[6]);
    c.box(x + 2, foot - 16, 3, 1, ink);
    c.box(x - 5, foot - 15, 4, 1, brass[4]);
}

void drowned_roof(canvas& c)
{
    // The ridge climbs from row 25 at x = 22 to about row 19 at x = 76, and the sine lowers its
    // middle by 2.5 rows. `left` and `right` below start from these same two corners, so they must
    // change along with it.
    const auto ridge = [](double x) { return 25 - 0.11 * (x - 22) + 2.5 * std::sin((x - 22) / 54 * 3.14); };
    c.layer(brick[0], [&](canvas& own) {  // a chimney behind it
        for (int y = 5; y < 28; ++y)
            for (int x = 57; x < 66; ++x)
                own.set(x, y, y < 8 ? brick[4] : brick[(x < 60 ? 4 : 3) - (y % 4 == 0 || (x + y / 4 * 3) % 6 == 0)]);
        own.box(59, 5, 5, 1, ink);
    });
    c.layer(shingles[0], [&](canvas& own) {
        own.each(4, 10, 88, waterline - 10, [&](int x, int y) {
            const double top = ridge(x), left = 20 - 0.45 * (y - 25), right = 76 + 0.4 * (y - 19);
            if (y < top || x < left || x > right)
                return clear;
            // Courses are counted from the ridge, not from the top of the picture, so they sag
            // with it. Odd ones are shifted by two pixels, half a shingle. Rows above the ridge
            // are gone by now, which keeps both numbers from turning negative.
            const int course = int((y - top) / 5), shingle = (x + course % 2 * 2) / 4;
            const bool is_joint = int(y - top) % 5 == 4;
            if (std::hypot((x - 44) / 11.0, (y - 37) / 6.0) < 0.75 + 0.5 * hills(x, y, 4, 1031))  // rafters show in a hole
                return x % 7 < 2 ? shingles[4] : ink;
            // The threshold rises with the distance from the ridge, from about 0.32 at the top to
            // 0.56 twenty rows down, so moss is thickest up there. It is lighter where the noise
            // is still growing downwards.
            if (hills(x, 1.4 * y, 9, 1032) > 0.66 - 0.012 * (waterline - 22 - (y - top)))
                return cushion[hills(x, 1.4 * y, 9, 1032) > hills(x, 1.4 * (y - 2), 9, 1032) ? 4 : 3];
            return shingles[(y < top + 2 ? 6 : 4) + (x < 40) - (x > 66) - is_joint - int(2.2 * speck(shingle, course, 1033))];
        });
    });
    // ridge(30) is about 25.2, which puts the foot on row 26, so that the leg at x = 31 ends in
    // the shingles and not in the air.
    heron(c, 28, int(ridge(30)) + 1);
}

void drowned_tower(canvas& c)
{
    // The middle of the tower for a row: 46 at the water, about 49.4 where the wall begins and
    // 52.5 at row 0. Wall and roof share it, while the brass on top has fixed places that must
    // follow if the tilt changes.
    const auto lean = [](double y) { return 46 + 0.13 * (waterline - y); };
    c.layer(plaster[0], [&](canvas& own) {
        own.each(0, 24, c.width(), waterline - 24, [&](int x, int y) {
            const double u = x + 0.5 - lean(y), half = y < 27 || (y > 42 && y < 45) ? 12 : 10;
            if (std::abs(u) > half)
                return clear;
            // The root rounds the arch, which starts at row 29 in its middle. The bell is tested
            // inside it and widens from row 32 to 37, and what is left is dark.
            if (std::abs(u) < 4.5 && y > 33 - std::sqrt(std::max(0.0, 20 - u * u)) && y < 41)  // a bell hangs in its arch
                return y > 31 && std::abs(u) < 1.2 + 0.3 * (y - 31) && y < 38 ? brass[u < 0 ? 4 : 3] : ink;
            const double stained = hills(x, y * 0.4, 5, 1041);
            if (y > 44 - 5 * stained)
                return mix(plaster[2], moss[2], 0.5);
            return plaster[(u < -5 ? 5 : u < 5 ? 4 : 3) + (half > 10) - (stained > 0.6)];
        });
    });
    c.layer(tin[0], [&](canvas& own) {  // its tent roof has rusted, and lost a sheet
        own.each(0, 6, c.width(), 19, [&](int x, int y) {
            // The half width grows from 0.8 at the tip to 13.8 on row 24, more than the 12 of the
            // wall's top band, so the eaves stick out. Row 24 belongs to the wall too, and is
            // covered because the roof comes later.
            const double u = x + 0.5 - lean(y), half = 0.8 + 13 * std::pow((y - 6) / 18.0, 1.25);
            if (std::abs(u) > half)
                return clear;
            if (u > 2 && u < 7 && y > 16 && y < 22)
                return bark[0];
            const ramp& own_colour = hills(x, y, 5, 1042) > 0.62 ? rust : tin;
            return own_colour[(u < -0.35 * half ? 5 : u < 0.35 * half ? 4 : 2) - (y % 6 == 5)];
        });
    });
    c.box(51, 0, 2, 8, brass[4]);
    c.box(49, 2, 6, 1, brass[5]);
}

// Their wires have torn, and hang into the water.
void drowned_poles(canvas& c)
{
    struct pole {
        double foot, top, lean;
    };
    constexpr pole row[] = {{14, 12, -5}, {46, 4, 7}, {80, 16, 3}};
    // 4t(1 - t) is 1 halfway, so `sag` is how many rows the middle hangs below a straight line. A
    // hundred steps leave no gaps in the spans below, none of which moves a whole pixel per step.
    const auto wire = [&](double from_x, double from_y, double to_x, double to_y, double sag) {
        for (double t = 0; t < 1; t += 0.01)
            if (const double y = from_y + (to_y - from_y) * t + sag * 4 * t * (1 - t); y < waterline)
                c.set(int(from_x + (to_x - from_x) * t), int(y), gunmetal[1]);
    };
    // These ends repeat foot, lean and top + 5 from `row` by hand, five pixels to either side of
    // the pole, and must be changed with it. The second wire aims at row 54, below the water,
    // where the test in `wire` cuts it off.
    wire(14 - 5 - 5, 17, 46 + 7 - 5, 9, 13);
    wire(46 + 7 + 5, 9, 80, 54, 3);
    for (const auto& [foot, top, lean] : row) {
        c.layer(poles[0], [&](canvas& own) {
            own.line(foot, waterline - 1, foot + lean, top, poles[3], 3);
            own.line(foot - 1, waterline - 1, foot + lean - 1, top, poles[5], 1);
            own.line(foot + lean - 7, top + 5, foot + lean + 7, top + 5 + lean * 0.3, poles[4], 2);
        });
        for (const int aside : {-6, 5})
            c.box(int(foot + lean) + aside, int(top + 2 + aside * lean * 0.03), 2, 3, paint[6]);
    }
    // It sits on the tip of the middle pole, 46 + 7 = 53 across and on row 4.
    c.ball(53, 4, 8, 3.4, bark, 0.3, 0.9);  // a stork's nest
    for (int i = 0; i < 9; ++i)
        c.line(46 + i * 1.6, 5 - i % 3, 49 + i * 1.5, 3 + i % 4, khaki[i % 2 ? 4 : 3]);
}

constexpr void (*remains[])(canvas&) = {drowned_roof, drowned_tower, drowned_poles};

}

void draw(album& art)
{
    // The mirror comes last, so recede has no effect on what it adds.
    art.draw_each("s_bog_village", remains, [](canvas& c, auto draw) {
        draw(c);
        recede(c, 0.12);
        pond::mirror(c, waterline, lit_water, deep_water);
    });
}

}
