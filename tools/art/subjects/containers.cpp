// What one searches. Every kind has a silhouette and a colour of its own, so that one knows from afar what may lie in it.

#include "album.h"
#include "growth.h"
#include "ironwork.h"
#include "joinery.h"

namespace containers {

namespace {

// Later strokes cover earlier ones here and in the drawings below, so the order of the calls is
// the order of the layers. The outline comes last because it has to follow the finished
// silhouette.
void weapon_box(canvas& c, int)
{
    crate(c, 6, olive);
    c.box(6, 11, 2, 8, olive[2]);
    c.box(24, 11, 2, 8, olive[2]);
    c.line(11, 14, 21, 14, linen[5]);
    c.box(11, 14, 2, 2, linen[5]);
    c.box(16, 15, 1, 2, linen[5]);  // a rifle in stencil
    clasps(c, 6, {9, 21});
    c.outline();
}

void ammunition_box(canvas& c, int)
{
    crate(c, 4, moss);
    c.box(5, 2, 10, 1, steel[5]);
    c.box(4, 8, 12, 4, brass[4]);
    c.box(4, 8, 12, 1, brass[5]);
    // Rounds start at x = 5, 8, 11 and 14. Each is two pixels wide, so one pixel of brass parts
    // them, and the last ends at 15 with the band. They start at y = 9 to leave the bright upper
    // row free.
    for (int x = 5; x < 16; x += 3)
        c.box(x, 9, 2, 3, rust[4]);
    clasps(c, 4, {9}, steel[5]);
    c.outline();
}

void attachment_box(canvas& c, int)
{
    crate(c, 5, wool);
    c.disk(12, 11, 3.4, 3.4, lamp[5]);
    // The smaller disk leaves a ring of the larger one. The cross hairs have to come after it, or
    // it would wipe out their middle.
    c.disk(12, 11, 2.2, 2.2, wool[2]);
    c.line(12, 8, 12, 14, lamp[5]);
    c.line(9, 11, 15, 11, lamp[5]);
    clasps(c, 5, {4, 18}, steel[5]);
    c.outline();
}

void tool_box(canvas& c, int)
{
    c.line(5, 5, 5, 1, steel[5]);
    c.line(5, 1, 12, 1, steel[5]);
    c.line(12, 1, 12, 5, steel[4]);
    // The tray covers the lower ends of the handle, which run down to y = 5.
    c.box(1, 4, 16, 3, crimson[5]);
    side_box(c, 1, 7, 16, 6, crimson);
    c.box(1, 7, 16, 1, crimson[1]);
    clasps(c, 6, {4, 12}, steel[6]);
    c.outline();
}

void medicine_box(canvas& c, int)
{
    crate(c, 4, linen);
    c.box(1, 2, 16, 1, crimson[4]);
    c.box(6, 2, 6, 1, steel[2]);  // its handle
    // Both bars of the cross share one middle: x 8 to 9 within 6 to 11, and y 8 to 9 within 6 to
    // 11. Move them together.
    c.box(8, 6, 2, 6, crimson[4]);
    c.box(6, 8, 6, 2, crimson[4]);
    c.box(1, 12, 16, 2, linen[3]);  // its foot stands in the shade
    clasps(c, 4, {2, 14}, steel[5]);
    c.outline();
}

void duffel(canvas& c, int)
{
    c.ball(10, 10.5, 9, 5, olive, 0.2, 0.85);
    c.line(5, 7, 8, 2, leather[4]);
    c.line(8, 2, 12, 2, leather[4]);
    c.line(12, 2, 15, 7, leather[3]);
    c.line(5, 7, 6, 14, leather[3]);
    c.line(15, 7, 14, 14, leather[2]);
    c.line(4, 8, 16, 8, steel[5]);
    c.outline();
}

void wooden_box(canvas& c, int)
{
    crate(c, 6, wood);
    for (int y = 10; y < 20; y += 4)
        c.box(2, y, 20, 1, wood[2]);
    // The posts hide the ends of the grooves, which run from x = 2 to 21. The right one is darker,
    // away from the light.
    c.box(1, 8, 3, 12, wood[5]);
    c.box(20, 8, 3, 12, wood[3]);
    c.line(4, 19, 19, 8, wood[4], 2);
    c.outline();
}

void cabinet(canvas& c, int)
{
    crate(c, 4, paint);
    c.box(9, 6, 1, 21, paint[1]);
    // The handles keep one pixel clear on either side of the seam at x = 9.
    for (const int x : {7, 11})
        c.box(x, 14, 1, 4, steel[6]);
    for (int y = 8; y < 12; y += 2) {
        c.box(3, y, 5, 1, paint[2]);
        c.box(11, y, 4, 1, paint[2]);
    }
    c.outline();
}

void electronics(canvas& c, int)
{
    crate(c, 4, steel);
    c.box(4, 7, 9, 7, lamp[1]);
    // Each stroke starts where the last one ended, so that the trace is unbroken, and all of them
    // stay within the screen (x 4 to 12, y 7 to 13).
    c.line(5, 11, 7, 9, lamp[6]);
    c.line(7, 9, 9, 12, lamp[6]);
    c.line(9, 12, 12, 10, lamp[6]);
    c.box(15, 7, 2, 2, crimson[5]);
    c.box(15, 10, 2, 2, rot[5]);
    c.box(15, 13, 4, 1, steel[1]);
    c.outline();
}

void safe(canvas& c, int)
{
    crate(c, 4, gunmetal);
    c.frame(3, 7, 14, 14, gunmetal[5]);
    c.disk(10, 14, 3.6, 3.6, steel[6]);
    c.disk(10, 14, 1.8, 1.8, gunmetal[2]);
    c.box(15, 13, 1, 4, brass[5]);
    c.outline();
}

// Hard to see: a little mound with a stick.
void stash(canvas& c, int)
{
    // The upper disk is smaller and sits a little up and to the left, so the dark one shows about
    // 2 px on the right and 1.4 below, but only 0.2 above. That reads as shade. There is no
    // outline, as a contour would make the mound stand out.
    c.disk(8, 7, 7, 3, moss[2]);
    c.disk(7.5, 6.4, 5.5, 2.2, mix(earth[3], moss[3], 0.5));
    c.line(10, 6, 12, 2, bark[3]);
    c.set(5, 6, moss[5]);
    c.set(6, 5, moss[4]);
}

// `mark` colours only the band around the box, which tells the kinds of drop apart; everything
// else is common to them.
void air_drop(canvas& c, const ramp& mark)
{
    c.polygon(
        {{1.0, 12}, {6, 2}, {16, 1}, {26, 2}, {31, 12}, {24, 9}, {16, 11}, {8, 9}}, linen[4]);  // the parachute lies over it
    c.polygon({{1.0, 12}, {6, 2}, {12, 1}, {8, 9}}, linen[5]);
    c.line(16, 1, 16, 10, linen[3]);
    c.line(24, 9, 26, 3, linen[3]);
    side_box(c, 4, 12, 24, 18, olive);
    c.box(4, 11, 24, 2, olive[5]);
    c.box(4, 19, 24, 4, mark[4]);
    c.box(4, 23, 24, 1, mark[2]);
    // The straps come after the band, so that they run across it.
    c.box(9, 12, 2, 18, leather[3]);
    c.box(21, 12, 2, 18, leather[2]);
    c.outline();
}

void crystals(canvas& c, const ramp& colours)
{
    c.disk(8, 19, 7, 2.2, colours[1]);
    crystal(c, 4.5, 19, 11, 4, -2, colours, 0.2);
    crystal(c, 12, 19, 12, 4, 2, colours, 0.6);
    // The middle crystal is painted last, with its foot one pixel lower, so that it stands in
    // front of the other two.
    crystal(c, 8, 20, 18, 6, 0, colours, 0.4);
    c.outline();
}

void vending(canvas& c, int)
{
    // Only the body follows the size of the canvas. Pane, buttons and slot have fixed places, so
    // another size means moving them by hand.
    const int w = c.width(), h = c.height();
    side_box(c, 1, 1, w - 2, h - 3, crimson);
    c.box(1, 1, w - 2, 2, crimson[5]);
    c.box(3, 5, 13, 20, ink);
    // Four rows of four goods. A place painted in ink looks empty, as the pane has the same
    // colour. The steps of 3 and 5 are both odd, so x + y changes parity from each place to the
    // next: (4, 7) gives 11 and brass, (7, 7) gives 14 and lamp.
    for (int y = 7; y < 24; y += 5)
        for (int x = 4; x < 15; x += 3)
            c.box(x, y, 2, 3, speck(x, y, 6) < 0.4 ? ink : (x + y) % 2 ? brass[5] : lamp[5]);
    c.box(18, 8, 3, 6, steel[5]);
    c.box(18, 16, 3, 2, ink);
    c.box(4, 28, 11, 4, ink);
    c.outline();
}

// Scenery: the pane is smashed, and nothing is left on the racks.
void plundered_vending(canvas& c, int)
{
    const int w = c.width(), h = c.height();
    side_box(c, 1, 1, w - 2, h - 3, brick);
    // Rust goes over the whole body, so the pane and the openings are painted after it.
    corrode(c, 1, 1, w - 2, h - 3, 0.5);
    c.box(3, 5, 13, 20, lamp[1]);
    // The cracks all start at (9, 14), inside the hole that is painted next. It hides where they
    // meet, and only their outer ends remain.
    for (const spot end : {spot{4, 6}, {14, 7}, {3, 18}, {15, 20}, {7, 24}})
        c.line(9, 14, end.x, end.y, lamp[4]);
    c.polygon({{7, 9}, {10, 11}, {14, 10}, {12, 15}, {14, 19}, {9, 18}, {7, 21}, {6, 16}, {4, 13}}, ink);
    c.box(18, 8, 3, 10, ink);
    c.line(18, 13, 20, 19, steel[4]);
    c.box(4, 28, 11, 4, ink);
    c.outline(brick[0]);
}

}

void draw(album& art)
{
    // Adds the prefix that the chests share. Sprites named in full go straight to `art.draw`: the
    // plundered machine, which is no chest, and the player's own.
    const auto draw = [&](const std::string& type, frame_drawing how) { art.draw("s_chest_" + type, std::move(how)); };
    draw("weapon_box_common", weapon_box);
    draw("weapon_box_ammo_2", ammunition_box);
    draw("attachment", attachment_box);
    draw("tool_box", tool_box);
    draw("medication", medicine_box);
    draw("bag", duffel);
    draw("wood_box", wooden_box);
    draw("cabinet", cabinet);
    draw("electronic_box", electronics);
    draw("safe", safe);
    draw("map_stash", stash);
    draw("general", duffel);
    // A drawing takes a canvas and a number, so these lambdas supply the ramp in place of the
    // number, which goes unused.
    draw("air_drop", [](canvas& c, int) { air_drop(c, fire); });
    draw("air_drop_med", [](canvas& c, int) { air_drop(c, crimson); });
    draw("air_drop_supplies", [](canvas& c, int) { air_drop(c, brass); });
    draw("air_drop_ammo", [](canvas& c, int) { air_drop(c, wool); });
    const std::pair<const char*, const ramp*> colours[] = {{"red", &fire}, {"verde", &rot}, {"blu", &lamp}, {"viola", &amethyst}};
    // The lambda copies the pointer to the ramp, so it does not depend on the loop's variables
    // when it is called.
    for (const auto& [name, colour] : colours)
        draw("cristallo_" + std::string(name), [colour](canvas& c, int) { crystals(c, *colour); });
    draw("key_box", [](canvas& c, int) {
        crate(c, 3, brass);
        c.disk(6, 7.5, 1.6, 1.6, ink);
        c.box(7, 7, 4, 1, ink);
        c.outline();
    });
    draw("cash_register", [](canvas& c, int) {
        c.box(4, 2, 10, 5, steel[5]);
        c.box(5, 3, 8, 3, lamp[4]);
        side_box(c, 1, 7, 16, 9, steel);
        c.box(3, 12, 12, 1, ink);
        c.box(8, 13, 2, 1, brass[5]);
        c.outline();
    });
    draw("library", [](canvas& c, int) { shelf(c, wood, on_shelf::books); });
    draw("scaffale_food", [](canvas& c, int) { shelf(c, steel, on_shelf::food); });
    draw("macchinetta_cibo", vending);
    art.draw("s_macchinetta_cibo", plundered_vending);
    draw("prologue_letter", [](canvas& c, int) {
        c.box(1, 1, 10, 6, linen[5]);
        c.line(1, 1, 5, 4, linen[3]);
        c.line(6, 4, 10, 1, linen[3]);
        // The seal covers the point where the two edges of the flap meet.
        c.box(5, 4, 2, 2, crimson[4]);
        c.outline();
    });
    art.draw("s_chest_player", [](canvas& c, int) {
        crate(c, 9, paint);
        c.box(1, 17, 30, 1, paint[1]);
        c.box(4, 3, 24, 4, paint[4]);
        c.box(13, 12, 6, 4, steel[6]);
        c.box(15, 13, 2, 2, ink);
        // The bands cover both ends of the seam at y = 17, and so have to come after it.
        for (const int x : {1, 28}) {
            c.box(x, 1, 3, 25, brass[4]);
            c.box(x, 1, 3, 1, brass[6]);
        }
        c.outline();
    });
}

}
