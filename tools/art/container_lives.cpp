#include "container_lives.h"

#include "growth.h"
#include "ironwork.h"
#include "weathering.h"

#include <array>
#include <cmath>

namespace {

constexpr int roof_left = 3, roof_top = 3, roof_width = 26, roof_depth = 56;

constexpr ramp sea_green = faded(paint, lamp, 0.3), sky_blue = faded(blue, lamp, 0.15), old_red = faded(crimson, leather, 0.2),
               terracotta = faded(faded(rust, leather, 0.4), stone, 0.15), straw = faded(brass, linen, 0.5),
               ivory = faded(linen, snow, 0.6), petrol = faded(blue, paint, 0.5);

// Whatever stands on the roof throws a shadow to the lower right.
void shade(canvas& c, double x, double y, double rx, double ry)
{
    for (int j = int(y - ry); j <= int(y + ry); ++j)
        for (int i = int(x - rx); i <= int(x + rx); ++i)
            if (std::hypot((i + 0.5 - x) / rx, (j + 0.5 - y) / ry) < 1)
                c.tint(i, j, blue[0], 0.5);
}

// Paint that has flaked: `shape` says where it was.
template <typename Shape> void old_paint(canvas& c, rgba colour, Shape shape)
{
    for (int y = roof_top; y < roof_top + roof_depth; ++y)
        for (int x = roof_left; x < roof_left + roof_width; ++x)
            if (shape(x - 16 + 0.5, y - 31 + 0.5))
                c.tint(x, y, colour, hills(x, y, 5, c.seed() + 3) > 0.7 ? 0.3 : 0.82);
}

// A ship's line has painted both ends of its roofs in its own colour.
void bands(canvas& c, rgba colour)
{
    old_paint(c, colour, [](double, double y) { return std::abs(std::abs(y) - 23) < 2.5 || std::abs(std::abs(y) - 18.5) < 0.6; });
}

void anchor(canvas& c)
{
    bands(c, linen[6]);
    old_paint(c, linen[6], [](double x, double y) {
        const double far = std::hypot(x, y + 14), bow = std::hypot(x, y - 4);
        return (far < 4.5 && far > 2) || (std::abs(x) < 1.6 && y > -10 && y < 15) || (std::abs(x) < 6 && std::abs(y + 6) < 1.6)
            || (bow < 12 && bow > 8.6 && y > 5) || (std::abs(std::abs(x) - 10) < 2.6 && y > 1 && y < 6 && std::abs(x) < 12.5);
    });
}

void sun_over_the_sea(canvas& c)
{
    bands(c, linen[6]);
    old_paint(c, brass[6], [](double x, double y) { return std::hypot(x, y) < 10 && y < 0; });
    old_paint(c, linen[6], [](double x, double y) { return y > 1 && y < 13 && int(y) % 4 != 0 && std::abs(x) < 12 - y / 2; });
}

void name_of_its_line(canvas& c, std::string_view name, rgba colour)
{
    canvas small(canvas::text_width(name), 5);
    small.text(0, 0, name, colour);
    const canvas written = small.scaled(2).turned(1);
    old_paint(c, colour, [&](double x, double y) {
        return written.filled(int(std::floor(x)) + written.width() / 2, int(std::floor(y)) + written.height() / 2);
    });
}

void line_onega(canvas& c)
{
    bands(c, crimson[3]);
    name_of_its_line(c, "ONEGA", crimson[3]);
}

void line_volna(canvas& c)
{
    bands(c, brass[5]);
    name_of_its_line(c, "VOLNA", linen[6]);
}

void two_waves(canvas& c)
{
    bands(c, brass[5]);
    old_paint(c, linen[6], [](double x, double y) {
        const double wave = y - 3 * std::sin(x / 4);
        return std::abs(wave + 7) < 3 || std::abs(wave - 4) < 3;
    });
}

void diamond(canvas& c)
{
    bands(c, brass[5]);
    old_paint(c, linen[6], [](double x, double y) {
        const double out = std::abs(x) * 1.35 + std::abs(y);
        return out < 15 && (out > 10 || out < 5);
    });
}

// A child has painted the sea there, with what it had.
void whale(canvas& c)
{
    static const legend chalks{{"b", blue[3]}, {"B", blue[4]}, {"d", blue[2]}, {"w", linen[6]}, {"k", ink}, {"y", brass[5]},
        {"s", lamp[4]}, {"r", crimson[4]}};
    c.draw(picture(chalks, R"(
...................y..y
................y.yyyy.
..................yyyyy
................yyyyyyy
..................yyyyy
................y.yyyy.
...................y..y
.......................
.....s...s.............
....s.s.s.s............
.......s...............
.......s............b.b
.......s...........bbbb
...BBBBBBBBB........bb.
..BBBBBBBBBBBB......bb.
.BBBBBBBBBBBBBBB...bbb.
.BBwkBBBBBBBBBBBBBbbbb.
.BBkkBBBBBBBBBBBbbbbb..
.BBBBBBBbbbbbbbbbbbbb..
.wBBBBBbbbbbbbbbbbbb...
.wwwwwwbbbddbbbbbbb....
..wwkwwwwwddwwbbbb.....
...wwwwwwwwdwwww.......
.....wwwwwwwww.........
.......................
.ss...sss...sss...sss..
s..sss...sss...sss...ss
.......................
...........r...........
...........rr..........
...........rrr.........
...........rrrr........
...........k...........
.......kkkkkkkkkk......
........yyyyyyyy.......
.........yyyyyy........
.ss...sss...sss...sss..
s..sss...sss...sss...ss
)"),
        5, 10);
}

// It has burst along its middle, and ivy wells up out of it and down over the doors.
void burst_open(canvas& c)
{
    c.each(roof_left, 8, roof_width, 52, [&](int x, int y) {
        const double half = 8.5 * std::sqrt(std::sin((y - 7) / 54.0 * 3.1)) + 4 * hills(0, y, 5, c.seed()) - 2;
        const double out = std::abs(x - 15.5) - half;
        return out < 0 ? ink : out < 1.6 ? (x < 16 ? rust[3] : linen[6]) : clear;
    });
    foliage(c,
        {{13, 20, 6, 6}, {19, 27, 7, 6}, {12, 34, 7, 7}, {20, 42, 7, 7}, {12, 49, 8, 7}, {18, 57, 9, 7}, {10, 64, 6, 7},
            {22, 67, 6, 8}, {9, 73, 4, 5}, {23, 77, 4, 6}},
        ivy_leaves, 0.25, 1);
    for (const spot bloom : {spot{12, 31}, {20, 39}, {11, 47}, {18, 54}, {23, 64}, {9, 62}})
        c.box(int(bloom.x), int(bloom.y), 2, 2, linen[6]);
}

// Only the ribs are left of its roof.
void burnt_out(canvas& c)
{
    c.each(1, 1, 30, 86, [&](int x, int y) {
        const rgba below = c.get(x, y);
        const double soot = clouds(x, y, 18, c.seed() + 9);
        return mix(mix(below, rust[2], 0.45), steel[0], soot > 0.5 ? 0.85 : 0.68);
    });
    c.each(5, 8, 22, 46, [&](int x, int y) {
        const double hole = hills(x, y, 9, c.seed()) + 0.5 - std::hypot((x - 16) / 13.0, (y - 31) / 27.0);
        return hole < 0.1 ? clear : hole < 0.18 ? rust[4] : y % 9 < 2 ? (y % 9 ? rust[2] : rust[4]) : ink;
    });
    for (int ash = 0; ash < 14; ++ash)
        c.box(int(c.random(4, 27)), int(c.random(4, 58)), 2, 1, wool[4]);
    c.box(1, 1, 30, 1, linen[4]);
    c.box(1, 1, 1, 60, linen[3]);
}

// Somebody grows lettuce and tomatoes up there, and rests below a sunshade.
void vegetable_beds(canvas& c)
{
    for (int bed = 0; bed < 3; ++bed) {
        const int y = 5 + bed * 10;
        c.box(5, y + 8, 23, 2, with_alpha(blue[0], 130));
        c.box(4, y, 23, 8, wood[4]);
        c.box(5, y + 1, 21, 6, earth[1]);
        for (int plant = 0; plant < 4; ++plant) {
            c.ball(8 + plant * 5, y + 3.5, 2.6, 2.8, bed == 1 ? moss : birch, 0.35, 1);
            if (bed == 1)
                c.box(7 + plant * 5, y + 3 + plant % 2, 2, 2, crimson[5]);
        }
    }
    c.box(17, 50, 9, 7, blue[4]);
    c.box(17, 50, 9, 1, linen[6]);
    c.box(17, 53, 9, 1, linen[6]);
    sunshade(c, 13, 45, 9);
}

// The roof has sagged under the rain of many years, and lilies have come.
void pond_on_the_roof(canvas& c)
{
    c.each(roof_left, 6, roof_width, 50, [&](int x, int y) {
        const double out =
            std::pow(std::abs(x - 15.5) / 12.5, 3) + std::pow(std::abs(y - 30.5) / 25.0, 3) + 0.3 * hills(x, y, 7, c.seed());
        if (out > 1.12)
            return clear;
        if (out > 0.96)
            return moss[x + y < 46 ? 2 : 5];
        const bool mirrors = hills(x / 3.0, y, 4, c.seed() + 4) > 0.6;
        return out > 0.8 ? water[3] : mirrors ? blue[5] : blue[y < 22 ? 2 : 3];
    });
    for (const spot leaf : {spot{10, 19}, {20, 38}, {11, 44}, {15, 47}}) {
        c.disk(leaf.x, leaf.y, 3.2, 2.4, birch[4]);
        c.box(int(leaf.x), int(leaf.y), 3, 1, blue[2]);
    }
    c.box(19, 35, 3, 2, linen[6]);
    c.box(20, 36, 1, 1, brass[5]);
    c.ball(18, 26, 4, 2.6, linen, 0.6, 1);  // a duck
    c.box(13, 22, 3, 3, pine[4]);
    c.box(11, 24, 2, 1, brass[5]);
}

// A birch has pushed its way out.
void birch_inside(canvas& c)
{
    c.disk(16, 48, 9, 6, steel[1]);
    c.disk(16.5, 49, 7.5, 4.5, ink);
    for (const spot lip : {spot{6, 46}, {11, 42}, {21, 43}})
        c.polygon({lip, {lip.x + 5, lip.y - 2}, {lip.x + 4, lip.y + 4}}, linen[6]);
    shade(c, 21, 33, 10, 11);
    trunk(c, 16, 51, 20, 4, 0, linen, 2, 6);
    for (const int y : {29, 35, 42, 46})
        c.box(15 + y % 2, y, 2, 1, ink);
    c.layer(bark[1], [](canvas& crown) {
        foliage(
            crown, {{10, 14, 8, 7}, {20, 12, 8, 8}, {15, 7, 8, 6}, {9, 22, 7, 6}, {21, 22, 8, 7}, {15, 19, 8, 7}}, birch, 0.3, 1);
    });
}

// Somebody sleeps up there in summer.
void summer_bed(canvas& c)
{
    c.box(5, 8, 23, 25, with_alpha(blue[0], 110));
    c.box(4, 6, 22, 25, crimson[3]);
    c.frame(5, 7, 20, 23, brass[5]);
    c.polygon({{15, 10}, {22, 18.5}, {15, 27}, {8, 18.5}}, blue[3]);
    c.polygon({{15, 14}, {18.5, 18.5}, {15, 23}, {11.5, 18.5}}, brass[5]);
    c.box(8, 37, 17, 21, with_alpha(blue[0], 130));
    c.box(7, 35, 16, 21, linen[5]);
    c.box(9, 36, 12, 5, linen[6]);
    for (int row = 0; row < 3; ++row)
        for (int patch = 0; patch < 4; ++patch)
            c.box(7 + patch * 4, 43 + row * 4, 4, 4,
                (row + patch) % 3 == 0       ? sea_green[4]
                    : (row + patch) % 3 == 1 ? brass[4]
                                             : blue[3]);
}

// A flood, or a joke: a rowing boat lies on its keel up there.
void boat_on_top(canvas& c)
{
    const auto hull = [](int y) { return 10.5 * std::pow(std::max(0.0, std::sin((y - 5) / 51.0 * 3.1416)), 0.55); };
    for (int y = 6; y < 56; ++y)
        for (int x = 4; x < 30; ++x)
            if (std::abs(x - 19) < hull(y - 3))
                c.tint(x, y, blue[0], 0.55);
    c.each(roof_left, 5, roof_width, 51, [&](int x, int y) {
        const double in = hull(y) - std::abs(x - 14.5);
        if (in < 0)
            return clear;
        if (in < 2)
            return x < 15 ? linen[6] : linen[4];
        if (in < 3.5)
            return x < 15 ? wood[1] : wood[3];
        const int thwart = y % 14;
        return thwart < 4 ? wood[thwart == 3 ? 2 : 5] : x % 4 ? wood[3] : wood[2];
    });
    c.line(6, 47, 24, 25, linen[5], 2);
    c.box(4, 46, 4, 5, crimson[4]);
}

void beehives(canvas& c)
{
    c.each(roof_left, roof_top, roof_width, roof_depth, [&](int x, int y) {
        return clouds(x, y, 12, c.seed() + 5) > 0.44 ? moss[hills(x, y, 3, c.seed()) > 0.6 ? 5 : 4] : clear;
    });
    const ramp* coats[] = {&linen, &sky_blue, &brass, &brass, &linen, &sky_blue};
    for (int hive = 0; hive < 6; ++hive) {
        const int x = 5 + hive % 2 * 12, y = 19 + hive / 2 * 17;
        c.box(x + 2, y - 1, 11, 3, with_alpha(blue[0], 120));
        cuboid(c, x, y, 9, 6, 7, *coats[hive], 6);
        c.box(x + 3, y - 2, 3, 1, ink);
    }
    for (int bloom = 0; bloom < 9; ++bloom)
        c.box(int(c.random(4, 27)), int(c.random(5, 57)), 1, 1, linen[6]);
}

// Squares to hop in, in chalk, and the ball of those who hopped.
void hopscotch(canvas& c)
{
    const auto square = [&](int x, int y, std::string_view number) {
        c.frame(x, y, 10, 10, linen[6]);
        c.text(x + 4, y + 3, number, linen[6]);
    };
    square(11, 48, "1");
    square(11, 39, "2");
    square(6, 30, "3");
    square(15, 30, "4");
    square(11, 21, "5");
    square(6, 12, "6");
    square(15, 12, "7");
    c.each(6, 4, 19, 9, [](int x, int y) {
        const double out = std::hypot((x - 15) / 9.5, (y - 12.5) / 8.5);
        return out < 1 && out > 0.86 ? linen[6] : clear;
    });
    shade(c, 25, 25, 4, 3);
    c.ball(23.5, 23, 3.6, 3.6, crimson, 0.5, 1);
}

void poppies(canvas& c)
{
    c.each(roof_left - 1, roof_top - 1, roof_width + 2, roof_depth + 2, [&](int x, int y) {
        const double out = std::max(std::abs(x - 15.5) / 14, std::abs(y - 31.0) / 29) + 0.5 * clouds(x, y, 9, c.seed() + 5);
        return out > 1.12 ? clear : birch[hills(x, y, 4, c.seed()) > 0.62 ? 4 : hills(x, y, 4, c.seed()) > 0.4 ? 3 : 2];
    });
    for (int bloom = 0; bloom < 26; ++bloom) {
        const int x = int(c.random(5, 26)), y = int(c.random(6, 55));
        if (std::hypot((x - 15) / 12.0, (y - 34) / 24.0) > 1)
            continue;
        c.box(x, y, 2, 2, crimson[4]);
        c.box(x, y, 1, 1, crimson[6]);
    }
}

// Washing hangs there, as the wind is best above the yard.
void washing(canvas& c)
{
    const ramp* cloth[] = {&linen, &crimson, &brass, &blue, &linen, &sea_green};
    for (int line = 0; line < 3; ++line) {
        const int y = 9 + line * 17;
        for (int piece = 0; piece < 2; ++piece) {
            const ramp& colours = *cloth[line * 2 + piece];
            const int x = 6 + piece * 11, width = piece == line % 2 ? 9 : 7, length = piece == line % 2 ? 8 : 11;
            c.box(x + 3, y + 4, width, length, with_alpha(blue[0], 130));
            c.box(x, y + 1, width, length, colours[5]);
            c.box(x + width - 2, y + 1, 2, length, colours[4]);
            if (piece == line % 2)  // a shirt has sleeves, the others are towels
                c.box(x - 1, y + 1, width + 2, 3, colours[5]);
            else
                c.box(x, y + length - 2, width, 1, colours[3]);
        }
        c.box(4, y, 24, 1, linen[6]);
        for (const int post : {3, 27})
            c.box(post, y - 2, 2, 6, wood[5]);
    }
}

// Two kites dry there, with their tails.
void kites(canvas& c)
{
    const auto kite = [&](double x, double y, const ramp& one, const ramp& other) {
        const spot top{x, y - 11}, left{x - 8, y - 3}, right{x + 8, y - 3}, foot{x, y + 10};
        c.polygon({{x + 3, y - 8}, {x + 11, y}, {x + 3, y + 13}, {x - 5, y}}, with_alpha(blue[0], 120));
        c.polygon({top, left, {x, y - 3}}, one[5]);
        c.polygon({top, {x, y - 3}, right}, other[5]);
        c.polygon({left, {x, y - 3}, foot}, other[4]);
        c.polygon({{x, y - 3}, right, foot}, one[4]);
        c.line(x, y - 10, x, y + 9, linen[6]);
        c.line(x - 7, y - 3, x + 7, y - 3, linen[6]);
        for (int bow = 0; bow < 3; ++bow) {
            const int aside = int(x) + (bow % 2 ? -3 : 1), down = int(y) + 11 + bow * 3;
            c.box(aside, down, 4, 2, bow % 2 ? one[5] : other[5]);
        }
    };
    kite(12, 15, crimson, brass);
    kite(19, 41, blue, linen);
}

// Two have left in the middle of their game.
void game_of_chess(canvas& c)
{
    constexpr int left = 4, top = 19, square = 3;
    for (const int y : {11, 51}) {
        shade(c, 18, y + 2, 6, 4.5);
        c.ball(16, y, 6, 4.5, y < 30 ? crimson : blue, 0.45, 0.95);
    }
    c.box(left + 1, top + 25, 25, 2, with_alpha(blue[0], 130));
    c.box(left - 1, top - 1, 26, 26, wood[2]);
    c.each(left, top, 8 * square, 8 * square,
        [&](int x, int y) { return ((x - left) / square + (y - top) / square) % 2 ? wood[3] : khaki[5]; });
    constexpr std::pair<int, int> whites[] = {{0, 7}, {3, 7}, {4, 7}, {6, 5}, {2, 4}, {5, 6}},
                                  blacks[] = {{1, 0}, {4, 0}, {7, 0}, {3, 2}, {5, 3}};
    const auto stand = [&](auto& pieces, rgba light, rgba dark) {
        for (const auto& [column, row] : pieces) {
            const int x = left + column * square, y = top + row * square;
            c.box(x, y - 1, 3, 4, dark);
            c.box(x, y - 1, 2, 3, light);
        }
    };
    stand(whites, snow[6], wood[2]);
    stand(blacks, steel[2], ink);
}

// Rain has filled it, and a ring and a duck are still in it.
void paddling_pool(canvas& c)
{
    constexpr double x = 15.5, y = 34;
    shade(c, x + 2, y + 3, 12.5, 13.5);
    c.each(2, 18, 28, 32, [&](int i, int j) {
        const double u = (i + 0.5 - x) / 12.5, v = (j + 0.5 - y) / 13.5, out = std::hypot(u, v);
        if (out > 1)
            return clear;
        if (out > 0.76)
            return int((std::atan2(v, u) + 3.1416) / 6.2832 * 12) % 2 ? crimson[u + v < 0 ? 5 : 4] : linen[u + v < 0 ? 6 : 5];
        return u + v < -0.55 ? blue[3] : std::abs(u - v * 0.6 - 0.2) < 0.09 ? snow[6] : lamp[u + v > 0.3 ? 5 : 4];
    });
    c.disk(19, 38, 4.5, 4, brass[5]);
    c.disk(19, 38, 2, 1.6, lamp[3]);
    c.ball(12, 30, 3, 2.2, brass, 0.7, 1);
    c.ball(10.5, 27.5, 1.8, 1.8, brass, 0.8, 1);
    c.box(8, 27, 1, 1, crimson[5]);
    c.box(5, 7, 8, 7, lamp[5]);  // a towel
    c.box(5, 9, 8, 1, linen[6]);
    c.box(5, 11, 8, 1, linen[6]);
}

// A child's train still waits on its way round the hill.
void toy_railway(canvas& c)
{
    const auto out = [](int x, int y) { return std::hypot((x - 15.5) / 10.5, std::max(std::abs(y - 31.0) - 14, 0.0) / 10.5); };
    c.each(roof_left, roof_top + 1, roof_width, roof_depth - 2, [&](int x, int y) {
        const double far = out(x, y);
        if (far > 1.2)
            return clear;
        if (far > 0.78)
            return std::abs(far - 0.88) < 0.05 || std::abs(far - 1.08) < 0.05 ? steel[5]
                : (x / 2 + y / 2) % 2                                         ? wood[2]
                                                                              : khaki[4];
        return birch[hills(x, y, 5, c.seed()) > 0.55 ? 4 : 3];
    });
    c.ball(15, 25, 5.5, 6, moss, 0.35, 1);
    c.box(12, 35, 7, 4, linen[6]);
    c.polygon({{11, 35}, {15.5, 31}, {20, 35}}, crimson[4]);
    c.box(14, 37, 2, 2, ink);
    c.layer(ink, [](canvas& train) {
        const ramp* const wagons[] = {&crimson, &brass, &blue};
        for (int wagon = 0; wagon < 3; ++wagon) {
            train.box(3, 17 + wagon * 9, 5, 7, (*wagons[wagon])[4]);
            train.box(3, 17 + wagon * 9, 5, 2, (*wagons[wagon])[6]);
        }
    });
    c.box(5, 18, 2, 2, ink);
}

// Somebody has painted the sky as it was before the lights came back.
void night_sky(canvas& c)
{
    for (int y = roof_top; y < roof_top + roof_depth; ++y)
        for (int x = roof_left; x < roof_left + roof_width; ++x)
            c.tint(
                x, y, mix(blue[1], violet[3], std::max(0.0, (y - 26) / 46.0)), hills(x, y, 4, c.seed() + 3) > 0.85 ? 0.5 : 0.93);
    c.disk(11, 14, 6, 6, brass[6]);
    c.disk(13.5, 12.5, 5, 5, blue[1]);
    constexpr spot plough[] = {{22, 23}, {19, 29}, {16, 33}, {13, 38}, {8, 41}, {12, 48}, {18, 45}, {13, 38}};
    for (std::size_t star = 1; star < std::size(plough); ++star)
        c.line(plough[star - 1].x, plough[star - 1].y, plough[star].x, plough[star].y, blue[4]);
    for (const spot star : plough)
        c.box(int(star.x), int(star.y), 2, 2, snow[6]);
    for (int star = 0; star < 16; ++star)
        c.set(int(c.random(4, 28)), int(c.random(4, 58)), star % 3 ? blue[6] : brass[6]);
}

// The warmest place in the yard, with a saucer and somebody's geraniums.
void cat_in_the_sun(canvas& c)
{
    c.box(6, 22, 21, 24, with_alpha(blue[0], 120));
    c.each(5, 20, 21, 24, [](int x, int y) { return y == 20 || y == 43 ? linen[6] : (x - 5) / 3 % 2 ? lamp[3] : linen[5]; });
    const canvas cat = picture({{"o", rust[5]}, {"O", rust[6]}, {"d", rust[3]}, {"w", linen[6]}, {"p", crimson[5]}}, R"(
.o....o.......
.oo..oo.......
.ooddoo.oooo..
ooooooooodooo.
o#oo#oooodoooo
owwpwwoodooooo
.wwwwoooodoooo
..ooooooodoooO
.oooooooodoooO
oOooooooooooOO
doo.ooooooooO.
oodooodoooo...
.oOOdOOOdo....
)");
    c.draw(with_edge(cat, rust[1]), 7, 25);
    c.disk(21, 50, 3.5, 2.8, blue[5]);
    c.disk(21, 50, 2.2, 1.6, snow[6]);
    for (const int x : {6, 14, 22}) {
        c.box(x, 11, 6, 5, rust[4]);
        c.ball(x + 3, 9, 4, 3.5, moss, 0.4, 1);
        c.box(x + 1, 7, 2, 2, crimson[5]);
        c.box(x + 4, 8, 2, 2, crimson[6]);
    }
}

}

const std::array<container_life, 30> container_lives{{{sea_green, nullptr, false, mossy_roof}, {terracotta, sun_over_the_sea},
    {petrol, nullptr, false, bleached_roof}, {straw, line_onega}, {old_red, nullptr, false, wet_roof}, {sky_blue, anchor},
    {terracotta, nullptr, false, rusty_roof}, {sea_green, line_volna}, {ivory, nullptr, false, mended_roof}, {old_red, diamond},
    {straw, nullptr, false, leaves_on_roof}, {petrol, two_waves}, {ivory, whale}, {terracotta, burst_open},
    {sky_blue, vegetable_beds}, {old_red, burnt_out}, {straw, pond_on_the_roof}, {sea_green, hopscotch}, {old_red, birch_inside},
    {sky_blue, boat_on_top}, {ivory, summer_bed, true}, {terracotta, washing}, {sea_green, beehives}, {straw, poppies},
    {terracotta, kites}, {sea_green, game_of_chess}, {sky_blue, paddling_pool}, {ivory, toy_railway}, {sky_blue, night_sky},
    {straw, cat_in_the_sun}}};

void sunshade(canvas& c, double x, double y, double radius)
{
    shade(c, x + 4, y + 5, radius, radius);
    for (int j = int(y - radius); j <= int(y + radius); ++j)
        for (int i = int(x - radius); i <= int(x + radius); ++i) {
            const double u = i + 0.5 - x, v = j + 0.5 - y, out = std::hypot(u, v);
            if (out > radius)
                continue;
            const int gore = int((std::atan2(v, u) + 3.1416) / 6.2832 * 8 + 0.5) % 8;
            const int step = u + v > radius * 0.55 ? 4 : u + v < -radius * 0.5 ? 6 : 5;
            c.set(i, j, gore % 2 ? crimson[step - 1] : linen[step]);
        }
    c.box(int(x) - 1, int(y) - 1, 2, 2, brass[5]);
}
