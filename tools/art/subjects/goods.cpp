// What one trades, repairs with and hunts for: tools, trophies, papers, grenades.

#include "album.h"
#include "joinery.h"

namespace goods {

namespace {

// The papers go on first, then the tab over their left part, then the front from row 5 down, so
// the sheets show in rows 1 to 4.
void folder(canvas& c, const std::string& id)
{
    const ramp* covers[] = {&khaki, &blue, &moss, &rust, &violet, &wool};
    // The 6 has to equal the number of covers: a smaller one leaves covers unused, a larger one
    // reads past the array. Since the choice hangs on the id alone, the order in which folders are
    // drawn does not matter.
    const ramp& r = *covers[seed_of(id) % 6];
    c.box(3, 2, 9, 3, linen[6]);
    c.box(4, 1, 8, 2, linen[5]);
    c.box(2, 3, 5, 2, r[4]);
    side_box(c, 2, 5, 12, 9, r);
    c.box(2, 5, 12, 1, r[6]);
    c.box(5, 8, 6, 1, linen[5]);
    c.box(5, 10, 4, 1, linen[5]);
    c.box(10, 10, 2, 2, crimson[4]);
    c.outline();
}

// Works in shares of the canvas, so one formula fits other sizes: u is 0 on the middle line and
// nears 1 at the sides, v runs from 0 at the top to 1 at the bottom. A larger `stripes` gives the
// grain more contrast.
void pelt(canvas& c, const ramp& fur_of, double stripes)
{
    const double w = c.width(), h = c.height();
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double u = std::abs((x + 0.5) / w - 0.5) * 2, v = (y + 0.5) / h;
        // Two bands of rows reach out to 0.92 for the legs, the rest stops at 0.56. On a canvas 16
        // high those are rows 3 and 4 and rows 11 to 13.
        const double leg = std::abs(v - 0.25) < 0.09 || std::abs(v - 0.78) < 0.09 ? 0.92 : 0.56;
        const double edge = leg + 0.12 * (hills(x, y, 3, 5) - 0.5);
        // The last condition narrows the top into a head: 16 pixels wide, it keeps columns 6 to 9
        // of row 1.
        if (u > edge || v < 0.06 || v > 0.94 || (v < 0.13 && u > 0.3))
            return clear;
        // Darker to the right and towards both sides. Without grain the middle has 0.62 - 0.11 =
        // 0.51, and int(0.51 * 7 + 0.6) is step 4; a leg tip far right falls to step 1. Raising
        // these factors can push the index off the ramp.
        const double lit = 0.62 - 0.22 * ((x + 0.5) / w) - 0.28 * u * u;
        return fur_of[int(lit * 7 + (speck(x, y / 2, 6) - 0.5) * stripes + 0.6)];
    });
    c.outline();
}

// The shape 'c' is an upright can and 'r' a ball with a seam; 'f' is a taller ball with grooves,
// and there `band` is not used. Another letter gets the taller ball with seam and band.
void grenade(canvas& c, const ramp& body, char shape, rgba band)
{
    c.box(6, 2, 5, 2, steel[5]);
    c.line(11, 2, 13, 7, steel[4]);
    c.disk(4, 3.5, 1.8, 1.8, steel[5]);
    // Opens the hole of the pull ring, so it must follow the disk.
    c.set(3, 3, clear);
    c.set(4, 3, clear);
    if (shape == 'c') {
        c.tube(5, 4, 7, 11, body, 1, 5);
        c.box(5, 8, 7, 2, band);
    } else {
        c.ball(8, 9.8, 4.8, shape == 'r' ? 4.4 : 5.2, body, 0.15, 0.95);
        // One counter cuts both ways: i is 5, 8 and 11, giving upright grooves in those columns
        // and level ones in rows 7, 10 and 13.
        if (shape == 'f')
            for (int i = 5; i < 13; i += 3) {
                c.box(i, 6, 1, 8, body[1]);
                c.box(4, i + 2, 9, 1, body[1]);
            }
        else {
            c.box(4, 9, 9, 1, body[1]);
            c.box(4, 8, 9, 1, band);
        }
    }
    c.outline();
}

void headset(canvas& c, const ramp& body, const ramp& lens, int eyes)
{
    // The head strap is a ring flattened by the factor 1.2, lighter above row 12. The body comes
    // later and covers part of it.
    c.each(3, 3, 26, 26, [](int x, int y) {
        const double d = std::hypot(x - 15.5, (y - 15.5) * 1.2);
        return d < 12.5 && d > 9.5 ? leather[y < 12 ? 4 : 2] : clear;
    });
    side_box(c, 8, 13, 16, 8, body);
    c.box(8, 12, 16, 1, body[6]);
    for (int i = 0; i < eyes; ++i) {
        // Spreads the lenses 7 apart around column 16: a single one sits at 16, a pair at 12.5 and
        // 19.5. The dark rims are 8 wide, so those of a pair run into each other.
        const double x = 16 + (i - (eyes - 1) / 2.0) * 7;
        c.disk(x, 19, 4, 4, ink);
        c.disk(x, 19, 3, 3, lens[4]);
        c.disk(x - 0.6, 18.4, 1.4, 1.4, lens[6]);
    }
    c.outline();
}

// Worn over the head, with a candle inside.
void carved_pumpkin(canvas& c)
{
    // The order is from the outside in, so that the middle rib lies over its neighbours.
    for (const double rib : {7, 25, 11, 21, 16})
        c.ball(rib, 18, 5.5, 10, fire, 0.3, 0.75);
    c.box(15, 5, 3, 5, moss[3]);
    c.box(17, 4, 3, 2, moss[4]);
    // Builds a triangle row by row: the width grows from 2 to 5 while the left edge moves out
    // every second row. For the eye at 9 the rows cover 10 to 11, 10 to 12, 9 to 12 and 9 to 13.
    for (const int eye : {9, 19})
        for (int row = 0; row < 4; ++row)
            c.box(eye + 1 - row / 2, 14 + row, 2 + row, 1, fire[6]);
    c.box(8, 22, 16, 2, fire[6]);
    c.box(10, 24, 12, 1, fire[5]);
    // The teeth are patches of dark skin colour over the glowing mouth, so they need to come after
    // it.
    for (const int tooth : {11, 15, 19})
        c.box(tooth, 22, 2, 1, fire[2]);
    c.outline();
}

void papers_and_cases(album& art)
{
    // Hands the same drawing to a whole group of names from the album that share a beginning. The
    // 7 is the length of "s_item_", so the drawing sees an id such as "quest_motel" and can vary
    // by it.
    const auto each = [&](std::string_view start, auto how) {
        for (const std::string& name : art.undrawn("s_item_" + std::string(start)))
            art.draw(name, [id = name.substr(7), how](canvas& c, int) { how(c, id); });
    };
    each("document_", folder);
    each("quest_document", folder);
    each("quest_motel", folder);
    each("quest_retrieve_document", folder);
    each("quest_retrieve_equipment", [](canvas& c, const std::string& id) {
        // The ending of the id picks the colour: "1" or "cc" makes a crimson case, the rest are
        // olive.
        const ramp& r = id.ends_with("1") || id.ends_with("cc") ? crimson : olive;
        c.box(5, 2, 6, 1, steel[5]);
        c.box(5, 3, 1, 2, steel[4]);
        c.box(10, 3, 1, 2, steel[4]);
        side_box(c, 1, 5, 14, 9, r);
        c.box(1, 5, 14, 2, r[6]);
        c.box(6, 8, 4, 3, linen[5]);
        c.outline();
    });
}

}

void draw(album& art)
{
    // For pictures that do not depend on the frame: the number is dropped, so all frames of such
    // an item look alike. Where the frame matters, or the name has no "s_item_", art is called
    // directly.
    const auto one = [&](const std::string& id, std::function<void(canvas&)> how) {
        art.draw("s_item_" + id, [how](canvas& c, int) { how(c); });
    };

    art.same("s_item_toilet_paper_quest", "s_item_toilet_paper");
    art.same("s_item_letter_mv2", "s_item_prologue_letter");
    art.same("s_item_quest_find_usb_sawmill", "s_item_usb");
    art.same("s_item_quest_psy_helmet_circuit", "s_item_military_circuit");
    // Reads `same_as` from the four entries set just above, so those calls have to come first. The
    // result of find is used unchecked, so the names must be in the album.
    for (const std::string id : {"toilet_paper_quest", "letter_mv2", "quest_find_usb_sawmill", "quest_psy_helmet_circuit"})
        art.same("s_item_" + id + "_game", art.find("s_item_" + id)->same_as).origin(8, 8);
    one("paper_phantom", [](canvas& c) {
        c.box(3, 2, 10, 12, linen[5]);
        c.box(3, 2, 10, 1, linen[6]);
        c.disk(8, 7, 3, 3, ink);
        c.box(6, 6, 1, 1, linen[6]);
        c.box(9, 6, 1, 1, linen[6]);
        c.box(5, 11, 6, 1, crimson[4]);
        c.outline();
    });
    one("cassette_take_u_there", [](canvas& c) {
        side_box(c, 1, 3, 14, 10, violet);
        c.box(3, 5, 10, 5, linen[5]);
        c.disk(5.5, 7.5, 1.6, 1.6, ink);
        c.disk(10.5, 7.5, 1.6, 1.6, ink);
        c.box(5, 11, 6, 2, violet[2]);
        c.outline();
    });
    papers_and_cases(art);

    one("camera_crimson_quest", [](canvas& c) {
        side_box(c, 2, 6, 10, 7, gunmetal);
        c.box(2, 5, 10, 1, gunmetal[5]);
        c.disk(12, 9, 3, 3, steel[4]);
        c.disk(12, 9, 1.8, 1.8, lamp[4]);
        c.set(4, 7, crimson[5]);
        c.box(5, 13, 3, 2, steel[3]);
        c.outline();
    });
    // Half of its charge lamps are lit.
    one("quest_battery_camera", [](canvas& c) {
        side_box(c, 2, 5, 12, 9, gunmetal);
        c.box(2, 4, 12, 1, gunmetal[5]);
        for (const int x : {4, 7, 10})
            c.box(x, 2, 2, 2, brass[5]);
        c.box(4, 7, 8, 2, crimson[4]);
        for (int i = 0; i < 4; ++i)
            c.set(4 + 2 * i, 11, i < 2 ? rot[6] : ink);
        c.outline();
    });

    one("wolf_pelt", [](canvas& c) { pelt(c, fur, 1.6); });
    one("boar_pelt", [](canvas& c) { pelt(c, leather, 2.2); });
    one("rabbit_pelt", [](canvas& c) { pelt(c, khaki, 1.2); });
    one("ghoul_tentacles", [](canvas& c) {
        for (int i = 0; i < 4; ++i) {
            // The strands start 2.6 apart, and adding i inside the sine shifts the swing from one
            // to the next, so they do not run parallel.
            double x = 4 + i * 2.6;
            for (int y = 2; y < 14; ++y) {
                c.box(int(x + std::sin(y * 0.7 + i) * 1.8), y, 2, 1, flesh[4 - i % 2]);
                // Repeats the column formula of the line above; if one changes, the other must
                // too, or the highlight leaves the left edge of its strand.
                c.set(int(x + std::sin(y * 0.7 + i) * 1.8), y, flesh[5]);
            }
        }
        c.outline();
    });
    one("spider_web", [](canvas& c) {
        // A step of 0.785 is about an eighth of a turn. The rings below use the same angles, so
        // their corners fall on the spokes, and after eight steps, at 6.28, they close.
        for (int i = 0; i < 8; ++i)
            c.line(8, 8, 8 + std::cos(i * 0.785) * 6.5, 8 + std::sin(i * 0.785) * 6.5, linen[6]);
        for (const double r : {2.5, 4.5, 6.0})
            for (int i = 0; i < 8; ++i)
                c.line(8 + std::cos(i * 0.785) * r, 8 + std::sin(i * 0.785) * r, 8 + std::cos((i + 1) * 0.785) * r,
                    8 + std::sin((i + 1) * 0.785) * r, linen[4]);
    });
    for (const auto& [id, colours] :
        {std::pair<const char*, const ramp*>{"cristallo_red", &fire}, {"cristallo_verde", &rot}, {"cristallo_blu", &lamp}})
        one(id, [colours = colours](canvas& c) {
            // Digits are steps of the coloured ramp and letters steps of stone, so one picture
            // serves all three crystals and the rock stays the same.
            c.draw(picture({{"0123456", *colours}, {"abcdefg", stone}}, R"(
.....66.......
....6553......
...655533.....
..65555333....
..64446222....
..64446222.6..
..6444622#653.
..644462#65533
..644462#64622
..644462#64622
..644462#64622
ff644462#6462e
feee444e#e62dd
.eddddcdddccc.
)"),
                1, 1);
            c.outline();
        });

    struct grenade_row {
        const char* id;
        // A reference, so copying a row does not copy the ramp; it has to name one that outlives
        // the drawings.
        const ramp& body;
        char shape;
        rgba band;
    };
    for (const grenade_row& g : {grenade_row{"grenade_f1", olive, 'f', clear}, {"grenade_rgd5", moss, 'r', moss[5]},
             {"grenade_rgn", wool, 'r', brass[4]}, {"grenade_flash", steel, 'c', linen[6]},
             {"grenade_chemical", olive, 'c', rot[5]}, {"grenade_christmas", crimson, 'r', linen[6]}}) {
        // The row is captured by value because the list it comes from ends with the loop.
        one(g.id, [g](canvas& c) { grenade(c, g.body, g.shape, g.band); });
        // The small version takes just the body colour from the row; shape and band play no part.
        one(std::string(g.id) + "_game", [g](canvas& c) {
            c.disk(2.5, 3.6, 2.4, 2.4, g.body[3]);
            c.set(1, 2, g.body[5]);
            c.set(2, 2, g.body[5]);
            c.box(2, 0, 2, 1, steel[5]);
        });
    }
    // Four disks, each higher and smaller than the one before, make the stepped body and its
    // pressure plate.
    one("grenade_mine_pmn", [](canvas& c) {
        c.disk(8, 9.5, 7, 5, olive[2]);
        c.disk(8, 8.5, 7, 4.6, olive[4]);
        c.disk(8, 7.6, 4.6, 2.8, gunmetal[3]);
        c.disk(7.6, 7, 3, 1.6, gunmetal[5]);
        c.box(13, 8, 3, 2, brass[4]);
        c.outline();
    });
    art.draw("s_item_grenade_mine_pmn_game", [](canvas& c, int frame) {
        c.disk(4, 3.6, 4, 2.4, olive[2]);
        c.disk(4, 2.8, 2.6, 1.4, olive[4]);
        // The one thing that changes with the frame: dark in frame 0, red in the others.
        c.set(4, 2, frame ? crimson[5] : olive[1]);
    });

    one("headset_lamp1", [](canvas& c) { headset(c, gunmetal, brass, 1); });
    // Lacks the "s_item_" that `one` would add, so it is named in full and shares the picture made
    // above.
    art.same("s_headset_lamp1", "s_item_headset_lamp1");
    one("headset_pumpkin", carved_pumpkin);
    one("headset_nv_1", [](canvas& c) { headset(c, gunmetal, rot, 1); });
    one("headset_nv_3", [](canvas& c) { headset(c, olive, rot, 2); });
    one("psy_helmet", [](canvas& c) {
        c.ball(16, 17, 12, 11, steel, 0.2, 0.95);
        c.box(5, 19, 5, 8, gunmetal[4]);
        c.box(22, 19, 5, 8, gunmetal[3]);
        // Has to follow the shell and ear pieces, as it cuts the dark opening into them; the
        // straps then cross its lower corners.
        c.polygon({{10, 17}, {22, 17}, {23, 20}, {22, 28}, {10, 28}, {9, 20}}, ink);  // for a face
        c.line(7, 27, 12, 29, leather[5], 2);
        c.line(24, 27, 19, 29, leather[4], 2);
        c.line(6, 9, 15, 7, violet[3]);
        c.line(16, 7, 25, 9, violet[3]);
        for (const int x : {6, 15, 24}) {
            c.line(x, 9, x, 3, steel[4]);
            c.disk(x + 0.5, 3, 1.8, 1.8, violet[5]);
        }
        c.outline();
    });

    one("battery", [](canvas& c) {
        c.tube(5, 3, 7, 12, gunmetal, 1, 5);
        // Same column and width as the casing, so it recolours the top four rows of it.
        c.tube(5, 3, 7, 4, brass, 2, 6);
        c.box(7, 1, 3, 2, steel[6]);
        c.box(8, 9, 1, 3, linen[6]);
        c.box(7, 10, 3, 1, linen[6]);
        c.outline();
    });
    one("car_battery", [](canvas& c) {
        c.box(3, 8, 26, 5, gunmetal[5]);
        side_box(c, 3, 13, 26, 15, gunmetal);
        c.box(6, 16, 20, 7, crimson[4]);
        c.box(8, 18, 8, 2, linen[6]);
        c.box(6, 4, 4, 5, steel[5]);
        c.box(22, 4, 4, 5, steel[5]);
        // Red on the left and blue on the right tell the two poles apart.
        c.box(6, 4, 4, 1, crimson[5]);
        c.box(22, 4, 4, 1, blue[5]);
        c.outline();
    });
    one("dvd_drive", [](canvas& c) {
        side_box(c, 2, 3, 28, 10, steel);
        c.box(2, 3, 28, 2, steel[6]);
        c.box(5, 8, 18, 2, ink);
        c.box(25, 8, 3, 2, steel[2]);
        c.set(25, 6, rot[5]);
        c.outline();
    });
    one("hard_disk", [](canvas& c) {
        side_box(c, 1, 4, 14, 24, gunmetal);
        for (const auto& [x, y] : {std::pair{2, 5}, {12, 5}, {2, 24}, {12, 24}})
            c.box(x, y, 2, 2, steel[6]);
        c.disk(8, 13, 6, 6, steel[5]);
        c.disk(7, 12, 3.4, 3.4, steel[6]);
        c.disk(8, 13, 1.8, 1.8, gunmetal[1]);
        // The arm runs from its pivot to the hub. The block drawn next covers the lower end.
        c.line(10, 22, 8, 14, gunmetal[1]);
        c.box(9, 21, 3, 3, steel[6]);
        c.outline();
    });
    one("electric_motor", [](canvas& c) {
        c.tube(4, 8, 20, 17, blue, 1, 5, false);
        // Starts at column 24, just where the body of 20 columns from 4 ends.
        c.tube(24, 13, 6, 6, steel, 2, 6, false);
        for (int x = 7; x < 22; x += 3)
            c.box(x, 9, 1, 15, blue[2]);
        c.box(6, 25, 16, 3, gunmetal[3]);
        c.box(10, 4, 8, 5, gunmetal[4]);
        c.outline();
    });
    one("fan", [](canvas& c) {
        c.disk(16, 13, 11, 11, steel[4]);
        c.disk(16, 13, 9.6, 9.6, ink);
        // Quarter turns of about 1.57, tilted by 0.4 so that the blades do not stand upright. A
        // length of 7 and half the width of 4 stay within the dark disk of 9.6, and the hub drawn
        // afterwards hides where they meet.
        for (int i = 0; i < 4; ++i)
            c.line(16, 13, 16 + std::cos(i * 1.57 + 0.4) * 7, 13 + std::sin(i * 1.57 + 0.4) * 7, paint[5], 4);
        c.disk(16, 13, 2.4, 2.4, steel[6]);
        c.box(15, 24, 3, 3, steel[3]);
        c.box(9, 27, 14, 2, paint[4]);
        c.outline();
    });
    one("drill", [](canvas& c) {
        side_box(c, 3, 6, 17, 9, brass);
        c.polygon({{5, 14}, {12, 14}, {10, 28}, {3, 28}}, gunmetal[4]);
        c.tube(20, 8, 5, 5, steel, 2, 6, false);
        c.line(25, 10, 30, 10, steel[6]);
        c.box(12, 15, 2, 3, crimson[4]);
        c.box(6, 9, 8, 1, gunmetal[2]);
        c.outline();
    });
    one("hair_dryer", [](canvas& c) {
        c.disk(12, 11, 8, 8, crimson[4]);
        c.disk(10.5, 9.5, 5, 5, crimson[5]);
        c.polygon({{14, 5}, {29, 7}, {29, 15}, {14, 17}}, crimson[3]);
        c.box(27, 7, 3, 8, gunmetal[4]);
        c.polygon({{9, 17}, {15, 17}, {14, 29}, {9, 29}}, gunmetal[3]);
        c.outline();
    });
    one("hose", [](canvas& c) {
        // The radii lie 3.5 apart and a coil is 2.8 wide, so a narrow gap of 0.7 keeps the coils
        // distinct.
        for (const double r : {12.0, 8.5, 5.0})
            c.each(0, 0, 32, 32, [r](int x, int y) {
                const double d = std::hypot(x - 15.5, y - 15.5);
                return std::abs(d - r) < 1.4 ? moss[x + y < 30 ? 5 : 3] : clear;
            });
        c.line(26, 20, 30, 28, moss[4], 3);
        c.box(28, 27, 4, 4, brass[5]);
        c.outline();
    });
    one("multi_plug", [](canvas& c) {
        side_box(c, 8, 3, 23, 10, linen);
        c.box(8, 3, 23, 8, linen[6]);
        // Gives sockets at 9, 16 and 23, with their centres 3.5 further right.
        for (int x = 9; x < 29; x += 7) {
            c.disk(x + 3.5, 7, 3, 3, linen[4]);
            c.box(x + 2, 6, 1, 2, ink);
            c.box(x + 4, 6, 1, 2, ink);
        }
        // The cable leaves the strip, dips to row 13 and climbs to row 8, right under the plug.
        c.line(7, 9, 3, 13, crimson[4]);
        c.line(3, 13, 3, 8, crimson[4]);
        c.box(1, 4, 5, 4, gunmetal[5]);
        c.box(1, 2, 1, 2, brass[5]);
        c.box(5, 2, 1, 2, brass[5]);
        c.outline();
    });
    one("paint_white", [](canvas& c) {
        // The handle is a thin ring of which the rows from 16 down are never visited; the can then
        // covers the part below its top edge.
        c.each(0, 0, 32, 16, [](int x, int y) {
            const double d = std::hypot(x - 15.5, (y - 12) * 1.2);
            return d < 12 && d > 10.6 ? steel[5] : clear;
        });
        c.tube(5, 12, 22, 17, steel, 2, 6);
        c.disk(16, 12, 11, 3.6, steel[5]);
        c.disk(16, 12, 9.4, 2.6, linen[6]);
        for (const auto& [x, length] : {std::pair{7, 8}, {10, 4}, {13, 11}, {17, 6}})  // it has run down
            c.box(x, 14, 3, length, linen[6]);
        c.outline();
        // Follows the outline of the can, so the brush lies on top and is not part of the shape
        // outlined before.
        c.layer(ink, [&](canvas& brush) {
            brush.line(30, 3, 21, 12, wood[4], 2);
            brush.box(17, 12, 6, 3, steel[5]);
            brush.box(17, 15, 6, 4, linen[6]);
        });
    });
    one("pot_cooking", [](canvas& c) {
        c.tube(5, 12, 22, 15, steel, 1, 6);
        c.disk(16, 12, 11, 3.4, steel[6]);
        // Sits 0.4 lower than the rim disk, which leaves 1.4 of rim at the back but just 0.6 in
        // front.
        c.disk(16, 12.4, 9, 2.4, gunmetal[2]);
        c.box(1, 14, 5, 3, gunmetal[3]);
        c.box(26, 14, 5, 3, gunmetal[3]);
        c.outline();
    });
    one("pillow", [](canvas& c) {
        c.polygon({{1, 6}, {8, 9}, {16, 8}, {24, 9}, {31, 6}, {28, 16}, {31, 27}, {23, 25}, {16, 26}, {9, 25}, {1, 27}, {4, 16}},
            linen[5]);
        // Colours pixels that are already filled, so the stripes end at the edge of the cloth. The
        // polygon must come before them, and the dent after them to lie over the stripes.
        for (int x = 8; x < 26; x += 5)
            c.each(x, 0, 2, 32, [&](int i, int j) { return c.filled(i, j) ? blue[5] : clear; });
        c.disk(16, 17, 6, 4, linen[3]);
        c.disk(17, 18, 5, 3, linen[4]);
        c.rim(linen[6], linen[3], 0.7);
        c.outline();
    });
    one("engine_oil", [](canvas& c) {
        c.polygon({{5, 9}, {20, 5}, {27, 9}, {27, 29}, {5, 29}}, gunmetal[3]);
        // The lighter side shares the slope of the body: at column 10 the line from (5, 9) to (20,
        // 5) is at about 7.7, hence the 7.6.
        c.polygon({{5, 9}, {10, 7.6}, {10, 29}, {5, 29}}, gunmetal[5]);
        c.box(21, 2, 5, 5, crimson[4]);
        c.box(10, 14, 14, 10, brass[4]);
        c.disk(17, 19, 3, 3.6, gunmetal[2]);
        c.outline();
    });
    one("gas_tank", [](canvas& c) {
        c.tube(6, 12, 20, 32, crimson, 1, 5);
        // Its radius of 10 is half the width of the tube and its centre the same, so it rounds off
        // the shoulders without a step.
        c.ball(16, 13, 10, 6, crimson, 0.3, 0.95);
        c.box(12, 4, 8, 4, steel[5]);
        c.box(15, 8, 3, 3, brass[4]);
        c.box(6, 26, 20, 5, linen[5]);
        c.tube(8, 44, 16, 3, gunmetal, 1, 4);
        c.outline();
    });
    one("wheel", [](canvas& c) {
        c.disk(24, 24, 21, 21, gunmetal[1]);
        c.disk(23.5, 23.5, 19, 19, gunmetal[2]);
        // One wider than the steel disk that follows, so a dark line is left between tyre and rim.
        // The disks go from large to small, since a later one hides what is under it.
        c.disk(24, 24, 13, 13, ink);
        c.disk(24, 24, 12, 12, steel[4]);
        c.disk(23, 23, 10, 10, steel[5]);
        // Five holes at steps of 1.257, about a fifth of a turn; the treads below do the same with
        // 24 steps of 0.262.
        for (int i = 0; i < 5; ++i)
            c.disk(24 + std::cos(i * 1.257) * 7, 24 + std::sin(i * 1.257) * 7, 2, 2, ink);
        c.disk(24, 24, 3, 3, steel[2]);
        for (int i = 0; i < 24; ++i)
            c.line(24 + std::cos(i * 0.262) * 18, 24 + std::sin(i * 0.262) * 18, 24 + std::cos(i * 0.262) * 20,
                24 + std::sin(i * 0.262) * 20, gunmetal[4]);
        c.outline();
    });
    one("fragrance", [](canvas& c) {
        c.box(6, 7, 8, 8, violet[4]);
        c.box(6, 7, 3, 8, violet[6]);
        c.box(8, 4, 4, 3, brass[5]);
        c.box(8, 2, 2, 2, brass[3]);
        c.set(5, 2, violet[6]);
        c.set(3, 1, violet[6]);
        c.set(3, 3, violet[6]);
        c.outline();
    });
    one("quest_concrete_bag", [](canvas& c) {
        c.box(6, 4, 20, 25, linen[5]);
        // One column wider on both sides but shorter than the box above, which makes the bag bulge
        // between its ends.
        c.box(5, 8, 22, 17, linen[5]);
        c.box(23, 8, 4, 17, linen[3]);
        c.box(6, 25, 20, 4, linen[3]);
        c.box(6, 4, 20, 2, linen[2]);
        c.box(5, 11, 22, 9, blue[4]);
        // Uses the same columns as the shade on the sack, 23 to 26, so the shadow runs on through
        // the label.
        c.box(23, 11, 4, 9, blue[3]);
        c.box(9, 13, 12, 2, linen[6]);
        c.box(9, 17, 7, 1, linen[6]);
        c.outline();
    });
    one("quest_crimson_equipment_bag", [](canvas& c) {
        c.ball(16, 19, 14, 9, crimson, 0.3, 0.9);
        c.line(8, 12, 12, 5, leather[4], 2);
        c.line(12, 5, 20, 5, leather[4], 2);
        c.line(20, 5, 24, 12, leather[3], 2);
        c.box(6, 16, 20, 1, steel[5]);
        c.box(13, 19, 7, 5, gunmetal[3]);
        c.outline();
    });
    one("undefined", [](canvas& c) {
        crate(c, 8, wood);
        // A dark patch to make the pale question mark stand out from the boards; the mark is 6 by
        // 9 and starts two pixels in from its corner.
        c.box(11, 13, 11, 14, wood[2]);
        c.draw(picture({{"q", linen[6]}}, ".qqqq.\nqq..qq\n....qq\n...qq.\n..qq..\n..qq..\n......\n..qq..\n..qq.."), 13, 15);
        c.outline();
    });
}

}
