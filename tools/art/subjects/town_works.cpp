// What builders and decorators left in the city and the mall, and what marks the end of a line or a tunnel.

#include "facades.h"
#include "ironwork.h"
#include "weathering.h"

namespace town_works {

namespace {

// Two decks of poles and planks before a wall that was laid to different heights.
void scaffolding(canvas& c, int frame)
{
    const surface_of wall = bricks(brick, c.seed());
    // The height is sampled once for eight columns, as x / 8 * 8 turns 13 into 8, and grows by
    // fours, so the top of the wall breaks off in steps like courses of brick.
    c.each(3, 8, 58, 56, [&](int x, int y) {
        const int laid_from = 12 + 4 * int(7 * hills(x / 8 * 8, 0, 22, c.seed()));
        const bool is_window = x >= 24 && x < 40 && y < 52;
        // The gap and the window are tested first, so the pale two rows on top never run across
        // the opening.
        return y < laid_from || is_window ? clear : y < laid_from + 2 ? brick[5] : mix(wall(x, y), ink, 0.2);
    });
    for (const int deck : {20, 44}) {
        c.box(1, deck, 62, 4, wood[5]);
        c.box(1, deck + 2, 62, 1, wood[4]);
        c.box(1, deck + 4, 62, 2, wood[2]);
        c.box(1, deck - 8, 62, 1, steel[5]);
    }
    c.line(3, 69, 31, 50, steel[4]);
    c.line(33, 43, 60, 26, steel[4]);
    for (const int x : {2, 31, 60})
        c.tube(x, 5, 2, 66, steel, 3, 6);
    // The weave comes from (x + y) % 3, which marks every third diagonal. Only the hem depends on
    // the seed.
    if (frame == 1)  // a torn net
        c.each(33, 13, 27, 40,
            [&](int x, int y) { return y < 28 + 24 * hills(x, 0, 6, c.seed()) ? paint[(x + y) % 3 ? 3 : 4] : clear; });
    else
        for (int y = 50; y < 70; y += 4)
            c.frame(44, y, 9, 5, wood[4]);
}

void tower_crane(canvas& c, int)
{
    constexpr int mast = 40, jib = 40;
    // Eleven bays of 14 px run from 34 down to 188. The two legs are drawn after them and cover
    // the ends of the diagonals.
    for (int y = 34; y < 188; y += 14) {
        c.line(mast + 1, y, mast + 14, y + 14, brass[3]);
        c.line(mast + 14, y, mast + 1, y + 14, brass[2]);
        c.box(mast, y, 16, 1, brass[4]);
    }
    c.box(mast, 30, 2, 164, brass[5]);
    c.box(mast + 14, 30, 2, 164, brass[3]);
    for (const int side : {0, 15})
        c.line(mast + side, 30, mast + 8, 3, brass[side ? 3 : 5], 2);
    for (const int x : {8, 110, 160})
        c.line(mast + 8, 3, x, jib - 9, steel[4]);
    // Each pass draws one tooth, 6 px up and 6 px down. The last starts at 160 and ends at 172,
    // the last pixel of the lower chord, and both chords are then laid over the joints.
    for (int x = 4; x < 164; x += 12) {
        c.line(x, jib, x + 6, jib - 9, brass[4]);
        c.line(x + 6, jib - 9, x + 12, jib, brass[2]);
    }
    c.box(8, jib - 10, 160, 2, brass[5]);
    c.box(3, jib, 170, 2, brass[4]);
    // Rust goes on before the ballast, the cab and the load are drawn, so these stay without it.
    // Anything added above this line will rust too.
    corrode(c, 0, 0, c.width(), c.height(), 0.3);
    cuboid(c, 4, jib + 18, 20, 3, 13, stone);
    cuboid(c, mast + 15, jib + 22, 16, 4, 15, linen);
    c.box(mast + 21, jib + 9, 9, 7, lamp[2]);

    // A slab has hung from the hook since the last shift.
    c.box(128, jib + 2, 9, 3, gunmetal[4]);
    // The rope ends at row 90 and the slings start at 91. They spread 16 px to each side of 132,
    // the middle of a slab that reaches from 112 to 152.
    c.box(132, jib + 5, 1, 46, steel[4]);
    for (const int x : {116, 148})
        c.line(132, jib + 51, x, jib + 66, steel[4]);
    cuboid(c, 112, jib + 76, 41, 6, 4, stone);

    cuboid(c, mast - 12, 207, 40, 10, 10, stone);
    hazard_stripes(c, mast - 11, 201, 38, 4);
}

void cement_mixer(canvas& c, int)
{
    c.line(7, 16, 4, 27, steel[4], 2);
    c.line(17, 16, 21, 26, steel[3], 2);
    c.box(5, 22, 16, 1, steel[4]);
    c.disk(21, 25.5, 3.4, 3.4, gunmetal[3]);
    c.ball(13, 11, 9, 8, rust, 0.25, 0.95);
    c.disk(8.5, 7, 4.6, 4, stone[5]);
    c.disk(8.5, 7, 3.2, 2.6, ink);
    wheel_valve(c, 22.5, 13, 4, steel);
}

// A papering table with its rolls, or a stepladder among tins.
void decorators_gear(canvas& c, int frame)
{
    // Frame 0 is the table and returns early; any other frame falls through to the ladder.
    if (frame == 0) {
        for (const int x : {7, 31}) {
            c.line(x, 17, x - 3, 30, wood[4]);
            c.line(x, 17, x + 3, 30, wood[2]);
        }
        cuboid(c, 1, 20, 38, 8, 2, wood);
        c.box(6, 11, 14, 13, linen[5]);
        c.tube(6, 9, 14, 4, linen, 3, 6, false);
        drum(c, 27, 16, 7, 6, paint);
        return;
    }
    c.disk(28, 28, 8, 2.4, linen[5]);
    c.line(15, 2, 20, 27, steel[2], 2);
    for (const int x : {8, 15})
        c.line(x, 2, x - 3, 30, steel[5]);
    // The whole-number division moves the rungs left along with the rails: the one at row 2 starts
    // at 8, the one at 12 at 7 and the one at 27 at 6.
    for (int y = 2; y < 29; y += 5)
        c.box(8 - y / 10, y, 8, 2, steel[4]);
    drum(c, 23, 27, 7, 7, linen);
    drum(c, 31, 29, 7, 7, crimson);
}

void buffer_stop(canvas& c, int)
{
    cuboid(c, 1, 39, 18, 24, 12, stone);
    // The bands follow the row in the canvas and not the top of the beam, so the first one, from 6
    // to 9, is a row shorter than the others. The last column is darker and gives the beam its
    // side.
    c.each(17, 6, 5, 28, [](int x, int y) { return (y / 5 % 2 ? crimson : linen)[x < 21 ? 5 : 3]; });
    for (const int y : {10, 25}) {
        c.tube(22, y + 1, 5, 3, steel, 2, 5, false);
        c.box(27, y - 1, 2, 7, steel[5]);
    }
    streaks(c, 2, 28, 15, 10, rust[2], 0.4, c.seed());
}

// Up the wall into a shaft, from which daylight falls.
void escape_ladder(canvas& c, int)
{
    c.box(2, 1, 20, 7, steel[2]);
    c.box(4, 2, 16, 5, snow[6]);
    // The rungs catch less light the deeper they are: the share of snow is 0.65 at row 7, 0.25 at
    // 15 and none from 23 on. The clamp keeps it from going negative, and 20.0 keeps the division
    // from being cut to whole numbers.
    for (int y = 7; y < 44; y += 4)
        c.box(7, y, 10, 2, mix(brass[4], snow[6], std::max(0, 20 - y) / 20.0));
    for (const int x : {6, 16})
        c.tube(x, 5, 2, 42, brass, 2, 5);
}

void fuel_sign(canvas& c, int)
{
    c.tube(17, 50, 6, 29, steel, 2, 5);
    cuboid(c, 2, 54, 36, 3, 49, crimson);
    // The base of the triangle is as wide as the disk below, from 14 to 26, so the two join into
    // one drop.
    c.polygon({{20, 7}, {26, 17}, {14, 17}}, brass[5]);
    c.disk(20, 19, 6, 5.5, brass[5]);
    const std::string_view prices[] = {"76 0.30", "93 0.40", "DT ----"};
    for (int line = 0; line < 3; ++line) {
        c.box(5, 28 + line * 8, 30, 7, ink);
        c.text(7, 29 + line * 8, prices[line], linen[6]);
    }
    streaks(c, 3, 6, 34, 20, rust[2], 0.3, c.seed());
}

}

void draw(album& art)
{
    // All drawers take a frame so that one table can hold them, but only the scaffolding and the
    // decorators' gear look at it.
    draw_props(art,
        {{"s_scaffolding", scaffolding}, {"s_tower_crane", tower_crane}, {"s_cement_mixer", cement_mixer},
            {"s_decorators_gear", decorators_gear}, {"s_buffer_stop", buffer_stop}, {"s_escape_ladder", escape_ladder},
            {"s_fuel_sign", fuel_sign}});
}

}
