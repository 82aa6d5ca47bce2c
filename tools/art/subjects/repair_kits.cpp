// Repair kits, 32 x 32. What cleans and patches lies open, what rebuilds is heavy; pistols are blue, rifles red, long guns green.

#include "album.h"
#include "joinery.h"

namespace repair_kits {

namespace {

// The shape is drawn in one pale colour, so the cleaning kit and the rebuild kit of a weapon can
// share its mark on any ground.
void stencil(canvas& c, int x, int y, std::string_view shape) { c.draw(picture({{"m", linen[6]}}, shape), x, y); }

// Rows within a mark are equally long: 9, 17 and 22 places. Callers centre them by hand, so a new
// width needs new x values there: 22 places at x = 5 leave 4 on either side of a chest that spans
// 30 from x = 1.
constexpr std::string_view
    pistol_mark = "mmmmmmmmm\nmmmmmmmmm\n.mmm.m...\nmmm......\nmmm......",
    rifle_mark = "......m.......m..\nmmmmmmmmmmmmmmmmm\nmmmmmmmmmmmm.....\nmm..m..mm........\n....m...mm.......",
    long_gun_mark =
        ".......mmmmm..........\n........m.m...........\n.mmmmmmmmmmmmmmmmmmmmm\nmmmmmmmmmmmmm.........\nmmm...................";

// Measured upwards from the foot, which is the first row below the body. The spout ends 6 rows
// above the body, so foot 22 and height 9 put its tip at y = 7.
void oil_can(canvas& c, int x, int foot, int height, const ramp& colours)
{
    c.layer(ink, [&](canvas& t) {
        t.line(x + 3, foot - height, x + 5, foot - height - 6, brass[5]);
        t.tube(x + 2, foot - height - 2, 3, 2, brass, 3, 6);
        t.tube(x, foot - height, 7, height, colours, 2, 5);
        t.box(x + 2, foot - height / 2 - 1, 2, 3, linen[6]);
    });
}

// Bristles take the last fifth before "to": from {13, 18} to {6, 8} they begin at {7.4, 10}.
void brush(canvas& c, spot from, spot to)
{
    c.layer(ink, [&](canvas& t) {
        t.line(from.x, from.y, to.x, to.y, steel[5]);
        t.line(to.x + (from.x - to.x) * 0.2, to.y + (from.y - to.y) * 0.2, to.x, to.y, brass[5], 3);
    });
}

void spanner(canvas& c, spot from, spot head)
{
    c.layer(ink, [&](canvas& t) {
        t.line(from.x, from.y, head.x, head.y, steel[5], 2);
        t.disk(head.x + 1, head.y, 3.2, 3, steel[6]);
        // Opens the jaw after the disk has filled it. A head at {6, 5} loses columns 6 and 7 in
        // rows 2 to 4.
        for (int y = -3; y < 0; ++y)
            for (int x = 0; x < 2; ++x)
                t.set(int(head.x) + x, int(head.y) + y, clear);
    });
}

void chest(canvas& c, int x, int y, int width, int height, const ramp& colours)
{
    c.layer(ink, [&](canvas& t) {
        side_box(t, x, y, width, height, colours);
        t.box(x, y, width, 3, colours[5]);
        // A dark seam parts the lid from the body. The clasps come after it, or it would cut
        // through them.
        t.box(x, y + 3, width, 1, colours[1]);
        clasps(t, y + 2, {x + 3, x + width - 5}, steel[6]);
    });
}

void pistol_cleaning(canvas& c)
{
    oil_can(c, 20, 22, 9, brass);
    brush(c, {13, 18}, {6, 8});
    // The tin comes last to stand in front of can and brush. Two equal ellipses, 2.5 px apart,
    // make its side and its lid.
    c.layer(ink, [](canvas& t) {
        t.disk(13, 24, 10, 5.5, blue[2]);
        t.disk(13, 21.5, 10, 5.5, blue[4]);
        stencil(t, 9, 19, pistol_mark);
    });
}

void rifle_cleaning(canvas& c)
{
    c.layer(ink, [](canvas& t) { side_box(t, 2, 10, 24, 19, khaki); });
    // Tips stand at y = 3, 6, 9 and 3 again. The handles end at y = 20, behind the front wall that
    // the next layer starts at y = 19.
    for (int i = 0; i < 4; ++i)
        brush(c, {5.0 + i * 5, 20}, {5.0 + i * 5, 3.0 + i % 3 * 3});
    c.layer(ink, [](canvas& t) {
        side_box(t, 2, 19, 24, 10, crimson);
        t.tube(24, 9, 6, 21, crimson, 2, 5);
        t.box(24, 17, 6, 2, leather[2]);
        stencil(t, 4, 21, rifle_mark);
    });
}

void long_gun_cleaning(canvas& c)
{
    brush(c, {3, 22}, {28, 3});
    oil_can(c, 4, 22, 13, moss);
    c.layer(ink, [](canvas& t) {
        t.polygon({{17, 15}, {24, 11}, {30, 16}, {28, 23}, {16, 23}}, linen[5]);
        t.box(22, 15, 3, 2, earth[3]);
    });
    c.layer(ink, [](canvas& t) {
        t.tube(1, 21, 30, 9, moss, 2, 5, false);
        // The brass cap covers the last 4 columns of the roll, from x = 27; the mark ends before
        // it, at x = 24.
        t.tube(27, 21, 4, 9, brass, 2, 6, false);
        stencil(t, 3, 23, long_gun_mark);
    });
}

void pistol_rebuild(canvas& c)
{
    // The handle reaches down to y = 13 and the chest begins at 12, so the chest has to follow to
    // hide its lower bar.
    c.layer(ink, [](canvas& t) { t.frame(11, 8, 10, 6, steel[5]); });
    chest(c, 5, 12, 22, 15, blue);
    stencil(c, 11, 19, pistol_mark);
}

void rifle_rebuild(canvas& c)
{
    spanner(c, {11, 16}, {6, 5});
    c.layer(ink, [](canvas& t) {
        t.line(19, 16, 22, 6, wood[5], 2);
        t.line(18, 4, 27, 7, steel[5], 4);
    });
    // Covers the lower ends of both tools, which reach y = 16, so that they seem to stand in the
    // chest.
    chest(c, 2, 14, 28, 16, crimson);
    stencil(c, 7, 22, rifle_mark);
}

// A vice on a chest.
void long_gun_rebuild(canvas& c)
{
    c.layer(ink, [](canvas& t) {
        // Digits are steps of the steel ramp, so another ramp in its place would recolour the
        // whole vice.
        t.draw(picture({{"0123456", steel}}, R"(
....5566..6655......
...55445..544455....
..554443..3444444...
..544433..33444443.6
6554444355554444435.5
..433333333333333..5
.....3444432.......5
.....3444432.......6
...55444444332......
..4433333333322.....
)"),
            5, 5);
    });
    chest(c, 1, 16, 30, 15, moss);
    stencil(c, 5, 23, long_gun_mark);
}

void vest_patches(canvas& c)
{
    c.layer(ink, [](canvas& t) {
        t.polygon({{10, 12}, {27, 9}, {30, 26}, {13, 29}}, olive[4]);
        // Stitches rise by 0.5 for every 3 px, close to the slope of the patch's edges, which
        // climb 3 px in 17.
        for (int i = 0; i < 5; ++i) {
            t.line(13 + i * 3, 13.6 - i * 0.5, 13 + i * 3, 14.6 - i * 0.5, linen[6]);
            t.line(15 + i * 3, 25.6 - i * 0.5, 15 + i * 3, 26.6 - i * 0.5, linen[6]);
        }
    });
    c.layer(ink, [](canvas& t) {
        t.tube(4, 14, 9, 12, crimson, 3, 6);
        // Darker windings on every other row, 15 to 25, make the tube a spool of thread.
        for (int y = 15; y < 26; y += 2)
            t.box(4, y, 9, 1, crimson[3]);
        t.tube(2, 12, 13, 2, wood, 3, 6);
        t.tube(2, 26, 13, 2, wood, 3, 6);
    });
    c.layer(ink, [](canvas& t) { t.line(19, 20, 25, 3, steel[6]); });
    // The thread runs from the needle's upper end towards the spool in two lines that meet at {16,
    // 5}. It goes straight onto the canvas, without an inked layer.
    c.line(24, 4, 16, 5, crimson[5]);
    c.line(16, 5, 10, 10, crimson[5]);
}

// A vest that loses its filling, and the shears for it.
void vest_rebuild(canvas& c)
{
    c.layer(ink, [](canvas& t) {
        t.polygon({{3, 5}, {7, 2}, {10, 8}, {15, 8}, {18, 2}, {22, 5}, {20, 12}, {23, 16}, {23, 30}, {2, 30}, {2, 16}, {5, 12}},
            olive[4]);
        t.rim(olive[6], olive[2], 0.7);
        t.box(12, 9, 1, 21, olive[2]);
        t.box(15, 21, 6, 6, olive[3]);
        t.box(15, 21, 6, 1, olive[6]);
    });
    c.layer(ink, [](canvas& t) {
        t.disk(6, 18, 3, 2.6, linen[5]);
        t.disk(9, 21, 3.4, 3, linen[6]);
        t.disk(6, 23, 3, 2.6, linen[4]);
    });
    c.layer(ink, [](canvas& t) {
        // The blades cross at {25, 14}, so each one's point lies on the far side from its grip.
        t.line(23, 20, 28, 5, steel[6], 2);
        t.line(27, 20, 22, 5, steel[5], 2);
        for (const int x : {19, 25})
            t.frame(x, 21, 6, 6, crimson[4]);
    });
}

void armour_plate(canvas& c, double x, double y, double width, double height, const ramp& colours)
{
    c.layer(ink, [&](canvas& t) {
        const double cut = width / 4, right = x + width, bottom = y + height;
        t.polygon(
            {{x + cut, y}, {right - cut, y}, {right, y + cut + 2}, {right, bottom}, {x, bottom}, {x, y + cut + 2}}, colours[4]);
        // Darkens the right half, only where the polygon has filled it. This has to precede the
        // rim, whose edge colours it would paint over.
        t.each(int(x + width / 2), 0, 32, 32, [&](int i, int j) { return t.filled(i, j) ? colours[3] : clear; });
        t.rim(colours[6], colours[1], 0.7);
        // Both rivets are 2 px wide and stand 2 px in from their side: a plate from 3 to 22 has
        // them at 5 and 18.
        for (const double rivet : {x + 2, right - 4})
            t.box(int(rivet), int(bottom) - 4, 2, 2, colours[6]);
    });
}

void plate_patches(canvas& c)
{
    armour_plate(c, 3, 2, 19, 23, steel);
    c.layer(ink, [](canvas& t) {
        // The strap is wider than the plate and juts out on both sides, as if it went around it.
        t.box(1, 8, 23, 3, leather[4]);
        t.box(1, 8, 23, 1, leather[5]);
        t.frame(10, 7, 5, 5, brass[5]);
    });
    c.text(5, 14, "IV+", linen[6]);
    c.layer(ink, [](canvas& t) {  // a tin of polish
        t.tube(17, 22, 13, 8, crimson, 2, 5);
        t.tube(16, 19, 15, 4, steel, 3, 6);
        t.box(20, 25, 7, 2, linen[6]);
    });
}

void plate_rebuild(canvas& c)
{
    armour_plate(c, 9, 1, 22, 25, paint);
    armour_plate(c, 1, 5, 23, 26, steel);
    // Slanting stripes, 3 px wide: x + y from 21 to 23 gives brass, 24 to 26 steel. The band ends
    // at y = 24, above the rivets at 27.
    c.each(2, 20, 21, 5, [](int x, int y) { return (x + y) / 3 % 2 ? brass[5] : steel[1]; });
    c.text(7, 12, "IV+", linen[6]);
}

}

void draw(album& art)
{
    constexpr std::pair<const char*, void (*)(canvas&)> kits[] = {{"weapon1_high", pistol_cleaning},
        {"weapon1_low", pistol_rebuild}, {"weapon2_high", rifle_cleaning}, {"weapon2_low", rifle_rebuild},
        {"weapon3_high", long_gun_cleaning}, {"weapon3_low", long_gun_rebuild}, {"armor_1_high", vest_patches},
        {"armor_1_low", vest_rebuild}, {"armor_2_high", plate_patches}, {"armor_2_low", plate_rebuild}};
    // Here "draw" is the kit's function and hides the outer one. The lambda keeps its own copy of
    // the pointer, so it doesn't depend on the loop, and ignores the frame number.
    for (const auto& [id, draw] : kits)
        art.draw("s_item_repair_" + std::string(id), [draw](canvas& c, int) { draw(c); });
}

}
