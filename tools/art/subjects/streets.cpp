// What stands in the city's streets, yards, stairwells and tunnels.

#include "clutter.h"
#include "facades.h"
#include "growth.h"
#include "ironwork.h"
#include "sandbags.h"
#include "weathering.h"

namespace streets {

namespace {

// The remainder lets callers add an offset to a frame without a check: 5 gives brass again. A
// negative number would index before the array.
const ramp& bright(int which)
{
    static const ramp* colours[] = {&paint, &brass, &crimson, &blue};
    return *colours[which % 4];
}

// What has become of a post since its soldiers left. The wall fills the lower 22 px, and its upper bags lie 7 px below the top.

void daisies_on_the_wall(canvas& c)
{
    constexpr ramp leaves = faded(moss, birch, 0.3);
    // The leaves come first, so that the flowers stand in front of them. All the flowers are
    // placed at row 8, just within the upper bags.
    foliage(c, {{7, 9, 5, 2.4}, {14, 8.4, 5, 2.4}, {4, 12, 3, 3}}, leaves, 0.25, 0.9);
    for (const auto& [x, high] : {std::pair{4, 4}, {8, 6}, {12, 3}, {15, 5}})
        flower(c, x, 8, linen[5], linen[6], high);
}

void helmet_on_the_wall(canvas& c)
{
    c.layer(olive[1], [](canvas& left) {
        left.ball(11, 8, 5.5, 4.5, olive, 0.25, 0.95);
        // The ball reaches down to about row 12; cutting it from row 10 leaves a dome, and the
        // brim closes it at row 9. This is done on the canvas of the layer, because the same cut
        // in `c` would take a piece out of the wall.
        left.erase(4, 10, 14, 4);
        left.box(5, 9, 12, 1, olive[2]);
        left.box(21, 6, 4, 4, linen[4]);  // a mug
        left.box(21, 6, 1, 4, linen[6]);
        left.box(21, 6, 4, 1, linen[2]);
        left.set(25, 7, linen[4]);
    });
}

void ivy_on_the_wall(canvas& c) { lay_over(c, {12, 32, 3, 14}, ivy_leaves, &linen); }

void sand_from_a_torn_bag(canvas& c)
{
    constexpr ramp sand = faded(khaki, brass, 0.3);
    const int foot = c.height() - 1;
    c.box(18, foot - 11, 4, 2, earth[0]);
    for (int y = foot - 10; y <= foot; ++y) {
        // The square makes the sand fall as a thin stream and spread at the foot: `half` is 1 at
        // the top, 2 after 5 rows and 8 after 10, plus at most 1 by chance. The speck depends on
        // the row alone, so both sides widen together.
        const int down = y - foot + 10, half = 1 + down * down / 14 + int(1.6 * speck(y, 1, c.seed()));
        for (int x = 20 - half; x < 20 + half; ++x)
            c.set(x, y, sand[speck(x / 2, y, c.seed()) < 0.15 ? 2 : x < 20 ? 4 : 3]);
    }
}

void blanket_on_the_wall(canvas& c)
{
    constexpr int left = 6, width = 17, top = 7, hem = 17;
    constexpr ramp wool_blanket = faded(blue, stone, 0.35);
    c.layer(wool_blanket[0], [&](canvas& cloth) {
        cloth.each(left, top, width, c.height(), [&](int x, int y) {
            // Every 5 rows the folds move 1 px to the left, so they hang aslant: the one at column
            // 12 in the top row is at column 11 five rows further down.
            const int fold = (x - left + (y - top) / 5) % 6;
            // The hem is uneven and drops towards the right, by 3 px at the last column. Its fixed
            // seed gives it the same shape whatever the seed of the canvas.
            if (y > hem + 3 * hills(x, 0, 5, 91) + (x - left) / 5)
                return clear;
            const bool is_stripe = (y - top) % 7 == 4;
            return is_stripe ? linen[fold == 0 ? 2 : 4] : wool_blanket[y < top + 2 ? 5 : fold == 0 ? 2 : fold == 1 ? 4 : 3];
        });
    });
}

void sandbag_wall(canvas& c, int frame)
{
    // Indexed by frame, so a frame past the eighth entry would read beyond the table. An empty
    // entry leaves the wall as `sandbags` draws it, and the others paint over the finished wall.
    constexpr void (*since[])(canvas&) = {nullptr, daisies_on_the_wall, nullptr, helmet_on_the_wall, sand_from_a_torn_bag,
        ivy_on_the_wall, nullptr, blanket_on_the_wall};
    sandbags(c, 1, 31, 3, frame == 2 ? 2 : -1);
    if (since[frame])
        since[frame](c);
}

void stairs_up(canvas& c, int)
{
    c.each(3, 2, 26, 45, [](int, int y) {
        // Each step takes 5 rows: a bright edge, two rows of tread and two of shade. From row 28
        // upwards ink is mixed in, up to 26/30 at row 2, so the stairs vanish in the dark above.
        return mix(stone[y % 5 == 0 ? 5 : y % 5 > 2 ? 2 : 4], ink, std::max(0, 28 - y) / 30.0);
    });
    for (const int x : {1, 29})
        c.box(x, 2, 2, 42, wood[x < 9 ? 4 : 3]);
}

void letter_boxes(canvas& c, int)
{
    cuboid(c, 1, 29, 30, 3, 24, blue);
    for (int box = 0; box < 12; ++box) {
        // Four boxes to a row, 7 px apart both ways: box 6 is the third of the second row, at 17,
        // 14.
        const int x = 3 + box % 4 * 7, y = 7 + box / 4 * 7;
        // This picks boxes 2 and 7, whose fronts are dark.
        c.box(x, y, 6, 6, box % 5 == 2 ? ink : blue[4]);
        c.box(x + 1, y + 1, 4, 1 + (box % 3 == 0), box % 3 ? blue[1] : linen[6]);
    }
}

void upright_piano(canvas& c, int)
{
    cuboid(c, 1, 29, 30, 4, 23, bark, 4);
    // The black keys fill the upper two of the four rows. At columns 5, 16 and 27 a white key is
    // dark instead.
    c.each(2, 16, 28, 4, [](int x, int y) { return x % 3 == 0 && y < 18 ? ink : linen[x % 11 == 5 ? 1 : 6]; });
    c.box(12, 9, 8, 6, linen[5]);
    c.box(4, 21, 24, 7, bark[1]);
    c.box(14, 26, 4, 1, brass[5]);
}

void cot(canvas& c, int)
{
    c.box(2, 8, 20, 11, linen[3]);
    c.box(10, 10, 11, 7, flesh[4]);
    // The rails and bars come after the bedding, so that the near side of the cot stands in front
    // of it.
    for (const int y : {3, 12}) {
        c.box(1, y, 22, 1, linen[6]);
        for (int x = 1; x < 23; x += 3)
            c.box(x, y, 1, y > 9 ? 11 : 6, linen[5]);
    }
}

void pram(canvas& c, int)
{
    c.disk(8, 10, 6, 4.5, blue[3]);
    c.ball(5.5, 6.5, 4, 4.5, blue, 0.3, 0.8);
    c.box(7, 7, 6, 2, ink);
    c.line(12, 8, 14, 3, steel[5]);
    for (const int x : {4, 12})
        c.disk(x, 16.5, 2.4, 2.4, steel[4]);
}

void toys(canvas& c, int frame)
{
    if (frame % 2) {  // a bear
        c.ball(7, 8, 3.4, 3, wood, 0.4, 0.9);
        c.ball(7, 4, 2.6, 2.4, wood, 0.4, 0.9);
        c.box(4, 1, 2, 2, wood[4]);
        c.box(9, 1, 2, 2, wood[4]);
    } else {
        // Two places on from the block's colour in a cycle of four, the ball always differs from
        // it: in frame 0 it is crimson beside a block in `paint`.
        c.ball(5, 7, 3.4, 3.4, bright(frame + 2), 0.4, 0.9);
    }
    side_box(c, 11, 7, 4, 4, bright(frame));
}

void floor_mattress(canvas& c, int frame)
{
    c.each(1, 4, 22, 11, [](int x, int y) { return linen[y > 12 ? 2 : x % 4 ? 4 : 3]; });
    // The stain moves 2 px to the left with each frame, and its colour changes as well.
    c.disk(15 - frame * 2, 9, 6, 4, (frame == 1 ? blood : frame ? wool : olive)[3]);
}

void cell_bars(canvas& c, int)
{
    for (int x = 1; x < 32; x += 5)
        c.box(x, 2, 1, 33, steel[5]);
    for (const int y : {2, 18, 33})
        c.box(0, y, 32, 2, steel[3]);
}

void server_rack(canvas& c, int frame)
{
    cuboid(c, 1, 35, 14, 5, 28, gunmetal);
    for (int y = 9; y < 32; y += 4) {
        c.box(3, y, 10, 3, gunmetal[1]);
        // The lights shift sideways from unit to unit and from frame to frame, but stay within
        // columns 4 to 11. In each of frames 0 to 2 two of the six burn red, in frame 0 those at
        // rows 9 and 21; a higher frame would have none.
        c.box(4 + (y + frame * 3) % 7, y + 1, 2, 1, (y % 3 == frame ? fire : rot)[4]);
    }
}

void subway_carriage(canvas& c, int frame)
{
    // The wheels go first, so that the body covers their upper halves.
    for (const int x : {20, 36, 124, 140})
        c.disk(x, 50, 5, 5, steel[2]);
    c.box(2, 20, 156, 29, blue[3]);
    c.tube(2, 3, 156, 18, steel, 3, 5, false);
    for (int x = 10; x < 150; x += 18)
        c.box(x, 8, 9, 4, steel[2]);
    c.box(2, 39, 156, 2, linen[5]);
    // Bays 1, 4 and 7 are doors, the rest windows. The frame singles out one door: 0 the first, 1
    // the second, 2 the third.
    for (int bay = 0; bay < 8; ++bay)
        if (const int x = 7 + bay * 19; bay % 3 == 1)
            door(c, x, 48, blue, bay == 1 + frame * 3, 15, 25);
        else
            window(c, x, 24, 15, 12, steel, c.random() < 0.4 ? pane::broken : pane::dark);
    corrode(c, 2, 3, 156, 46, 0.2);
}

// People walk over them, so nothing stands up: a kerb that is level with the pavement, and treads that grow darker and narrower
// between two walls, down to the way in.
void stairs_down(canvas& c, int)
{
    constexpr int left = 5, right = 42, back = 19, front = 47, tread = 4;
    constexpr rgba kerb = mix(stone[4], brick[4], 0.3);
    c.each(left, back, right - left + 1, front - back + 1, [&](int x, int y) {
        // `down` is 0 at the near edge and 1 at the far one, and narrows and darkens everything.
        // At row 33 it is 0.5, so each wall is 4 px wide, the treads run from column 11 to 36, and
        // they are mixed with 0.425 of ink.
        const double down = double(front - y) / (front - back), narrow = 8 * down;
        if (y < back + 2 || x < left + 2 || x > right - 2)
            return kerb;
        if (x < left + 2 + narrow)
            return mix(brick[1], ink, 0.5 * down);
        if (x > right - 2 - narrow)
            return mix(brick[(y + x / 5 % 2) % 3 ? 3 : 2], ink, 0.6 * down);
        // The order of the tests matters: the kerb and the walls have been dealt with above, so
        // this blackens only the way in between the walls, from row 25 upwards.
        if (down > 0.78)
            return ink;
        return mix(stone[(front - y) % tread == tread - 1 ? 2 : 4], ink, 0.85 * down);
    });
    c.line(24, front - 2, 24, back + 8, steel[5]);
}

void subway_stairs(canvas& c, int frame)
{
    // The stairs come first, since the post of the sign stands on their kerb. The four strokes on
    // the disk make an M.
    stairs_down(c, frame);
    c.box(5, 10, 2, 10, steel[4]);
    c.disk(7, 7, 6, 6, linen[5]);
    c.line(4, 10, 5, 4, blood[4]);
    c.line(5, 4, 7, 8, blood[4]);
    c.line(7, 8, 9, 4, blood[4]);
    c.line(9, 4, 10, 10, blood[4]);
}

void ticket_gate(canvas& c, int)
{
    cuboid(c, 1, 21, 8, 9, 10, steel);
    c.box(3, 4, 4, 2, crimson[4]);
    c.line(9, 11, 14, 11, steel[6]);
    c.line(9, 11, 13, 16, steel[5]);
}

void kiosk(canvas& c, int frame)
{
    constexpr std::string_view trades[] = {"PRESS", "KVAS", "TABAK", "ICE"};
    cuboid(c, 3, 51, 42, 1, 32, bright(frame));
    cuboid(c, 1, 23, 46, 13, 9, steel, 4);
    // Half the width of the word is taken off the middle of the kiosk, so words of different
    // lengths are all centred. The frame indexes `trades` directly and has to be below 4.
    c.text(24 - canvas::text_width(trades[frame]) / 2, 16, trades[frame], linen[6]);
    window(c, 6, 26, 22, 14, linen, frame % 2 ? pane::boarded : pane::broken);
    c.box(5, 40, 24, 2, wood[4]);
    door(c, 31, 50, bright(frame), frame == 2, 12, 24);
    corrode(c, 1, 1, 46, 50, 0.18);
}

void fuel_pump(canvas& c, int frame)
{
    cuboid(c, 1, 31, 14, 2, 2, stone);
    cuboid(c, 2, 28, 10, 4, 22, frame ? brass : crimson);
    c.box(4, 9, 6, 5, linen[5]);
    c.box(5, 11, 4, 1, ink);
    c.line(12, 11, 14, 22, wool[2]);
    c.line(14, 22, 11, 20, wool[3]);
    corrode(c, 2, 2, 10, 26, 0.2);
}

// The sun has bleached its paper, which has come off a corner, and a creeper has come up one post.
void billboard(canvas& c, int frame)
{
    constexpr std::string_view slogans[] = {"SALE", "ATOM", "SMILE", "SOON"};
    constexpr rgba board = mix(stone[3], khaki[3], 0.5), shade = with_alpha(ink, 64);
    for (const int x : {14, 62})
        c.tube(x, 44, 4, 27, steel, 2, 4);
    c.box(1, 2, 78, 44, steel[3]);
    c.box(3, 4, 74, 40, mix(bright(frame + 2)[3], stone[2], 0.4));
    c.ball(60, 26, 12, 12, faded(frame % 2 ? brass : skin, stone, 0.35), 0.45, 0.8);
    c.box(55, 22, 2, 3, ink);
    c.box(63, 22, 2, 3, ink);
    c.box(56, 31, 8, 1, crimson[2]);
    lettering(c, 26, 10, slogans[frame], linen[5], 2);
    // The fixed salt ties the place of the tear and the size of the lost corner to the frame; the
    // seed of the canvas changes only how ragged their edges are.
    const double tear = 42 + 8 * speck(frame, 1, 401), corner = 96 + 12 * speck(frame, 2, 401);
    const auto is_gone = [&](int x, int y) {
        const double ragged = 3 * speck(x / 2, y / 3, c.seed());
        // The first test takes the lower right corner, the second a wedge that opens downwards
        // from row 18. At row 38 it reaches less than 5 px to either side of `tear`, and less
        // still where the edge is ragged.
        return x + y + ragged > corner || std::abs(x - tear) + ragged < (y - 18) / 4.0;
    };
    // This goes over the finished picture and its lettering, so both are torn with the paper. A
    // bare pixel whose upper left neighbour still has paper gets the pale edge of the tear; the
    // others show the board, with a joint every 10 rows.
    c.each(3, 4, 74, 40, [&](int x, int y) {
        if (is_gone(x, y))
            return !is_gone(x - 1, y - 1) ? mix(linen[4], stone[4], 0.3) : y % 10 == 0 ? mix(board, stone[1], 0.4) : board;
        return x + 2 * y > 110 ? shade : clear;
    });
    foliage(c, {{5, 20, 4, 6}, {7, 31, 7, 8}, {16, 39, 12, 7}, {30, 43, 9, 4}, {15, 52, 4, 7}, {16, 63, 5, 6}},
        faded(moss, pine, 0.3), 0.25, 0.75);
}

// Its mosaic lies in the shade of a roof on which moss grows. Half of the bench is gone.
void bus_shelter(canvas& c, int)
{
    mosaic(c, 5, 16, 54, 26);
    c.each(5, 16, 54, 26, [&](int x, int y) {
        // Rounding down to even coordinates makes the mosaic fall off in blocks of 2 by 2 px
        // instead of single pixels. What is left gets a grey film.
        const bool fallen_off = clouds(x / 2 * 2, y / 2 * 2, 9, c.seed() + 3) > 0.64;
        return fallen_off ? mix(stone[3], khaki[3], 0.4) : with_alpha(stone[2], 118);
    });
    // The shade of the roof fades from an alpha of 150 to 22 over nine rows. Two rows more would
    // make it negative.
    for (int depth = 0; depth < 9; ++depth)
        c.box(5, 16 + depth, 54, 1, with_alpha(ink, 150 - 16 * depth));
    streaks(c, 6, 20, 52, 20, stone[1], 0.3, c.seed());
    for (const int x : {12, 30, 49})
        c.box(x, 38, 2, 7, steel[2]);
    // The upper board is whole and the lower one ends at column 34, so the support at 49 carries
    // only the upper one.
    for (const int y : {36, 39}) {
        const int length = y == 36 ? 42 : 25;
        c.box(10, y, length, 2, wood[3]);
        c.box(10, y, length, 1, wood[4]);
        c.box(10, y + 2, length, 1, wood[1]);
    }
    for (const int x : {2, 58})
        side_box(c, x, 16, 4, 31, stone);
    cuboid(c, 1, 17, 62, 12, 3, faded(stone, khaki, 0.2), 4);
    c.each(1, 2, 62, 12, [&](int x, int y) {
        // The rows from 11 down, at the front of the roof, get a bonus, so moss is thicker there.
        // Clouds of 0.52 with a middling speck give 0.58 at row 12, which is moss, but 0.52 at row
        // 5, which stays bare.
        const double grown = clouds(x, y * 1.4, 12, c.seed() + 1) + 0.2 * (speck(x, y, 5) - 0.5) + (y > 10 ? 0.06 : 0);
        return grown > 0.66 ? mix(moss[4], stone[3], 0.2)
            : grown > 0.57  ? moss[3]
            : grown > 0.54  ? mix(moss[2], stone[3], 0.4)
                            : clear;
    });
    streaks(c, 2, 14, 60, 9, rust[2], 0.2, c.seed() + 2);
}

void playground_swing(canvas& c, int)
{
    for (const int x : {7, 40}) {
        c.line(x, 4, x - 5, 38, paint[4], 2);
        c.line(x, 4, x + 5, 38, paint[3], 2);
    }
    c.box(6, 3, 36, 2, brass[4]);
    // One chain is 3 px shorter than the other, and the seat drawn between their ends hangs askew.
    for (const int x : {17, 29})
        c.line(x, 5, x, x < 20 ? 29 : 26, steel[4]);
    c.line(16, 29, 30, 27, crimson[4], 2);
    corrode(c, 0, 0, 48, 40, 0.3);
}

void playground_rocket(canvas& c, int)
{
    // The slide and the fins come before the hull, which covers the places where they join it.
    c.line(20, 32, 37, 53, steel[5], 4);
    c.polygon({{1, 55}, {7, 36}, {21, 36}, {26, 55}, {20, 48}, {8, 48}}, crimson[3]);
    c.tube(6, 15, 16, 31, linen, 3, 5);
    c.polygon({{6, 15}, {14, 1}, {22, 15}}, crimson[4]);
    c.disk(14, 23, 3.4, 3.4, ink);
    c.disk(14, 36, 3.4, 5, ink);
    corrode(c, 0, 0, 40, 56, 0.25);
}

void flower_bed(canvas& c, int frame)
{
    cuboid(c, 1, 27, 46, 14, 6, stone);
    c.box(4, 9, 40, 10, earth[2]);
    for (int weed = 0; weed < 26; ++weed) {
        // Roots stay inside the earth, while the tips may rise above the bed. Weeds lean left,
        // stand straight or lean right in turn, and every fifth bears a blossom at its tip.
        const int x = c.random_whole(5, 42), y = c.random_whole(11, 18), tall = c.random_whole(3, 9);
        c.line(x, y, x + weed % 3 - 1, y - tall, (frame == 2 ? khaki : moss)[4 + weed % 2]);
        if (weed % 5 == 0)
            c.box(x, y - tall, 2, 2, bright(frame + 1)[5]);
    }
}

// A worker holds the atom up to the sky.
void monument(canvas& c, int)
{
    cuboid(c, 1, 103, 46, 14, 6, stone);
    cuboid(c, 10, 93, 28, 8, 24, brick, 4);
    c.box(17, 76, 14, 8, brass[3]);
    c.line(20, 64, 22, 46, paint[4], 5);
    c.line(30, 64, 26, 46, paint[2], 5);
    c.polygon({{16, 28}, {32, 28}, {31, 50}, {17, 52}}, paint[3]);
    c.line(17, 29, 12, 44, paint[4], 3);
    c.line(31, 29, 36, 14, paint[3], 3);
    c.ball(24, 23, 4, 5, paint, 0.3, 0.9);
    c.line(19, 30, 19, 49, paint[5]);
    c.ball(37, 8, 3, 3, brass, 0.5, 1);
    // Both lines pass through 37, 8, the middle of the ball, and are drawn after it, so that the
    // orbits cross in front of the nucleus.
    c.line(30, 4, 44, 12, brass[4]);
    c.line(30, 12, 44, 4, brass[4]);
}

void ferris_wheel(canvas& c, int)
{
    constexpr int cabins = 12;
    constexpr spot hub{80, 74};
    // `turn` counts cabins, not degrees: 3 is a quarter of the circle, and since rows count
    // downwards it leads from the right to the bottom.
    const auto on_rim = [&](double turn, double radius) {
        return spot{hub.x + radius * std::cos(turn * 6.283 / cabins), hub.y + radius * std::sin(turn * 6.283 / cabins)};
    };
    cuboid(c, 1, 183, 158, 14, 5, stone);
    for (int spoke = 0; spoke < cabins; ++spoke)
        for (const double radius : {44.0, 68.0}) {
            // Straight lines from one spoke to the next make each rim a polygon of twelve sides.
            // The offset of 0.3 keeps the spokes off the exact horizontal and vertical.
            const spot from = on_rim(spoke + 0.3, radius), to = on_rim(spoke + 1.3, radius);
            c.line(from.x, from.y, to.x, to.y, rust[4], 2);
            c.line(hub.x, hub.y, from.x, from.y, rust[3]);
        }
    for (const int foot : {36, 124})
        c.line(hub.x, hub.y, foot, 172, steel[foot < 80 ? 5 : 3], 4);
    c.ball(hub.x, hub.y, 7, 7, rust);
    for (int cabin = 0; cabin < cabins; ++cabin) {
        // With the same offset as the spokes, each cabin hangs from a corner of the outer rim.
        // What follows is measured straight down from the hook, so cabins stay upright all round.
        // The lowest hook is at row 141, which puts its drum at 163, above the feet of the
        // supports at 172.
        const spot hook = on_rim(cabin + 0.3, 68);
        c.disk(hook.x, hook.y + 3, 8, 3, brass[5]);
        c.line(hook.x, hook.y + 4, hook.x, hook.y + 13, steel[4]);
        drum(c, int(hook.x) - 7, int(hook.y) + 22, 14, 6, brass);
    }
    corrode(c, 0, 0, 160, 164, 0.15);
}

void bumper_car(canvas& c, int frame)
{
    c.disk(14, 15, 13, 4, wool[1]);
    c.ball(14, 12, 11, 5.5, bright(frame), 0.4, 0.9);
    c.disk(12, 10, 5, 2.4, ink);
    c.line(5, 10, 4, 1, steel[5]);
    corrode(c, 2, 6, 24, 10, 0.25);
}

void advert_column(canvas& c, int frame)
{
    drum(c, 2, 43, 16, 29, linen);
    // The bills alternate between two columns, the right one a shade darker. Two in the same
    // column begin 8 rows apart and are 7 high, so a row of the drum shows between them.
    for (int bill = 0; bill < 5; ++bill)
        c.box(3 + bill % 2 * 7, 15 + bill * 4, 6, 7, bright(bill + frame)[4 - bill % 2]);
    c.ball(10, 8, 9, 5.5, pine, 0.3, 0.9);
    c.box(9, 1, 2, 3, pine[5]);
}

// A block of concrete in red and white that closes a road, wider at its foot. One still has its lamp, the other has lost a
// corner.
void tank_trap(canvas& c, int frame)
{
    constexpr ramp concrete = faded(stone, khaki, 0.45), white = faded(khaki, linen, 0.5), red = faded(crimson, rust, 0.5);
    constexpr int top = 4, front = 7, foot = 14;
    const int right = c.width() - 1;
    c.box(1, top, right - 1, front - top, concrete[6]);
    c.each(1, front, right - 1, foot - front, [&](int x, int y) {
        const int step = x >= right - 2 ? 2 : y == front ? 5 : 4;
        // Slanting bands 5 px wide: in row 7 columns 2 to 6 are red and 7 to 11 white, and each
        // row further down moves them 1 px to the left.
        const bool is_red = (x + y + 1) / 5 % 2 == 0, has_peeled = hills(x, y, 4, c.seed() + 3) > 0.68;
        return has_peeled ? concrete[step] : is_red ? red[step - 1] : white[step];
    });
    c.box(0, foot, right + 1, 2, concrete[5]);
    c.box(0, foot + 2, right + 1, 3, concrete[3]);
    c.box(0, c.height() - 1, right + 1, 1, concrete[1]);
    for (const int x : {4, 13})  // where a fork lifts it
        c.box(x, foot + 3, 3, 2, concrete[1]);
    if (frame == 0) {
        c.box(3, 0, 4, 4, brass[4]);
        c.box(3, 0, 2, 2, brass[6]);
        c.box(3, 4, 4, 1, stone[1]);
    } else {
        // Two cuts of different width break the corner off in steps. The rusty bar comes after
        // them, or they would cut it away too.
        c.erase(right - 4, top, 5, 2);
        c.erase(right - 2, top + 2, 3, 2);
        c.line(right - 4, top + 1, right - 2, top - 2, rust[3]);
    }
    soft_edge(c, 0.85);
}

}

void draw(album& art)
{
    // All these functions share one signature, so that a table can hold them; those with a single
    // look leave the frame unnamed. A new prop needs such a function and an entry here.
    draw_props(art,
        {{"s_sandbag_wall", sandbag_wall}, {"s_stairs_up", stairs_up}, {"s_letter_boxes", letter_boxes},
            {"s_upright_piano", upright_piano}, {"s_cot", cot}, {"s_pram", pram}, {"s_toys", toys},
            {"s_floor_mattress", floor_mattress}, {"s_cell_bars", cell_bars}, {"s_server_rack", server_rack},
            {"s_subway_carriage", subway_carriage}, {"s_subway_stairs", subway_stairs}, {"s_stairs_down", stairs_down},
            {"s_ticket_gate", ticket_gate}, {"s_kiosk", kiosk}, {"s_fuel_pump", fuel_pump}, {"s_billboard", billboard},
            {"s_bus_shelter", bus_shelter}, {"s_playground_swing", playground_swing}, {"s_playground_rocket", playground_rocket},
            {"s_flower_bed", flower_bed}, {"s_monument", monument}, {"s_ferris_wheel", ferris_wheel},
            {"s_bumper_car", bumper_car}, {"s_advert_column", advert_column}, {"s_tank_trap", tank_trap}});
}

}
