// What stands in the wilds: reeds, a poisoned tree, forgotten tools, low fences and outposts.

#include "album.h"
#include "growth.h"
#include "ironwork.h"
#include "masonry.h"

namespace wilds {

namespace {

// Poisoned through: glowing veins, a crown that one sees through.
void radiant_tree(canvas& c, int)
{
    trunk(c, 32, 78, 24, 10, 2, wool, 1, 4);
    // Because y / 6 stays the same for six rows, the vein runs straight for that long and then
    // jumps to another column. The fixed seed 5 gives it the same course each time.
    for (int y = 30; y < 76; y += 2) {
        c.set(31 + int(speck(y / 6, 0, 5) * 4), y, rot[5]);
        c.set(31 + int(speck(y / 6, 0, 5) * 4), y + 1, rot[4]);
    }
    foliage(c, {{46, 30, 13, 10}, {18, 30, 13, 10}, {40, 16, 15, 11}, {24, 15, 15, 11}}, rot, 0.2, 0.8);
    // Halving x and y makes the sparks two pixels wide and high. They are set where something is
    // drawn already, so none floats beside the tree.
    c.each(0, 0, 64, 46, [&](int x, int y) { return c.filled(x, y) && speck(x / 2, y / 2, 6) < 0.06 ? rot[6] : clear; });
    // Holes are cut after the sparks, so they go through those too. Rows from 40 down keep their
    // pixels, which leaves the trunk whole there.
    for (int y = 0; y < 44; ++y)
        for (int x = 0; x < 64; ++x)
            if (c.filled(x, y) && dither(x, y) < 0.3 && y < 40)
                c.set(x, y, clear);
}

constexpr ramp green = faded(moss, olive, 0.45), dry = faded(olive, moss, 0.4);

// Blades that bend outwards from one root, the far ones first. Tall reeds go from a few low blades to a clump with bulrushes, as
// the game picks the frame that fits its place. The wind bends them one way.
void reeds(canvas& c, int frame, bool tall)
{
    constexpr int last = 7;
    // For tall reeds the frame, 0 to 7, becomes a growth from 0 to 1: frame 0 has 6 blades of at
    // most 5 pixels, frame 7 has 14 of at most 22. Low reeds don't use the frame and stay at 0.5.
    const double grown = tall ? double(frame) / last : 0.5;
    const int foot = c.height() - 1, blades = tall ? 6 + int(8 * grown) : 7;
    const double highest = tall ? 5 + 17 * grown : foot * 0.95;
    for (int i = 0; i < blades; ++i) {
        // One value, aside, moves the root and also sets the bend below, so a blade rooted on the
        // left leans left and the clump opens like a fan.
        const double aside = c.random(-1, 1), height = highest * c.random(0.55, 1), root = 8 + (2.5 + 2 * grown) * aside;
        const double bend = tall ? 3.2 * aside + 2.2 * grown : aside * 5, near = double(i) / blades;
        const ramp& colours = i % 3 ? green : dry;
        for (int up = 0; up < height; ++up) {
            const double share = up / height;
            // Squaring share keeps the foot upright and bends the tip: halfway up, a blade has
            // gone a quarter of its bend. Below 0.45 a second, darker pixel makes it thicker.
            const int x = int(root + bend * share * share), y = foot - up;
            c.set(x, y, colours.at(0.25 + 0.15 * near + 0.3 * share));
            if (share < 0.45)
                c.set(x + 1, y, colours.at(0.18 + 0.15 * near));
        }
    }
    // Frames 0 and 1 have no bulrushes, frame 7 has three. Low reeds stop at the first test.
    for (int i = 0; tall && i < frame / 2; ++i) {
        const int x = 4 + 4 * i + c.random_whole(0, 2), top = foot - int(highest * c.random(0.65, 1));
        // The head is two pixels wide, so the tip is held at width - 2 to keep it on the canvas.
        const int tip = std::min(x + 1 + i % 2, c.width() - 2), head = 3 + (i + frame) % 3;
        c.line(x, foot, tip, top, moss[4]);
        c.box(tip, top + 1, 2, head, bark[3]);
        c.box(tip, top + 1, 1, head - 1, bark[4]);
    }
}

// A handcart full of hay.
void handcart(canvas& c, int)
{
    c.ball(14, 6, 11, 5, khaki, 0.35, 0.95, 0.2);
    // This dark box shows wherever slats and posts leave a gap. It also covers the lower part of
    // the hay, which then seems to lie inside.
    c.box(2, 15, 24, 4, bark[0]);
    for (int y = 7; y < 15; y += 4) {
        c.box(1, y, 26, 4, wood[3]);
        c.box(1, y, 26, 1, wood[5]);
    }
    for (const int x : {1, 13, 25})
        c.box(x, 5, 2, 11, wood[x > 20 ? 2 : 4]);
    for (const int x : {7, 21}) {
        // Wheels are built from the outside in: dark tyre, wooden rim, dark hollow, then a cross
        // of spokes over the hollow.
        c.disk(x, 14.5, 5, 5, bark[0]);
        c.disk(x, 14.5, 4.2, 4.2, wood[4]);
        c.disk(x, 14.5, 2.8, 2.8, bark[1]);
        c.box(x - 1, 11, 1, 7, wood[4]);
        c.box(x - 4, 14, 7, 1, wood[4]);
    }
    c.outline(bark[0]);
}

void mesh(canvas& c, bool gate, bool open)
{
    const int h = c.height();
    // An open gate is seen from its edge, as a post with a narrow zigzag of wire beside it. It
    // returns early, so gate makes no difference here.
    if (open) {
        c.box(1, h - 26, 2, 25, steel[4]);
        c.box(2, h - 26, 1, 25, steel[2]);
        for (int y = h - 24; y < h - 4; y += 2)
            c.set(3 + y / 2 % 2, y - 2, steel[3]);
        return;
    }
    // Both diagonals repeat after 4 pixels and a piece is 16 wide, so the wire runs on without a
    // seam from one piece to the next. Heights count from the bottom of the canvas, which lets
    // canvases of different height share this code.
    c.each(0, h - 24, 16, 22, [](int x, int y) { return (x + y) % 4 == 0 || (x - y + 64) % 4 == 0 ? steel[4] : clear; });
    c.box(0, h - 25, 16, 1, steel[6]);
    c.box(0, h - 24, 16, 1, steel[1]);
    c.box(0, h - 3, 16, 2, steel[1]);
    if (gate) {
        c.frame(0, h - 25, 16, 24, steel[4]);
        c.box(11, h - 15, 4, 4, brass[4]);
        c.box(12, h - 14, 2, 2, ink);
    }
}

void weather_post(canvas& c, int)
{
    c.box(15, 10, 2, 44, steel[4]);
    c.box(16, 10, 1, 44, steel[2]);
    c.line(16, 40, 6, 54, steel[3]);
    c.line(16, 40, 26, 54, steel[2]);
    side_box(c, 9, 22, 14, 14, linen);
    for (int y = 24; y < 35; y += 3)
        c.box(10, y, 12, 1, linen[2]);
    c.line(6, 10, 26, 10, steel[5]);
    for (const int x : {6, 26, 16})
        c.disk(x, 8, 2.6, 2.4, x == 16 ? steel[4] : crimson[4]);
    c.polygon({{16, 2}, {27, 5}, {16, 7}}, linen[6]);
    c.outline();
}

}

void draw(album& art)
{
    art.draw("s_tree_special", edged(radiant_tree, rot[0]));
    // The capture works out tall from the end of the name while name still exists, so the stored
    // function holds a bool and no reference to the loop's string.
    for (const std::string name : {"s_swamp_erba_alta", "s_swamp_erba_bassa"})
        art.draw(name, [tall = name.ends_with("alta")](canvas& c, int frame) { reeds(c, frame, tall); });
    art.draw("s_tree5", [](canvas& c, int) {
        foliage(c, {{4, 5, 3.5, 4}}, pine, 0.2, 0.8);
        c.box(3, 9, 2, 3, bark[2]);
    });
    art.draw("s_contenitore_cristallo_viola", [](canvas& c, int) {
        c.box(6, 8, 68, 128, lamp[1]);
        // The outer crystals are 70 high and lean apart by -4.2 and 4.2; the middle one is 104
        // high and upright.
        for (const int x : {26, 40, 54})
            crystal(c, x, 128, x == 40 ? 104 : 70, 18, (x - 40) * 0.3, amethyst, 0.4);
        // Faint slanting lines go over the crystals, which puts them behind glass. The steel frame
        // follows, and hides the ends of the lines.
        for (int x = 12; x < 30; ++x)
            c.line(x, 8, x - 6, 134, with_alpha(lamp[5], 26));
        for (const int y : {2, 132})
            c.tube(2, y, 76, 10, steel, 2, 5, false);
        for (const int x : {4, 72})
            c.tube(x, 10, 5, 124, steel, 2, 5);
        c.outline();
    });
    art.draw("s_carriola_h", handcart);
    art.draw("s_carriola_v", [](canvas& c, int) {  // seen from its front
        c.ball(8, 7, 6.5, 4, khaki, 0.35, 0.95, 0.2);
        side_box(c, 1, 8, 14, 11, wood);
        c.box(1, 13, 14, 1, wood[1]);
        c.box(2, 19, 12, 4, bark[0]);
        for (const int x : {1, 12}) {
            c.box(x, 15, 3, 8, bark[1]);
            c.box(x, 15, 1, 8, wood[4]);
        }
        c.outline(bark[0]);
    });
    art.draw("s_forcone", [](canvas& c, int) {  // stuck in a bale of straw
        cuboid(c, 1, 23, 14, 6, 8, khaki, 5);
        for (const int x : {4, 11})
            c.box(x, 9, 1, 14, wood[2]);
        c.line(8, 12, 8, 1, wood[5]);
        c.box(5, 11, 7, 1, steel[2]);
        for (const int x : {5, 8, 11})
            c.box(x, 12, 1, 2, steel[5]);
        c.outline(bark[0]);
    });
    art.draw("s_zocco", [](canvas& c, int) {
        c.tube(1, 11, 14, 12, bark, 1, 4);
        c.disk(8, 11, 7, 3, wood[5]);
        c.disk(8, 11, 4.4, 1.8, wood[3]);
        c.line(9, 10, 14, 2, wood[4]);
        c.polygon({{5, 6}, {11, 7}, {10, 11}, {6, 10}}, steel[5]);
        c.outline();
    });
    art.draw("s_innaffiatore", [](canvas& c, int) {  // on a water butt
        c.tube(1, 12, 14, 11, bark, 1, 5);
        c.box(1, 15, 14, 1, steel[4]);
        c.box(1, 20, 14, 1, steel[4]);
        c.disk(8, 12, 7, 2.6, wood[4]);
        side_box(c, 4, 5, 7, 7, blue);
        c.line(11, 9, 14, 5, blue[4]);
        c.line(4, 4, 10, 4, blue[5]);
        c.outline();
    });
    art.draw("s_cartelli", [](canvas& c, int) {
        c.ball(5, 20, 4.5, 3.4, stone, 0.3, 0.8);  // stones hold its post
        c.ball(11, 20, 4.5, 3.4, stone, 0.2, 0.7);
        c.box(7, 6, 2, 13, wood[3]);
        c.polygon({{1, 4}, {13, 4}, {15, 6.5}, {13, 9}, {1, 9}}, wood[5]);
        c.polygon({{3, 11}, {15, 11}, {15, 15}, {3, 15}, {1, 13}}, wood[4]);
        c.outline();
    });
    // The post is two pixels wide, so 0, 7 and 14 put it at the left end, the middle and the right
    // end of a piece 16 wide. It rises two pixels above the mesh and is drawn over it.
    for (const auto& [side, post] : {std::pair{"sx", 0}, {"centro", 7}, {"dx", 14}})
        art.draw("s_rete_basso_" + std::string(side), [x = post](canvas& c, int) {
            mesh(c, false, false);
            c.tube(x, c.height() - 27, 2, 27, brass, 2, 4);
        });
    art.draw("s_rete_porta", [](canvas& c, int) { mesh(c, true, false); });
    art.draw("s_rete_porta_close", [](canvas& c, int) { mesh(c, true, false); });
    art.draw("s_rete_porta_open", [](canvas& c, int) { mesh(c, true, true); });
    art.draw("s_weather_station", weather_post);
    art.draw("s_panchina_pietra_h", [](canvas& c, int) {
        c.box(2, 16, 28, 4, stone[5]);
        c.box(2, 20, 28, 2, stone[3]);
        c.box(4, 22, 5, 5, stone[3]);
        c.box(23, 22, 5, 5, stone[2]);
        c.outline(stone[0]);
    });
    art.draw("s_panchina_pietra_v", [](canvas& c, int) {
        c.box(3, 4, 10, 22, stone[5]);
        c.box(3, 26, 10, 3, stone[3]);
        c.box(4, 29, 8, 5, stone[2]);
        c.outline(stone[0]);
    });
    art.draw("s_generatore", [](canvas& c, int) {
        side_box(c, 2, 12, 44, 20, brass);
        c.box(2, 8, 44, 5, brass[5]);
        c.box(6, 16, 14, 12, steel[1]);
        for (int y = 17; y < 28; y += 2)
            c.box(7, y, 12, 1, steel[4]);
        c.box(26, 16, 8, 5, ink);
        c.box(27, 17, 3, 2, rot[5]);
        c.disk(39, 22, 4, 4, steel[2]);
        c.disk(39, 22, 2, 2, crimson[4]);
        c.tube(34, 2, 4, 7, steel, 2, 5);
        c.box(4, 32, 6, 3, ink);
        c.box(38, 32, 6, 3, ink);
        c.outline();
    });
    art.draw("s_barrier_outpost", [](canvas& c, int) {
        // Steps of 3 from an odd start switch between odd and even x, so light and dark rods
        // alternate.
        for (int x = 13; x < 72; x += 3)  // a skirt of rods, so that nobody slips through below it
            c.box(x, 16, 2, 12, steel[x % 2 ? 4 : 3]);
        c.box(13, 27, 60, 3, steel[2]);
        // Stripes follow the canvas's own x, 8 pixels each. The row below uses the same rule in
        // darker colours, so the two line up.
        c.each(2, 12, 74, 4, [](int x, int) { return x / 8 % 2 ? crimson[4] : linen[5]; });
        c.each(2, 16, 74, 1, [](int x, int) { return x / 8 % 2 ? crimson[2] : linen[3]; });
        side_box(c, 4, 10, 9, 20, stone);
        c.box(72, 16, 2, 14, steel[3]);
        c.outline();
    });
    art.draw("s_quest_glint", [](canvas& c, int frame) {
        // The arm grows and shrinks again over four frames, and the table has just those, 0 to 3.
        // With arm 3 the cross spans pixels 1 to 7 around the centre at 4.
        const int arm = std::array{1, 2, 3, 2}[frame];
        c.box(4 - arm, 4, 2 * arm + 1, 1, brass[6]);
        c.box(4, 4 - arm, 1, 2 * arm + 1, brass[6]);
        c.box(4, 4, 1, 1, linen[6]);
        c.outline();
    });
    art.draw("s_quest_activate_gps", [](canvas& c, int) {
        side_box(c, 3, 8, 10, 12, steel);
        c.disk(8, 13, 3, 3, crimson[4]);
        c.disk(8, 13, 1.4, 1.4, ink);
        c.box(7, 1, 2, 7, steel[5]);
        c.outline();
    });
}

}
