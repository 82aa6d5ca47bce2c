// What stands in workshops, stores and guard rooms, and in the Corporation's corner of the hub.

#include "album.h"
#include "ironwork.h"
#include "masonry.h"

namespace workshops {

namespace {

// Of its two doors at least one stands open or is gone, so that nobody takes it for the cabinet that can be searched.
void locker(canvas& c, int frame)
{
    // A shut leaf is painted as part of the front, while an ajar or gone one first exposes the
    // dark inside; the loop below branches on this.
    enum class leaf { shut, ajar, gone };
    struct state {
        const ramp& colours;
        std::array<leaf, 2> doors;
        // Null means nothing was left. The coat shows only behind a leaf that is gone, so a row
        // with a coat but no gone leaf would never display it.
        const ramp* left_behind;  // somebody's coat
    };
    // One row per frame, and frame indexes the table unchecked, so it must stay within 0 to 5. A
    // new row has to keep at least one leaf ajar or gone.
    static const state states[] = {{khaki, {leaf::shut, leaf::ajar}, &crimson}, {khaki, {leaf::gone, leaf::shut}, &blue},
        {khaki, {leaf::ajar, leaf::gone}, nullptr}, {paint, {leaf::gone, leaf::ajar}, &leather},
        {steel, {leaf::shut, leaf::gone}, &olive}, {paint, {leaf::ajar, leaf::shut}, nullptr}};
    const auto& [colours, doors, coat] = states[frame];
    cuboid(c, 1, 35, 14, 4, 29, colours, 5);
    for (int side = 0; side < 2; ++side) {
        // The left leaf covers columns 2 to 6 and the right one 9 to 13, which leaves room for the
        // post drawn after the loop.
        const int x = side ? 9 : 2;
        const leaf door = doors[std::size_t(side)];
        if (door == leaf::shut) {
            for (int y = 9; y < 14; y += 2)
                c.box(x + 1, y, 3, 1, colours[1]);
            // The handle sits on the edge nearest the middle: column 6 on the left leaf, column 9
            // on the right.
            c.box(x + (side ? 0 : 4), 19, 1, 3, steel[6]);
            continue;
        }
        // Painted from back to front: dark inside, shelf, coat, then the leaf. Another order would
        // bury the coat or the leaf under the ink.
        c.box(x, 7, 5, 26, ink);
        c.box(x, 12, 5, 1, colours[3]);
        if (coat && door == leaf::gone) {
            c.box(x + 1, 14, 4, 11, (*coat)[3]);
            c.box(x + 1, 14, 1, 11, (*coat)[4]);
        }
        // An ajar leaf shrinks to a strip two wide at the outer side of its opening, columns 2 to
        // 3 on the left or 12 to 13 on the right, lit differently on each side.
        if (door == leaf::ajar)
            c.box(side ? x + 3 : x, 7, 2, 26, colours[side ? 2 : 5]);
    }
    c.box(8, 7, 1, 26, colours[1]);
    corrode(c, 1, 2, 14, 33, 0.25);
    c.outline(colours[0]);
}

// One thing on a board of a rack; returns its width.
int stock_item(canvas& c, int x, int foot)
{
    // The width returned must match what is drawn, since the caller steps on by it. The default
    // case draws nothing but still takes up 5, leaving a small gap.
    switch (c.random_whole(0, 6)) {
    case 0: cuboid(c, x, foot, 9, 2, 6, khaki, 5); return 9;
    case 1: cuboid(c, x, foot, 7, 2, 4, wood, 5); return 7;
    case 2:
        c.tube(x, foot - 6, 5, 6, c.random() < 0.5 ? crimson : blue, 2, 5);
        c.box(x, foot - 7, 5, 1, steel[5]);
        return 5;
    case 3:
        c.disk(x + 4, foot - 4, 4, 4, rust[4]);
        c.disk(x + 4, foot - 4, 1.6, 1.6, ink);
        return 8;
    case 4:
        c.tube(x, foot - 6, 8, 6, paint, 2, 5, false);
        c.box(x + 8, foot - 4, 2, 2, steel[5]);
        return 10;
    default: return 5;
    }
}

// Plundered: most of its boards are bare.
void parts_rack(canvas& c, int)
{
    const int w = c.width(), h = c.height();
    c.box(1, 3, w - 2, h - 5, gunmetal[1]);
    c.box(1, 1, w - 2, 3, steel[4]);
    // Boards are laid from the bottom up, 11 apart. With a height of 48 they come at 44, 33, 22
    // and 11.
    for (int board = h - 4; board > 10; board -= 11) {
        // The widest item is 10, so one starting at the last possible place, w - 13, ends at w -
        // 4, just short of the right upright.
        for (int x = 4; x < w - 12;)
            x += c.random() < 0.7 ? 12 : stock_item(c, x, board) + 1;
        c.box(1, board, w - 2, 2, rust[4]);
        c.box(1, board, w - 2, 1, rust[5]);
    }
    c.box(1, 1, 2, h - 2, blue[4]);
    c.box(w - 3, 1, 2, h - 2, blue[3]);
    c.outline();
}

void workbench(canvas& c, int)
{
    // Legs go first, so that the bench top drawn later covers their upper ends.
    for (const int x : {3, 42})
        c.box(x, 22, 3, 9, steel[3]);
    cuboid(c, 28, 29, 13, 0, 7, paint, 5);
    c.box(32, 25, 5, 1, steel[6]);
    cuboid(c, 1, 23, 46, 11, 3, bark, 5);
    c.disk(27, 16, 4, 1.6, bark[2]);
    cuboid(c, 4, 16, 9, 3, 5, blue, 5);  // the vice
    c.box(8, 8, 1, 4, ink);
    c.line(3, 15, 3, 20, steel[6]);
    c.line(17, 17, 23, 13, wood[6]);  // a hammer
    c.box(22, 11, 3, 4, steel[5]);
    c.polygon({{30, 12}, {40, 12}, {40, 16}, {30, 14}}, steel[6]);  // a saw
    c.box(40, 12, 4, 4, crimson[4]);
    c.outline();
}

void radio_set(canvas& c, int)
{
    for (const int x : {2, 28})
        c.box(x, 20, 2, 7, wood[2]);
    cuboid(c, 1, 21, 30, 8, 2, wood, 5);
    cuboid(c, 3, 16, 18, 3, 9, olive, 5);
    c.box(5, 8, 9, 3, fire[5]);
    c.box(10, 8, 1, 3, ink);
    for (const int x : {5, 9, 13})
        c.box(x, 12, 2, 2, linen[5]);
    for (int y = 8; y < 14; y += 2)
        c.box(16, y, 4, 1, ink);
    c.box(18, 1, 1, 4, steel[6]);
    c.box(25, 11, 1, 6, steel[4]);
    c.disk(25.5, 10, 2, 2, steel[6]);
    c.outline();
}

void key_board(canvas& c, int)
{
    cuboid(c, 1, 35, 14, 3, 29, wood, 4);
    c.box(3, 8, 10, 18, wood[1]);
    // Hooks 1 and 5 are left out, so seven of the nine places are filled.
    for (int hook = 0; hook < 9; ++hook)
        if (hook % 4 != 1) {
            // Three columns by three rows: hook 7 falls in column 1, row 2, giving x = 7 and y =
            // 21.
            const int x = 4 + hook % 3 * 3, y = 9 + hook / 3 * 6;
            c.box(x, y, 1, 2, brass[5]);
            c.box(x, y + 2, 2, 2, hook % 2 ? crimson[4] : linen[5]);
        }
    c.box(6, 29, 4, 1, brass[4]);
    c.outline();
}

void rifle_rack(canvas& c, int)
{
    cuboid(c, 1, 27, 30, 2, 23, steel, 5);
    c.box(3, 5, 26, 19, paint[3]);
    // Only 10 and 20 divide evenly by 10, so the two middle rifles get dark stocks and the outer
    // two wooden ones.
    for (const int x : {5, 10, 20, 25}) {
        c.box(x, 6, 1, 7, ink);
        c.box(x, 11, 2, 7, gunmetal[1]);
        c.box(x + 2, 14, 2, 2, gunmetal[1]);
        c.box(x - 1, 18, 3, 6, x % 10 ? wood[4] : gunmetal[1]);
    }
    // Drawn after the rifles so that the bar passes in front of them.
    c.box(3, 12, 26, 1, brass[4]);
    c.outline();
}

// Leaves the outline to its callers, which first put their own things on the counter and then
// outline the whole once.
void corporate_counter(canvas& c)
{
    cuboid(c, 1, 27, 30, 8, 9, gunmetal, 6);
    c.box(1, 20, 30, 4, crimson[3]);
    c.box(1, 20, 30, 1, crimson[4]);
    c.polygon({{16, 19}, {19, 22}, {16, 25}, {13, 22}}, linen[6]);
}

void sales_counter(canvas& c, int)
{
    corporate_counter(c);
    c.box(3, 13, 15, 2, ink);
    c.box(3, 13, 4, 3, khaki[4]);
    c.box(10, 15, 2, 2, ink);
    cuboid(c, 21, 16, 8, 2, 6, linen, 5);
    c.box(22, 11, 6, 2, lamp[4]);
    c.outline();
}

void operations_desk(canvas& c, int)
{
    corporate_counter(c);
    cuboid(c, 3, 15, 17, 1, 11, wool, 4);
    c.box(4, 5, 15, 8, crimson[1]);
    // Each stroke starts where the last one ended, making one unbroken graph; the final climb is
    // the brightest.
    c.line(5, 11, 9, 9, crimson[5]);
    c.line(9, 9, 12, 10, crimson[5]);
    c.line(12, 10, 17, 6, crimson[6]);
    cuboid(c, 23, 16, 6, 2, 2, crimson, 6);
    c.outline();
}

void armour_stand(canvas& c, int)
{
    cuboid(c, 1, 27, 30, 4, 3, gunmetal, 6);
    // Everything on a stand is placed relative to x. The widest part runs from x - 6 to x + 7, so
    // the two cover 2 to 15 and 17 to 30, one column apart.
    for (const auto& [x, cloth] : {std::pair{8, &crimson}, {23, &wool}}) {
        c.box(x, 17, 2, 5, steel[3]);
        side_box(c, x - 4, 9, 10, 9, *cloth);
        c.box(x - 6, 8, 14, 3, (*cloth)[5]);
        c.box(x - 3, 14, 3, 3, khaki[4]);
        c.box(x + 2, 14, 3, 3, khaki[4]);
        c.ball(x + 1, 4.5, 3.6, 3.4, *cloth, 0.4, 0.9);
        c.box(x - 1, 5, 5, 1, lamp[5]);
    }
    c.outline();
}

// Rollers between two beams.
void log_way(canvas& c, int length, int log_from, int log_to)
{
    // The way is built from the back forward, with the log laid last so that it rests over rollers
    // and beams.
    for (int x = 4; x < length; x += 16)
        c.box(x, 26, 3, 5, wood[2]);
    c.box(0, 15, length, 11, gunmetal[1]);
    for (int x = 1; x < length - 2; x += 8)
        c.tube(x, 16, 4, 9, steel, 3, 6);
    c.box(0, 14, length, 2, wood[4]);
    cuboid(c, 0, 28, length, 1, 3, wood, 5);
    // Equal ends mean an empty way, which is how callers ask for no log.
    if (log_to > log_from) {
        c.tube(log_from, 13, log_to - log_from, 8, bark, 2, 5, false);
        c.disk(log_to, 17, 2, 4, wood[5]);
    }
    // A way shorter than its canvas stops inside the picture, so its end is closed with a block;
    // one that fills the width stays open to run on.
    if (length < c.width())
        cuboid(c, length - 4, 29, 4, 12, 7, rust, 5);
    c.outline();
}

// A casing over the belt, with a curtain of rubber strips.
void belt_hood(canvas& c, const ramp& colours, bool mouth_shows)
{
    // The front takes three fifths of the height, rounded down, and the top gets the rest less 6:
    // at a height of 40, 24 and 10.
    const int w = c.width(), h = c.height(), front = h * 3 / 5;
    cuboid(c, 1, h - 1, w - 2, h - front - 6, front, colours, 5);
    rivets(c, 2, h - front, w - 4, front - 3, colours);
    corrode(c, 1, 4, w - 2, h - 5, 0.3);
    hazard_stripes(c, 2, h - 16, w - 4, 3);
    // Every third column is ink, parting the strips, and so is everything from h - 5 down, where
    // the strips end above the belt.
    if (mouth_shows)
        c.each(w / 5, h - 13, w * 3 / 5, 11, [=](int x, int y) { return x % 3 && y < h - 5 ? gunmetal[3] : ink; });
    else
        gauge(c, w / 2, h - 8);
    // Only a casing wider than 32 has room for the extra fittings.
    if (w > 32) {
        drum(c, 8, 15, 12, 10, steel);
        gauge(c, w - 12, h - 22);
        c.box(w - 24, h - 24, 3, 3, crimson[5]);
    }
    c.outline();
}

}

void draw(album& art)
{
    art.draw("s_scaffale_armadietti", locker);
    art.draw("s_scaffale_work_h", parts_rack);
    art.draw("s_table_work_big", workbench);
    art.draw("s_radio_desk", radio_set);
    art.draw("s_armadio_chiavi", key_board);
    art.draw("s_gun_scaffale", rifle_rack);
    art.draw("s_shop_trader_faction2", sales_counter);
    art.draw("s_shop_faction2", operations_desk);
    art.draw("s_shop_armor2", armour_stand);
    // The lambdas fix the measurements and drop the frame number, which these shapes don't use.
    // Length comes first, then the start and end of the log.
    art.draw("s_sawmill_corsia1", [](canvas& c, int) { log_way(c, 32, 0, 0); });
    art.draw("s_sawmill_corsia2", [](canvas& c, int) { log_way(c, 32, 0, 14); });
    art.draw("s_sawmill_corsia_modular", [](canvas& c, int) { log_way(c, 32, 3, 26); });
    art.draw("s_sawmill_corsia_modular_end", [](canvas& c, int) { log_way(c, 26, 0, 0); });
    art.draw("s_nastro_porta_h", [](canvas& c, int) { belt_hood(c, brass, false); });
    art.draw("s_nastro_porta_v", [](canvas& c, int) { belt_hood(c, brass, true); });
    art.draw("s_nastro_porta_big", [](canvas& c, int) { belt_hood(c, paint, true); });
}

}
