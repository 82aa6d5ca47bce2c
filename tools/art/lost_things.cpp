/*
 * Draws abandoned things, one function for each, and sets them into a meadow. draw_large and
 * draw_small pick a function from a table by its number, and set_into_grass lets it draw on a
 * canvas of its own, dulls the result, sinks it a little and grows grass before it. Coordinates
 * are mostly written out for the two sizes of picture, so a thing fits only the size of its table.
 * Within a thing the order of calls is the order of depth: what is drawn later lies in front, and
 * moss comes after the surface that bears it.
 */
#include "lost_things.h"

#include "bodywork.h"
#include "clutter.h"
#include "growth.h"
#include "ironwork.h"
#include "shrubs.h"

#include <cmath>

namespace lost_things {

namespace {

constexpr ramp old_red = faded(faded(crimson, rust, 0.3), flesh, 0.4), old_mint = faded(faded(lamp, paint, 0.5), linen, 0.4),
               ivory = faded(linen, khaki, 0.35), old_wood = faded(wood, stone, 0.35), dry_hay = faded(khaki, brass, 0.35);

// An upright wheel of a cart, with spokes between which one sees through.
void spoked_wheel(canvas& c, double x, int foot, double radius)
{
    const double y = foot - radius;
    // Four lines through the hub make eight spokes, 45 degrees apart. The start at 0.4 radians
    // keeps them off the upright and the level.
    for (int i = 0; i < 4; ++i) {
        const double way = 0.4 + i * 3.1416 / 4, dx = std::cos(way) * radius, dy = std::sin(way) * radius;
        c.line(x - dx, y - dy, x + dx, y + dy, old_wood[4]);
    }
    // The area is a little larger than the wheel, so that rounding cuts nothing off: x = 11 and
    // radius 6.5 give columns 3 to 18 for a rim from 4.5 to 17.5.
    c.each(int(x - radius) - 1, int(y - radius) - 1, int(2 * radius) + 3, int(2 * radius) + 3, [&](int i, int j) {
        const double far = std::hypot(i + 0.5 - x, j + 0.5 - y);
        // A ring 1.8 px thick, lighter on its upper left half. Clear leaves the spokes inside it
        // as they are.
        return far > radius || far < radius - 1.8 ? clear : old_wood[i + j < x + y ? 5 : 2];
    });
    c.disk(x, y, 1.6, 1.6, rust[3]);
}

void flowers(canvas& c, std::initializer_list<spot> places, const ramp& petals)
{
    for (const auto& [x, y] : places) {
        c.box(int(x), int(y), 2, 2, petals[4]);
        c.box(int(x), int(y), 2, 1, petals[6]);
    }
}

// Moss on what faces the sky, between two columns.
void moss_on_top(canvas& c, int from, int to)
{
    // Moss starts at the highest filled pixel of a column, so whatever is to bear it must be drawn
    // before the call, and the columns should keep away from pipes and the like that stand higher.
    const canvas bare = c;
    for (int x = from; x < to; ++x) {
        int top = 0;
        while (top < c.height() && !bare.filled(x, top))
            ++top;
        // The noise gives the thickness, and up to 1.5 px are taken off towards both ends, so that
        // the moss thins out. With noise 0.5 that is 3 px in the middle and int(3 - 1.5) = 1 at
        // the first column; anything below 1 leaves the column bare.
        const int thick = int(6 * hills(x, 0, 5, c.seed() + 21) - 1.5 * std::abs(2.0 * (x - from) / (to - from) - 1));
        for (int down = 0; down < thick; ++down)
            c.set(x, top + down, moss[down == 0 ? 5 : down + 1 < thick ? 4 : 3]);
    }
}

void end_of_log(canvas& c, double x, double y, double radius)
{
    // From the widest disk to the narrowest, as each covers the middle of the one before: a thin
    // ring of bark, the cut, its lit part moved to the upper left, the heart.
    c.disk(x, y, radius + 0.6, radius + 0.6, bark[1]);
    c.disk(x, y, radius, radius, old_wood[4]);
    c.disk(x - 0.5, y - 0.5, radius - 1.2, radius - 1.2, old_wood[5]);
    c.disk(x, y, radius * 0.4, radius * 0.4, old_wood[3]);
}

void tractor(canvas& c, const ramp& colours)
{
    const int foot = c.height() - 1;
    c.box(33, 2, 2, 9, steel[2]);  // the exhaust
    c.box(33, 2, 1, 9, steel[4]);
    c.box(34, 1, 3, 1, steel[3]);
    c.line(22, 5, 25, 12, ink);
    c.line(19, 6, 24, 4, steel[3], 2);
    hood(c, 23, 9, 22, 7, colours, wear::abandoned);
    flank(c, 23, 16, 22, 8, colours, wear::abandoned);
    for (int y = 17; y < 22; y += 2)
        c.box(28, y, 9, 1, ink);
    c.box(43, 13, 2, 10, steel[1]);
    c.box(42, 15, 2, 2, brass[6]);
    // The dark underside comes before the tyres, which stand in front of it.
    c.box(14, 22, 26, 4, ink);
    tyre(c, 38, foot, 5.4, false);
    tyre(c, 12, foot, 10, false);
    // A ring around the rear wheel's middle, cut off below y = 16. Its 21 is the foot 31 less the
    // radius 10 on a picture 32 px high, written out, so it must move along if the wheel changes.
    c.each(1, 8, 23, 9, [&](int x, int y) {  // the mudguard
        const double far = std::hypot(x + 0.5 - 12, y + 0.5 - 21);
        return far < 10 || far > 12.8 ? clear : colours[far > 11.8 ? 5 : x < 14 ? 4 : 3];
    });
    c.box(8, 4, 2, 5, leather[3]);
    c.box(8, 7, 7, 2, leather[4]);
}

void red_tractor(canvas& c) { tractor(c, old_red); }
void mint_tractor(canvas& c) { tractor(c, old_mint); }

// Nobody came back for the hay. One wheel has come off.
void hay_cart(canvas& c)
{
    const int foot = c.height() - 1;
    c.line(38, 20, 47, 27, old_wood[3], 2);
    // The hay goes first; the boards then cover its lower edge.
    foliage(c, {{11, 13, 8, 5}, {31, 13, 8, 5}, {21, 9, 11, 6.5}}, dry_hay, 0.3, 0.85);
    c.each(3, 14, 36, 9, [](int x, int y) {
        // Posts two columns wide, every 11 px: 4 and 5, 15 and 16, 26 and 27, 37 and 38, with the
        // left column of each lit.
        const bool is_post = x % 11 == 4 || x % 11 == 5;
        return is_post ? old_wood[x % 11 == 4 ? 5 : 3] : y % 4 == 2 ? bark[1] : old_wood[y % 4 == 3 ? 4 : 3];
    });
    c.box(3, 23, 36, 2, bark[1]);
    spoked_wheel(c, 11, foot, 6.5);
    spoked_wheel(c, 31, foot, 6.5);
}

void caravan(canvas& c)
{
    const int foot = c.height() - 1;
    hood(c, 1, 3, 42, 9, ivory, wear::abandoned);
    flank(c, 1, 12, 42, foot - 12, ivory, wear::abandoned);
    c.box(1, 20, 42, 2, old_mint[3]);
    glass(c, 5, 13, 10, 6, wear::abandoned);
    glass(c, 18, 13, 9, 6, wear::abandoned);
    c.box(30, 13, 8, 15, ivory[3]);
    c.frame(30, 13, 8, 15, ivory[2]);
    c.box(32, 15, 4, 4, ink);
    c.box(43, 25, 5, 3, steel[3]);
    c.tube(43, 14, 4, 11, old_red, 2, 5);  // a bottle of gas
    tyre(c, 20, foot, 5, false);
    // This has to follow the roof, whose upper edge it looks for.
    moss_on_top(c, 2, 20);
}

// It lies far from any water, and flowers have moved in.
void boat(canvas& c)
{
    // Both canvases serve as masks: only filled() is asked of them, and their white is not seen.
    canvas hull(c.width(), c.height()), hold(c.width(), c.height());
    hull.polygon({{0, 11}, {30, 9}, {48, 6}, {46, 21}, {40, 30}, {4, 30}}, white);
    hold.polygon({{3, 12}, {30, 10}, {44, 8}, {39, 16}, {29, 18}, {6, 18}}, white);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // The hold lies within the hull, so it is asked first. Where the pixel two rows higher is
        // outside the hold, the side's shadow falls, which darkens the top two rows of each
        // column; below them lies earth.
        if (hold.filled(x, y))
            return hold.filled(x, y - 2) ? earth[x % 9 < 2 ? 3 : 2] : bark[1];
        if (!hull.filled(x, y))
            return clear;
        // A light edge one pixel wide, around the hold above and below and along the top of the
        // hull.
        if (hold.filled(x, y - 1) || hold.filled(x, y + 1) || !hull.filled(x, y - 1))
            return ivory[6];
        return y > 24 ? old_red[y % 3 ? 3 : 2] : old_mint[y % 3 ? 4 : 2];
    });
    c.box(19, 12, 4, 6, old_wood[4]);
    c.box(19, 12, 4, 1, old_wood[6]);
    foliage(c, {{11, 14, 5, 3}, {29, 13, 5, 3}}, faded(moss, pine, 0.3), 0.2, 0.8);
    flowers(c, {{8, 12}, {12, 11}, {14, 14}, {26, 11}, {30, 10}, {32, 13}}, flesh);
}

void cable_drums(canvas& c)
{
    const int foot = c.height() - 1;
    c.disk(31, 21, 11, 3.5, old_wood[2]);
    c.box(20, 15, 25, 13, bark[1]);
    for (int y = 16; y < 27; y += 2)
        c.box(20, y, 25, 1, gunmetal[3]);
    c.disk(33, 27, 14, 3.8, old_wood[2]);
    // The same ellipse twice, one pixel apart: what remains of the darker one below is the
    // thickness of the wood.
    c.disk(33, 14, 14, 5, old_wood[2]);
    c.disk(33, 13, 14, 5, old_wood[5]);
    // Joints between the boards, shortened towards the sides to stay within the ellipse. At x =
    // 20, 11 / 5 = 2 gives a line from 12 to 14; at x = 32 it runs from 10 to 16.
    for (int x = 20; x < 44; x += 4)
        c.line(x, 10 + std::abs(x - 31) / 5, x, 16 - std::abs(x - 31) / 5, old_wood[4]);
    c.disk(31, 13, 3, 1.4, ink);
    c.disk(12, foot - 11, 11, 11, old_wood[2]);
    c.disk(11.5, foot - 11.5, 10, 10, old_wood[4]);
    for (int x = 4; x < 20; x += 4)
        c.line(x, foot - 19 + std::abs(x - 12) / 2, x, foot - 4 - std::abs(x - 12) / 2, old_wood[3]);
    c.disk(12, foot - 11, 3.4, 3.4, bark[1]);
    c.disk(12, foot - 11, 1.8, 1.8, rust[3]);
}

void pile_of_logs(canvas& c)
{
    const int foot = c.height() - 1;
    // The logs' length, seen behind their ends. The two slanting tests cut the corners off, so
    // that row 6 begins at x = 8 and ends at 40.
    c.each(4, 6, 40, 12, [](int x, int y) {
        return x + y < 14 || x - y > 34 ? clear : bark[y < 8 ? 5 : y % 4 == 0 ? 1 : y % 4 == 1 ? 4 : 3];
    });
    // Top row first, so that lower logs lie in front: 3, 4 and 5 of them. A row is moved by 4.5,
    // about half the distance of 8.6, and thus rests in the hollows: 11.5 lies between 7 and 15.6.
    for (int row = 2; row >= 0; --row)
        for (int i = 0; i < 5 - row; ++i)
            end_of_log(c, 7.0 + row * 4.5 + i * 8.6, foot - 4.5 - row * 6.4, 4.2);
    moss_on_top(c, 8, 32);
}

void tub(canvas& c)
{
    c.each(2, 7, 24, 14, [](int x, int y) {
        // Distance from the middle as a share of half the width, where 1 is the outline. Half the
        // width is 12 down to row 12 and then shrinks by 0.2 a row, to 10.4 at row 20.
        const double aside = std::abs(x + 0.5 - 14) / (12 - 0.2 * std::max(0, y - 12));
        return aside > 1 ? clear : y < 9 ? ivory[6] : ivory[x < 9 ? 5 : x < 20 ? 4 : 3];
    });
    c.box(4, 8, 20, 4, earth[1]);
    for (const int x : {6, 19})
        c.box(x, 20, 3, 3, rust[2]);
    foliage(c, {{9, 7, 5, 3.4}, {18, 7, 5, 3.8}}, faded(moss, pine, 0.3), 0.2, 0.8);
    flowers(c, {{6, 5}, {10, 4}, {13, 7}, {17, 3}, {20, 6}}, flesh);
}

void stack_of_tyres(canvas& c)
{
    // From the bottom up, at y = 18, 13 and 8, so that a tyre covers part of the one beneath. Odd
    // ones stand 2 px aside, and the dark ellipse drawn first shows as a gap under the tread.
    for (int i = 0; i < 3; ++i) {
        const double x = 13 + i % 2 * 2, y = 18 - i * 5;
        c.disk(x, y + 1.5, 11, 4, ink);
        c.disk(x, y, 11, 4, steel[2]);
        c.disk(x - 0.5, y - 0.5, 10, 3.2, steel[3]);
        c.disk(x, y, 6, 2, ink);
    }
    moss_on_top(c, 4, 24);
    flowers(c, {{11, 4}, {15, 3}, {17, 6}}, brass);
}

void kennel(canvas& c)
{
    c.box(2, 11, 24, 12, old_wood[3]);
    for (int x = 4; x < 26; x += 4)
        c.box(x, 11, 1, 12, old_wood[2]);
    // The disk makes the arch of the doorway, the box its straight lower part.
    c.disk(14, 18, 4, 5, ink);
    c.box(10, 18, 8, 5, ink);
    c.polygon({{14, 0}, {28, 10}, {26, 14}, {14, 6}, {2, 14}, {0, 10}}, old_red[4]);
    c.line(14, 0, 1, 9, old_red[6]);
    c.polygon({{14, 6}, {20, 11}, {8, 11}}, old_wood[4]);
}

void one_drum(canvas& c)
{
    c.disk(14, 21, 13, 2.8, old_wood[2]);
    c.box(3, 10, 22, 12, bark[1]);
    for (int y = 11; y < 21; y += 2)
        c.box(3, y, 22, 1, gunmetal[3]);
    c.disk(14, 9, 12.5, 4.4, old_wood[2]);
    c.disk(14, 8, 12.5, 4.4, old_wood[5]);
    for (int x = 5; x < 25; x += 4)
        c.line(x, 6 + std::abs(x - 14) / 5, x, 10 - std::abs(x - 14) / 5, old_wood[4]);
    c.disk(14, 8, 2.4, 1.2, ink);
}

void wheelbarrow(canvas& c)
{
    c.line(0, 9, 9, 14, old_wood[5], 2);
    c.box(4, 12, 3, 11, old_wood[3]);
    c.polygon({{4, 8}, {28, 6}, {25, 21}, {7, 21}}, old_mint[3]);
    c.line(4, 8, 27, 6, old_mint[6]);
    c.polygon({{6, 9}, {26, 8}, {24, 12}, {8, 12}}, earth[2]);
    foliage(c, {{11, 7, 4, 2.6}, {18, 6, 5, 3}}, moss, 0.2, 0.85);
    tyre(c, 22, 23, 4, false);
}

void few_logs(canvas& c)
{
    // The first place names its type, from which the bare pairs after it take theirs. The upper
    // three come first and lie behind.
    for (const auto& [x, y] : {spot{5, 10}, {14, 8}, {23, 9}, {5, 18}, {14, 17}, {23, 18}})
        end_of_log(c, x, y, 4.2);
    moss_on_top(c, 4, 18);
}

// A beehive in one of four faded colours, with a tin roof.
void hive(canvas& c, int x, int foot, int width, int high, const ramp& colours)
{
    c.each(x, foot - high, width, high, [&](int i, int j) {
        // Joints are counted from the foot, so they begin at the same height above ground in a
        // hive of any height.
        return i == x + width - 1 ? colours[2] : (foot - j) % 5 == 0 ? colours[2] : colours[i < x + 2 ? 4 : 3];
    });
    c.box(x + width / 2 - 2, foot - 4, 4, 1, ink);
    // The roof's last row covers the first row of the box; the dark line below goes over that same
    // row, as the shadow of the edge.
    c.box(x - 1, foot - high - 3, width + 2, 4, steel[4]);
    c.box(x - 1, foot - high - 3, width + 2, 1, steel[5]);
    c.box(x - 1, foot - high, width + 2, 1, steel[2]);
}

constexpr ramp old_rose = faded(flesh, linen, 0.3), old_ochre = faded(faded(brass, khaki, 0.4), linen, 0.2);

void beehives(canvas& c)
{
    const int foot = c.height() - 1;
    hive(c, 2, foot - 2, 10, 15, old_mint);
    hive(c, 14, foot - 1, 10, 20, old_ochre);
    hive(c, 26, foot - 3, 9, 13, ivory);
    hive(c, 37, foot - 1, 10, 17, old_rose);
}

// Rain has played on it for forty years.
void piano(canvas& c)
{
    const int foot = c.height() - 1;
    c.box(4, 3, 40, 27, old_wood[3]);
    c.box(4, 3, 40, 4, old_wood[5]);
    c.box(4, 7, 40, 1, old_wood[1]);
    c.frame(8, 9, 14, 6, old_wood[2]);
    c.frame(26, 9, 14, 6, old_wood[2]);
    c.box(2, 16, 44, 5, old_wood[4]);
    // Columns 22 and 31 have lost their key. Both are columns of a black key too, which is asked
    // first, so the bare wood shows only in the lowest row, y = 19.
    c.each(5, 17, 38, 3, [](int x, int y) {
        return x % 3 == 1 && y < 19 ? ink : x == 22 || x == 31 ? bark[1] : linen[x % 3 ? 5 : 4];
    });
    c.box(2, 21, 44, 2, old_wood[1]);
    c.box(4, 23, 3, foot - 23, old_wood[4]);
    c.box(41, 23, 3, foot - 23, old_wood[2]);
    c.box(7, 23, 34, 6, old_wood[2]);
    moss_on_top(c, 5, 22);
}

void upturned_boat(canvas& c)
{
    c.each(1, 4, 46, 25, [](int x, int y) {
        // u runs from -1 to 1 along the keel, and up is the hull's upper edge: row 7 in the
        // middle, about 10 at u = 0.5, row 27 at the ends. The max keeps pow from a negative base,
        // which would give no number.
        const double u = (x + 0.5 - 24) / 23, up = 27 - 20 * std::pow(std::max(0.0, 1 - u * u), 0.6);
        if (std::abs(u) > 1 || y < up || y > 27)
            return clear;
        // Six planks share the height of the hull in each column, so they narrow towards the ends.
        // 5.99 instead of 6 keeps the lowest row, where the share is 1, in plank 5. At least 4 px
        // are assumed, so that nothing is divided by zero at the tips.
        const int plank = int((y - up) / std::max(4.0, 27 - up) * 5.99);
        // A seam is the last row before the next plank begins.
        const bool is_seam = plank != int((y + 1 - up) / std::max(4.0, 27 - up) * 5.99);
        return is_seam ? old_ochre[1] : old_ochre[plank < 2 ? 5 : plank < 4 ? 4 : 3];
    });
    c.line(6, 14, 24, 6, bark[3], 2);
    c.line(24, 6, 42, 14, bark[2], 2);
    c.polygon({{29, 14}, {36, 15}, {34, 20}, {30, 19}}, ink);  // a plank has gone
    c.line(31, 16, 34, 17, old_ochre[2]);
}

void milk_tank(canvas& c)
{
    const int foot = c.height() - 1;
    c.box(38, 24, 10, 2, steel[2]);
    c.tube(2, 6, 43, 19, ivory, 2, 6, false);
    c.disk(3, 15.5, 2.6, 9.5, ivory[3]);
    c.box(15, 6, 1, 18, ivory[2]);
    c.box(29, 6, 1, 18, ivory[2]);
    c.box(2, 15, 43, 2, old_mint[3]);
    c.box(2, 25, 43, 3, ink);
    c.box(19, 3, 7, 4, steel[4]);
    c.box(19, 3, 7, 1, steel[5]);
    // Rust comes before the wheels, which reach up into the same rows and would be stained.
    corrode(c, 3, 6, 38, 18, 0.3);
    tyre(c, 14, foot, 4.8, false);
    tyre(c, 28, foot, 4.8, false);
}

void milk_cans(canvas& c)
{
    // The can in the middle stands nearer, at foot 23, and so is drawn last.
    for (const auto& [x, foot] : {std::pair{1, 21}, {18, 21}, {10, 23}}) {
        c.tube(x, foot - 12, 9, 12, steel, 2, 5);
        c.tube(x + 2, foot - 16, 5, 4, steel, 2, 5);
        c.box(x + 1, foot - 17, 7, 2, steel[5]);
        c.box(x, foot - 12, 9, 1, steel[5]);
        c.box(x, foot - 4, 9, 1, rust[3]);
    }
}

void stove(canvas& c)
{
    c.box(18, 0, 4, 9, steel[2]);
    c.box(18, 0, 1, 9, steel[4]);
    c.box(1, 8, 26, 3, steel[4]);
    c.box(1, 8, 26, 1, steel[6]);
    c.box(2, 11, 24, 11, steel[3]);
    c.frame(7, 12, 8, 7, rust[3]);
    c.box(8, 13, 6, 5, ink);
    c.box(17, 13, 4, 2, brass[3]);
    c.box(2, 21, 24, 2, steel[1]);
    moss_on_top(c, 2, 15);
}

void armchair(canvas& c)
{
    c.box(5, 2, 18, 13, old_rose[4]);
    c.box(6, 1, 16, 1, old_rose[5]);
    for (const int x : {9, 14, 19})
        c.box(x, 3, 1, 10, old_rose[3]);
    c.box(7, 13, 14, 4, old_rose[5]);
    c.box(7, 17, 14, 5, old_rose[3]);
    for (const int x : {2, 21}) {
        c.box(x, 9, 5, 13, old_rose[x < 9 ? 4 : 2]);
        c.box(x, 9, 5, 2, old_rose[5]);
    }
    moss_on_top(c, 6, 17);
}

void two_hives(canvas& c)
{
    hive(c, 3, 21, 10, 13, old_ochre);
    hive(c, 16, 22, 10, 15, old_mint);
}

void rabbit_hutch(canvas& c)
{
    c.box(2, 17, 24, 6, bark[1]);
    c.box(2, 8, 24, 12, wood[3]);
    for (const int x : {3, 6, 9})
        c.box(x, 8, 1, 10, wood[x == 3 ? 5 : 2]);
    c.box(10, 9, 13, 8, wood[4]);
    // One diagonal in three is wire; between them it is dark.
    c.each(11, 10, 11, 6, [](int x, int y) { return (x + y) % 3 ? bark[1] : khaki[3]; });
    c.polygon({{1, 9}, {2, 4}, {26, 4}, {27, 9}}, old_mint[4]);
    c.box(2, 4, 24, 1, old_mint[6]);
    c.box(1, 8, 26, 1, old_mint[2]);
}

using thing = void (*)(canvas&);
// A thing's number is its place in the table. A change of order changes which thing a number
// draws, while new ones at the end leave the others as they were.
constexpr thing large_things[] = {
    boat, red_tractor, cable_drums, beehives, pile_of_logs, caravan, piano, hay_cart, milk_tank, mint_tractor, upturned_boat};
constexpr thing small_things[] = {
    tub, stack_of_tyres, armchair, few_logs, milk_cans, kennel, wheelbarrow, two_hives, one_drum, stove, rabbit_hutch};

// The thing gets a canvas of the same size and seed, so its moss follows the seed of the picture,
// and the dulling and the light on the edge touch nothing that c already holds.
void set_into_grass(canvas& c, thing draw)
{
    constexpr int sunk = 1;
    canvas whole(c.width(), c.height(), c.seed());
    draw(whole);
    recede(whole, 0.16);
    light_roof_edge(whole);
    // One pixel lower, so the thing's last row falls below the picture.
    c.draw(whole, 0, sunk);
    soft_edge(c);
    // Kept from before the grass, to know afterwards which pixels the thing had.
    const canvas bare = c;
    draw_grass_before(c, blades_of_any_meadow());
    // In the last three rows, what the thing had and the grass took away comes back, darkened with
    // earth. Pixels filled now, or empty before, stay as they are.
    c.each(0, c.height() - 3, c.width(), 3, [&](int x, int y) {  // one sees it down to the ground
        return c.filled(x, y) || !bare.filled(x, y) ? clear : mix(bare.get(x, y), earth[1], 0.4);
    });
}

}

// The number is not checked and has to be from 0 to 10, as for the small ones.
void draw_large(canvas& c, int number) { set_into_grass(c, large_things[number]); }
void draw_small(canvas& c, int number) { set_into_grass(c, small_things[number]); }

}
