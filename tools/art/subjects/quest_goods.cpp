// What quests send the player for. Each looks like what its giver describes, and unlike anything that is searched for loot.

#include "album.h"
#include "ironwork.h"
#include "joinery.h"

namespace quest_goods {

namespace {

// Orange, as all of them are.
void flight_recorder(canvas& c, int)
{
    // The cuboid takes its left column, the row below its foot, then width, depth and height. Here
    // it fills rows 2 to 14, as 15 - 9 - 4 = 2.
    cuboid(c, 1, 15, 11, 4, 9, fire, 5);
    c.tube(12, 5, 7, 10, fire, 2, 5, false);
    c.box(1, 14, 18, 1, gunmetal[3]);
    for (const int x : {3, 7})
        c.line(x, 12, x + 2, 7, linen[6]);
    c.box(14, 5, 1, 9, linen[6]);
    c.box(15, 3, 2, 2, crimson[5]);
    c.outline();
}

void cement_sacks(canvas& c, int)
{
    // Two sacks stand on the ground and the third, wider one lies across them. It comes last in
    // the list, so that it covers their tops.
    for (const auto& [x, foot] : {std::pair{1, 17}, {12, 17}, {5, 11}}) {
        cuboid(c, x, foot, foot < 17 ? 14 : 11, 4, 5, linen, 5);
        c.box(x + 3, foot - 9, 3, 8, blue[4]);
        // Takes off the upper left corner, so that the sack looks soft. It has to precede the
        // outline, which then follows the rounded shape. No other sack lies behind these corners,
        // so no hole appears.
        c.set(x, foot - 9, clear);
    }
    c.box(20, 16, 3, 1, stone[5]);
    c.outline();
}

// A violet glow comes through where the seal was broken.
void sealed_bag(canvas& c, int)
{
    c.ball(11, 10.5, 10, 5, crimson, 0.25, 0.9);
    c.line(7, 6, 9, 2, gunmetal[4]);
    c.line(9, 2, 13, 2, gunmetal[5]);
    c.line(13, 2, 15, 6, gunmetal[3]);
    // The zip stops at column 13, and the violet of the next step begins at column 14, where it is
    // open.
    c.line(4, 8, 13, 8, steel[6]);
    c.box(14, 7, 4, 2, violet[5]);
    hazard_stripes(c, 8, 10, 6, 4);
    c.outline();
}

// A transit case with a homing beacon.
void equipment_case(canvas& c, const ramp& colours)
{
    cuboid(c, 1, 21, 24, 6, 9, gunmetal, 5);
    c.box(1, 14, 24, 1, gunmetal[1]);
    // Two shades carry the coloured panel over the edge: the lighter lies on the lid, rows 6 to
    // 11, the darker on the front from row 12.
    c.box(9, 6, 8, 6, colours[5]);
    c.box(9, 12, 8, 8, colours[4]);
    for (const int x : {1, 23})
        c.box(x, 6, 2, 15, steel[5]);
    clasps(c, 13, {5, 19}, brass[5]);
    c.box(20, 2, 1, 6, steel[5]);
    c.box(19, 1, 3, 2, fire[5]);
    c.outline();
}

// A tin and a candle on a cloth.
void grave_gift(canvas& c, bool ring)
{
    c.polygon({{3, 8}, {15, 8}, {17, 13}, {1, 13}}, linen[5]);
    c.box(1, 12, 16, 1, crimson[4]);
    cuboid(c, 4, 11, 7, 3, 3, blue, 5);
    c.box(13, 5, 2, 5, linen[6]);
    // With the ring still there the candle burns as well: its flame fills rows 2 to 4, right above
    // the wax that starts at row 5. Without the ring both are left out.
    if (ring) {
        c.disk(7.5, 4.5, 2.4, 2.4, brass[5]);
        c.set(7, 4, ink);
        c.box(13, 2, 2, 3, fire[5]);
    }
    c.outline();
}

// An open book on a suitcase.
void motel_register(canvas& c, int)
{
    cuboid(c, 1, 17, 20, 7, 6, leather, 5);
    clasps(c, 11, {4, 16});
    c.box(3, 2, 16, 8, crimson[3]);
    // The pages lie one row higher than the cover and are two columns narrower, so the cover shows
    // as a rim at the sides and below.
    c.box(4, 1, 14, 8, linen[6]);
    c.box(11, 1, 1, 9, linen[3]);
    for (int y = 3; y < 8; y += 2) {
        c.box(5, y, 5, 1, blue[3]);
        c.box(13, y, 4, 1, blue[3]);
    }
    c.outline();
}

void sample_cooler(canvas& c, int)
{
    cuboid(c, 1, 21, 18, 5, 9, snow, 6);
    hazard_stripes(c, 1, 15, 18, 3);
    // The jar ends at row 10, within the box's top face of rows 7 to 11, and so seems to stand on
    // it.
    c.tube(6, 3, 8, 8, lamp, 3, 6);
    c.ball(10, 7.5, 2.4, 2.4, flesh, 0.4, 0.9);
    c.box(5, 1, 10, 2, steel[5]);
    c.outline();
}

void briefcase(canvas& c, const ramp& colours)
{
    // Handle and paper come before the case, whose top row is 5. It hides their lower ends, so the
    // paper sticks out from inside.
    c.frame(7, 3, 6, 4, steel[5]);
    c.box(11, 1, 5, 6, linen[6]);
    c.box(12, 2, 3, 1, linen[3]);
    cuboid(c, 1, 15, 18, 2, 8, colours, 5);
    c.box(1, 10, 18, 1, colours[1]);
    clasps(c, 9, {4, 14}, brass[6]);
    c.outline();
}

void analyzer(canvas& c, const ramp& screen)
{
    // The middle leg reaches two rows lower than the others and so seems nearer. The housing is
    // drawn afterwards and hides the joint at row 14.
    for (const int foot : {2, 9, 15})
        c.line(9, 14, foot, foot == 9 ? 24 : 22, steel[foot < 9 ? 5 : 4]);
    cuboid(c, 2, 16, 14, 3, 8, brass, 6);
    c.box(4, 9, 7, 5, screen[2]);
    c.line(4, 12, 6, 10, screen[6]);
    c.line(6, 10, 10, 12, screen[6]);
    c.box(13, 10, 2, 2, crimson[4]);
    c.box(13, 1, 1, 5, steel[6]);
    c.outline();
}

void padlocked_trunk(canvas& c, int)
{
    cuboid(c, 1, 19, 24, 7, 10, paint, 5);
    // Covers just what the cuboid fills: 19 - 10 - 7 = 2 is its top row, and it is 17 rows high.
    // Straps and lock come later and so stay free of rust.
    corrode(c, 1, 2, 24, 17, 0.4);
    for (const int x : {4, 20})
        c.box(x, 2, 2, 17, gunmetal[3]);
    c.box(1, 11, 24, 1, paint[1]);
    c.disk(13, 13, 2.6, 2.6, brass[5]);
    c.box(12, 13, 2, 2, ink);
    c.outline();
}

}

// Painters that take a canvas and a frame are handed over as they are. Those with a choice of
// colours or a flag are wrapped in a lambda that settles it, so one painter serves two sprites.
void draw(album& art)
{
    art.draw("s_chest_quest_scatola_nera", flight_recorder);
    art.draw("s_chest_quest_concrete_bag", cement_sacks);
    art.draw("s_chest_quest_crimson_equipment_bag", sealed_bag);
    art.draw("s_chest_quest_retrieve_equipment_1", [](canvas& c, int) { equipment_case(c, crimson); });
    art.draw("s_chest_quest_retrieve_equipment_2", [](canvas& c, int) { equipment_case(c, birch); });
    art.draw("s_chest_junk_trader_quest_ring", [](canvas& c, int) { grave_gift(c, true); });
    art.draw("s_chest_junk_trader_quest_ring_after_quest", [](canvas& c, int) { grave_gift(c, false); });
    art.draw("s_chest_junk_trader_chest", padlocked_trunk);
    art.draw("s_chest_quest_motel_2", motel_register);
    art.draw("s_chest_quest_lab_makeshift_camp", sample_cooler);
    art.draw("s_chest_quest_laboratory_1", [](canvas& c, int) { briefcase(c, crimson); });
    art.draw("s_chest_papers", [](canvas& c, int) { briefcase(c, blue); });
    art.draw("s_chest_fire_analyzer", [](canvas& c, int) { analyzer(c, fire); });
    art.draw("s_chest_gas_analyzer", [](canvas& c, int) { analyzer(c, rot); });
}

}
