// Machines, conveyors, doors and signs of the bunker, the laboratories and the plant.

#include "album.h"
#include "clutter.h"
#include "growth.h"
#include "ironwork.h"
#include "joinery.h"
#include "weathering.h"

namespace machines {

namespace {

// The colour hangs on the sum of the canvas coordinates, so the stripes run diagonally, repeat
// after 8 px and stay in step between two areas of one canvas. With y 0, x 3 gives brass and x 4
// gives gunmetal.
void hazard(canvas& c, int x, int y, int width, int height)
{
    c.each(x, y, width, height, [](int i, int j) { return (i + j) % 8 < 4 ? brass[4] : gunmetal[1]; });
}

// It stopped with its last load. Creepers have climbed one of its posts.
void goods_lift(canvas& c, int)
{
    constexpr int left = 6, right = 52, cage = 66, floor = 100;
    // Two crosses fit, at y 20 and y 42. The second one ends at y 62, just above the beam that
    // closes the cage at y 63, so moving `cage` changes how many braces there are.
    for (int y = 20; y < cage - 4; y += 22) {
        c.line(left + 4, y + 20, right, y, steel[2]);
        c.line(left + 4, y, right, y + 20, steel[4], 2);
    }
    // Light comes from the left: the left post uses the shades 3 to 6, the right one only 1 to 4.
    for (const int x : {left, right})
        c.tube(x, 6, 6, 105, steel, x == left ? 3 : 1, x == left ? 6 : 4);
    // The rope goes in before the wheel, which then covers its upper end.
    c.line(31, 8, 31, cage, steel[5]);
    c.box(3, 5, 58, 5, rust[3]);
    c.box(3, 5, 58, 1, rust[5]);
    c.disk(31, 9, 7, 7, steel[1]);
    c.disk(31, 8.5, 5.5, 5.5, steel[4]);
    c.disk(31, 8.5, 2, 2, rust[3]);
    // Dark inside first, then the load, then the bars at x 12, 25, 38 and 51. In another order the
    // load would stand in front of its cage.
    c.box(12, cage, 40, floor - cage, gunmetal[1]);
    cuboid(c, 15, floor - 2, 17, 6, 12, wood);
    cuboid(c, 33, floor - 2, 15, 6, 17, khaki);
    for (int x = 12; x < 52; x += 13)
        c.box(x, cage, 1, floor - cage, steel[4]);
    c.box(11, cage - 3, 42, 4, rust[4]);
    c.box(11, cage - 3, 42, 1, rust[5]);
    hazard(c, 11, floor - 2, 42, 4);
    // Rust comes before the leaves so that it can't spoil them, and the outline follows last, so
    // that it is not dulled with the rest.
    corrode(c, 0, 0, 64, 112, 0.3);
    foliage(c, {{8, 106, 8, 5}, {12, 98, 6, 6}, {7, 89, 5, 7}, {10, 79, 4, 6}, {7, 70, 4, 6}, {10, 61, 3, 5}, {54, 107, 7, 4}},
        ivy_leaves, 0.2, 0.95);
    dull(c);
    c.outline();
}

// --- doors

// Two leaves slide into the wall.
void main_door(canvas& c, int frame)
{
    // Whole pixels by which each leaf has moved from the middle: 0 in frame 0, 270 / 19 = 14 in
    // frame 10 and 27 in frame 19. By then the left leaf covers only x 4 and the right one only x
    // 59.
    const int gap = frame * 27 / 19;
    c.box(0, 0, 64, 64, gunmetal[2]);
    c.box(0, 0, 64, 2, gunmetal[5]);
    hazard(c, 3, 3, 58, 5);
    // The frame was filled as one solid box, so this rectangle has to be emptied before the leaves
    // are drawn into it. Otherwise gunmetal would show in the gap between them.
    for (int y = 9; y < 64; ++y)  // the passage behind is a part of the ground
        for (int x = 4; x < 60; ++x)
            c.set(x, y, clear);
    for (const int side : {-1, 1}) {
        const int edge = side < 0 ? 32 - gap : 32 + gap, from = side < 0 ? 4 : edge, to = side < 0 ? edge : 60;
        c.each(from, 9, to - from, 55, [&](int x, int y) {
            // Distance from the edge where the leaves meet, 0 at that edge on both sides. The
            // stripes, the seam at 13 and the shade beyond 20 hang on it, and so they travel with
            // the leaf instead of standing still while it slides.
            const int inside = side < 0 ? edge - 1 - x : x - edge;
            if (inside < 2)
                return (y / 4) % 2 ? brass[4] : gunmetal[1];
            // Dark grooves fall on y 10, 28 and 46. The row below each is lit, which makes them
            // look cut into the steel.
            if (y % 18 == 10 || inside == 13)
                return steel[1];
            return steel[y % 18 == 11 ? 5 : inside > 20 ? 2 : 3];
        });
        // From frame 10 on the gap is at least 14 and a leaf is at most 14 px wide, so the wheels
        // are left out.
        if (gap < 14) {
            c.disk(32 + side * (gap + 8), 38, 4, 4, steel[5]);
            c.disk(32 + side * (gap + 8), 38, 2.4, 2.4, steel[2]);
        }
    }
    for (const int x : {1, 60})
        c.box(x, 8, 3, 56, gunmetal[x > 9 ? 3 : 5]);
    c.box(30, 1, 4, 2, frame ? rot[5] : crimson[5]);
}

// The sign over the way out wakes up when somebody comes near.
void exit_sign(canvas& c, int frame)
{
    const ramp& light = frame ? rot : moss;
    side_box(c, 4, 8, 40, 16, wool);
    c.box(6, 10, 36, 12, frame ? rot[1] : ink);
    // An arrow lights up once `lit` has passed ten times its index, from left to right: frame 1
    // gives 5 and lights the first, frame 3 gives 15 and lights two, frame 5 gives 25 and lights
    // the third as well. Those still waiting are a shade brighter than in frame 0.
    const int lit = frame * 5;
    for (int i = 0; i < 3; ++i) {  // arrows that run upwards
        const int x = 12 + i * 12, step = lit > i * 10 ? 5 : frame ? 3 : 2;
        // Inside braces an int variable doesn't turn into a double by itself, hence `x - 4.0` and
        // `double(x)`.
        c.polygon({{x - 4.0, 17}, {double(x), 11}, {x + 4.0, 17}}, light[step]);
        c.box(x - 1, 16, 2, 5, light[step]);
    }
    c.outline();
}

// Sizes are taken from the canvas, and the door fills its lowest 30 rows, so one function serves
// sprites of several sizes. `leaf_left` matters only when the door is open; then a strip of 3 px
// at that side is what one sees of the leaf.
void laboratory_door(canvas& c, bool open, bool leaf_left = true)
{
    const int w = c.width(), h = c.height();
    c.frame(0, h - 30, w, 30, steel[5]);
    c.box(1, h - 29, w - 2, 29, ink);
    if (open) {
        c.box(leaf_left ? 1 : w - 4, h - 29, 3, 29, steel[4]);
        return;
    }
    // The leaf is 28 px high in an opening of 29, which leaves a dark row under it.
    c.box(1, h - 29, w - 2, 28, steel[4]);
    c.box(1, h - 29, 2, 28, steel[6]);
    c.box(w - 3, h - 29, 2, 28, steel[2]);
    c.box(4, h - 26, w - 8, 8, lamp[3]);
    c.line(5, h - 20, w - 6, h - 25, lamp[6]);
    hazard(c, 1, h - 8, w - 2, 3);
    c.box(w - 5, h - 14, 2, 3, crimson[5]);
}

// Two lamps tell which switches of the plant are off.
void plant_door(canvas& c, bool left, int switches)
{
    c.each(0, 0, 32, 64, [&](int x, int y) {
        // Counted from the edge where the two leaves meet: x 31 on the left leaf, x 0 on the right
        // one. That puts the warning strip at the meeting edge and the darker steel at the outer
        // side of either leaf.
        const int inside = left ? 31 - x : x;
        return inside < 3  ? (y / 5 % 2 ? brass[4] : gunmetal[1])
            : y < 3        ? steel[6]
            : y % 20 == 12 ? steel[1]
                           : steel[y % 20 == 13  ? 5
                                   : inside > 24 ? 2
                                                 : 3];
    });
    c.box(6, 6, 20, 9, ink);
    // Bit i of `switches` lights lamp i. The value 2 leaves the first lamp grey and lights the
    // second, in blue on the left leaf and in `rot` on the right one.
    const rgba on[] = {left ? violet[5] : crimson[5], left ? blue[5] : rot[5]};
    for (int i = 0; i < 2; ++i) {
        c.disk(11 + i * 10, 10.5, 3, 3, switches >> i & 1 ? on[i] : steel[1]);
        c.set(10 + i * 10, 9, switches >> i & 1 ? white : steel[3]);
    }
    c.frame(0, 0, 32, 64, gunmetal[0]);
}

// --- conveyors

void belt(canvas& c, bool right, bool left, bool up, bool down)
{
    // A level belt lies 14 px above the lower edge, an upright one is 12 px wide and centred. Each
    // tile works this out in the same way, so neighbours of equal size join without a step.
    const int w = c.width(), h = c.height(), y = h - 14, x = w / 2 - 6;
    if (left || right) {
        // On a closed side the belt stops at the far edge of the upright strip, not at its middle.
        // This fills the corner where both directions meet. The slats stand 4 px apart from x 2
        // on, so they run on into the next tile if the width is a multiple of 4.
        const int from = left ? 0 : x, to = right ? w : x + 12;
        c.box(from, y, to - from, 10, gunmetal[2]);
        c.box(from, y, to - from, 1, steel[5]);
        c.box(from, y + 9, to - from, 2, steel[3]);
        for (int i = from + 2; i < to; i += 4)
            c.box(i, y + 1, 1, 8, gunmetal[4]);
    }
    if (up || down) {
        // The crossing belongs to both directions: a belt going up reaches down to y + 10, one
        // going down starts at y. It is painted after the level part, so its slats win in a
        // corner.
        const int from = up ? 0 : y, to = down ? h : y + 10;
        c.box(x, from, 12, to - from, gunmetal[2]);
        c.box(x, from, 1, to - from, steel[5]);
        c.box(x + 11, from, 1, to - from, steel[3]);
        for (int j = from + 2; j < to; j += 4)
            c.box(x + 1, j, 10, 1, gunmetal[4]);
    }
    c.outline();
}

// Three frames in four carry something.
void loaded_belt(canvas& c, int frame)
{
    belt(c, true, true, false, false);
    // These two rows are the lower rail that belt() has just drawn in steel, now covered with
    // brass.
    c.box(0, c.height() - 5, c.width(), 2, brass[3]);
    if (frame == 0)
        return;
    const ramp& colours = frame == 1 ? khaki : frame == 2 ? rust : paint;
    // The load moves 6 px to the right with each frame: x is 4, 10 and 16 in the frames 1 to 3.
    const int x = frame * 6 - 2;
    // belt() has already drawn its outline, so the load brings one of its own: a dark box that
    // reaches 1 px beyond it on each side.
    c.box(x - 1, 0, 11, 10, ink);
    side_box(c, x, 4, 9, 5, colours);
    c.box(x, 1, 9, 3, colours[5]);
}

// --- machines

void machine(canvas& c, const ramp& colours, int kind)
{
    const int w = c.width(), h = c.height();
    // The body starts a quarter of the way down and leaves room for the pipe, which later runs 2
    // px into it so that no gap shows.
    crate(c, h / 4, colours);
    c.box(4, h / 4 + 4, w / 3, h / 3, ink);
    c.box(5, h / 4 + 5, w / 3 - 2, h / 3 - 2, lamp[2]);
    c.line(6, h / 4 + h / 3, w / 3, h / 4 + 6, lamp[4]);
    // `kind` picks the lamp that shines in `rot`. Of the others the middle one is brass and the
    // outer ones crimson, so kind 0 gives rot, brass, crimson and kind 1 gives crimson, rot,
    // crimson.
    for (int i = 0; i < 3; ++i)
        c.box(w / 2 + i * 5, h / 4 + 5, 3, 3, i == kind % 3 ? rot[5] : i == 1 ? brass[5] : crimson[4]);
    for (int y = h / 2 + 3; y < h - 6; y += 3)
        c.box(w / 2, y, w / 3, 1, colours[1]);
    c.tube(w - 14, 0, 7, h / 4 + 2, steel, 2, 5);
    if (kind > 1) {
        c.disk(w * 0.78, h * 0.42, 5, 5, steel[2]);
        c.disk(w * 0.78, h * 0.42, 3, 3, steel[5]);
    }
    hazard(c, 2, h - 6, w - 4, 3);
    c.outline();
}

void vat(canvas& c, bool broken)
{
    c.tube(2, 30, 20, 9, steel, 1, 5);
    c.tube(2, 1, 20, 5, steel, 2, 5);
    // The glass fills the rows 6 to 29, exactly between the lid above and the base below.
    c.each(3, 6, 18, 24, [&](int x, int y) {
        if (broken) {  // two posts hold the lid, and what is left of the glass stands in its rim
            // The height of the broken edge changes every 2 px, since x / 2 goes into speck(). A
            // speck of 0.5 gives 19 + int(4.5) = 23: darkness above that row, a bright edge on it
            // and glass below. The fixed seed keeps the splinters the same each time.
            const int splinter = 19 + int(speck(x / 2, 0, 3) * 9);
            return x < 5 || x > 18 ? steel[x < 5 ? 4 : 2] : y < splinter ? ink : y == splinter ? lamp[4] : lamp[x < 8 ? 2 : 1];
        }
        return x < 6 ? lamp[5] : x > 18 ? lamp[2] : lamp[3];
    });
    if (!broken) {
        c.ball(12, 17, 4, 6, flesh, 0.3, 0.9);
        c.ball(12, 11, 3, 3, flesh, 0.4, 1);
        c.set(13, 11, ink);
        c.set(8, 24, lamp[6]);
        c.set(16, 20, lamp[6]);
    } else {
        c.box(3, 37, 8, 2, lamp[2]);
        c.box(14, 37, 6, 1, lamp[3]);
        corrode(c, 2, 1, 20, 38, 0.4);
        recede(c, 0.3);
    }
    c.outline();
}

void turbine(canvas& c, int)
{
    c.tube(4, 22, 88, 46, paint, 1, 5, false);
    // Seven rings, which stand out 2 px above and below the casing.
    for (int x = 12; x < 88; x += 12)
        c.tube(x, 20, 3, 50, steel, 1, 5, false);
    c.disk(8, 45, 7, 22, steel[3]);
    c.disk(8, 45, 5, 18, gunmetal[1]);
    // Eight spokes, about 45 degrees apart (0.785 is a quarter of pi). The radii 4 and 16 squeeze
    // the circle into the ellipse of the opening: spoke 2 ends near (8, 61).
    for (int i = 0; i < 8; ++i)
        c.line(8, 45, 8 + std::cos(i * 0.785) * 4, 45 + std::sin(i * 0.785) * 16, steel[5]);
    c.box(60, 6, 16, 16, steel[4]);
    c.box(60, 6, 16, 3, steel[6]);
    // The plinth comes after the rings and hides their two lowest rows, so the machine seems to
    // rest on it.
    c.box(10, 68, 76, 11, stone[3]);
    c.box(10, 68, 76, 1, stone[5]);
    c.outline();
}

void gym(canvas& c, int kind)
{
    if (kind == 1) {  // the bench with its bar
        c.box(6, 16, 20, 5, leather[4]);
        c.box(6, 16, 20, 1, leather[6]);
        c.box(8, 21, 2, 5, steel[4]);
        c.box(22, 21, 2, 5, steel[3]);
        c.box(2, 9, 28, 1, steel[6]);
        c.box(8, 9, 1, 8, steel[4]);
        c.box(23, 9, 1, 8, steel[3]);
        for (const int x : {1, 27}) {
            c.box(x, 4, 4, 11, gunmetal[3]);
            c.box(x, 4, 1, 11, gunmetal[5]);
        }
    } else if (kind == 2) {  // the sack
        c.box(4, 1, 24, 2, steel[4]);
        c.box(4, 1, 2, 25, steel[4]);
        c.box(16, 3, 1, 3, steel[5]);
        c.tube(12, 6, 9, 17, crimson, 1, 5);
        c.box(2, 24, 10, 2, steel[3]);
    } else {  // dumb-bells on a rack
        c.box(2, 12, 28, 2, steel[5]);
        c.box(2, 21, 28, 2, steel[4]);
        c.box(3, 12, 2, 14, steel[3]);
        c.box(27, 12, 2, 14, steel[2]);
        // Three columns 8 px apart and two rows 9 px apart. Number 4 lies in column 1 of row 1,
        // with its weights at x 13 and 17 from y 17 to 20, right on the lower shelf at y 21.
        for (int i = 0; i < 6; ++i) {
            c.box(5 + i % 3 * 8, 8 + i / 3 * 9, 2, 4, gunmetal[4]);
            c.box(9 + i % 3 * 8, 8 + i / 3 * 9, 2, 4, gunmetal[3]);
            c.box(7 + i % 3 * 8, 9 + i / 3 * 9, 2, 1, steel[6]);
        }
    }
    c.outline();
}

void loudspeaker(canvas& c, const ramp& colours, bool radio)
{
    const int w = c.width(), h = c.height();
    side_box(c, 2, h - 17, w - 4, 15, colours);
    c.box(2, h - 18, w - 4, 1, colours[6]);
    // A step of 99 keeps this to one cone on small canvases; a second one would need a radio wider
    // than 109 px or a speaker wider than 204. The radio's cone sits at the left because its dial
    // begins at x 12.
    for (int x = radio ? 7 : w / 2; x < w - 3; x += 99) {
        c.disk(x, h - 10, 4, 4, ink);
        c.disk(x, h - 10, 2.6, 2.6, gunmetal[4]);
        c.disk(x, h - 10, 1, 1, gunmetal[6]);
    }
    if (radio) {
        c.box(12, h - 14, 8, 3, brass[5]);
        c.box(15, h - 14, 1, 3, crimson[4]);
        c.disk(14, h - 7, 1.6, 1.6, steel[6]);
        c.disk(18, h - 7, 1.6, 1.6, steel[6]);
        c.line(w - 5, h - 18, w - 2, 1, steel[5]);
    }
    c.outline();
}

}

void draw(album& art)
{
    // Puts the prefix of the sprites before each name. Within this function it hides the outer
    // draw(), so a call to `draw` here means this helper.
    const auto draw = [&](const std::string& name, frame_drawing how) { art.draw("s_" + name, std::move(how)); };
    draw("hub_main_door", main_door);
    draw("hub_exit_sprite", exit_sign);
    draw("porta_lab_close", [](canvas& c, int) { laboratory_door(c, false); });
    draw("porta_lab_open", [](canvas& c, int) { laboratory_door(c, true); });
    draw("door_lab_close", [](canvas& c, int) { laboratory_door(c, false); });
    draw("door_lab_sx", [](canvas& c, int) { laboratory_door(c, true); });
    draw("door_lab_dx", [](canvas& c, int) { laboratory_door(c, true, false); });
    // Five sprites for each side. The value -1 stands for the name without a number, and std::max
    // turns it into 0, a door with both lamps dark. The values 0 to 3 are the bits that
    // plant_door() reads.
    for (const bool left : {true, false})
        for (int lit = -1; lit < 4; ++lit)
            draw(std::string("npp_door_") + (left ? "sx" : "dx") + (lit < 0 ? "" : "_" + std::to_string(lit)),
                [=](canvas& c, int) { plant_door(c, left, std::max(0, lit)); });
    draw("block_apartment_side_entrance", [](canvas& c, int) { door(c, 1, 24, wood, false, 14, 23); });

    art.draw("s_nastro_h", loaded_belt);
    draw("nastro_v", [](canvas& c, int) { belt(c, false, false, true, true); });
    // The flags say on which sides a belt leaves its tile. The names of the corners list these
    // open sides.
    draw("nastro_dx_giu", [](canvas& c, int) { belt(c, true, false, false, true); });
    draw("nastro_dx_su", [](canvas& c, int) { belt(c, true, false, true, false); });
    draw("nastro_sx_giu", [](canvas& c, int) { belt(c, false, true, false, true); });
    draw("nastro_sx_su", [](canvas& c, int) { belt(c, false, true, true, false); });
    // With the end pieces it is the other way round: the name tells where the belt stops, and the
    // open side lies opposite. `nastro_fine_dx` is therefore open to the left.
    draw("nastro_fine_dx", [](canvas& c, int) { belt(c, false, true, false, false); });
    draw("nastro_fine_sx", [](canvas& c, int) { belt(c, true, false, false, false); });
    draw("nastro_fine_su", [](canvas& c, int) { belt(c, false, false, false, true); });
    draw("nastro_fine_giu", [](canvas& c, int) { belt(c, false, false, true, false); });
    draw("sawmill_corsia_supporto", [](canvas& c, int) {
        c.line(6, 30, 12, 10, wood[4], 3);
        c.line(26, 30, 20, 10, wood[2], 3);
        c.box(8, 8, 16, 4, wood[5]);
        c.box(9, 20, 14, 2, wood[3]);
        c.outline();
    });

    int kind = 0;
    // `kind++` runs as each lambda is made, so the order of this list hands out 0, 1 and 2, and
    // only the last machine gets the dial that machine() draws for kinds above 1. The first entry
    // spells out its type, from which the bare braces after it get theirs.
    for (const auto& [name, colours] : {std::pair<const char*, const ramp*>{"machinery_quest_machinery", &rust},
             {"ammo_maker", &moss}, {"ammo_maker_3", &olive}})
        draw(name, [colours = colours, k = kind++](canvas& c, int) { machine(c, *colours, k); });
    draw("ampolla", [](canvas& c, int) { vat(c, false); });
    draw("ampolla_broken", [](canvas& c, int) { vat(c, true); });
    draw("turbina", turbine);
    draw("montacarichi", goods_lift);
    draw("fornace", [](canvas& c, int) {
        // The wall pattern is made once, in the capture, and then asked for each pixel. The
        // columns beyond x 25 are the side in shadow.
        c.each(2, 8, 28, 30, [wall = bricks(brick, 4)](int x, int y) { return x > 25 ? brick[1] : wall(x, y); });
        c.box(1, 6, 30, 3, brick[5]);
        c.tube(12, 0, 8, 7, brick, 1, 5);
        // A disk on top of a box makes an arched mouth. The flames in it get smaller, brighter and
        // lower one after the other.
        c.disk(16, 30, 8, 7, ink);
        c.box(8, 30, 16, 8, ink);
        c.disk(16, 33, 6, 4, fire[3]);
        c.disk(16, 34, 4, 3, fire[5]);
        c.disk(16, 35, 2, 1.6, fire[6]);
        c.outline();
    });
    draw("forge_incudine", [](canvas& c, int) {
        c.tube(3, 16, 10, 7, bark, 1, 4);
        c.polygon({{0.0, 8}, {15, 8}, {15, 11}, {11, 12}, {11, 16}, {5, 16}, {5, 12}}, gunmetal[4]);
        c.box(1, 8, 14, 1, gunmetal[6]);
        c.outline();
    });
    for (int i = 1; i <= 3; ++i)
        draw("gym_attrezzo_" + std::to_string(i), [i](canvas& c, int) { gym(c, i); });

    draw("radio_hub", [](canvas& c, int) { loudspeaker(c, wood, true); });
    draw("radio_speaker_1", [](canvas& c, int) { loudspeaker(c, wood, false); });
    draw("radio_speaker_play_music", [](canvas& c, int) { loudspeaker(c, crimson, false); });
    draw("terminal_natale_luci", [](canvas& c, int) {
        side_box(c, 2, 6, 12, 16, moss);
        c.box(4, 8, 8, 5, ink);
        for (int x = 4; x < 12; x += 2)
            c.set(x, 10, x % 4 ? crimson[5] : brass[5]);
        c.box(5, 16, 6, 1, steel[5]);
        c.outline();
    });
    draw("fairy_lights", [](canvas& c, int frame) {
        constexpr int bulbs = 4;
        // A parabola that is 0 at both ends and 8 in the middle. On a canvas 32 px wide, x 8 hangs
        // 8 - 8 * 0.25 = 6 px low. Wire and bulbs share it, so the bulbs stay 3 px below the wire.
        const auto sag = [&](double x) { return 8 - 8 * std::pow(2 * x / c.width() - 1, 2); };
        // Only frame 0 has the wire. The other frames hold nothing but the lit bulbs, at the same
        // places.
        for (int x = 0; frame == 0 && x < c.width(); ++x)
            c.set(x, int(sag(x)), ink);
        for (int i = 0; i < bulbs; ++i) {
            const double x = c.width() * (i + 0.5) / bulbs;
            c.disk(x, sag(x) + 3, 1.6, 2.1, frame == 0 ? steel[4] : linen[7]);
        }
    });
    draw("pulsanti_small", [](canvas& c, int) {
        side_box(c, 1, 9, 14, 13, steel);
        c.box(1, 6, 14, 4, steel[5]);
        // Two rows of four buttons but three colours in turn, so no column has the same colour
        // twice.
        for (int i = 0; i < 8; ++i)
            c.box(3 + i % 4 * 3, 12 + i / 4 * 4, 2, 2, i % 3 == 0 ? crimson[4] : i % 3 == 1 ? rot[4] : brass[4]);
        c.outline();
    });
    draw("office_camera", [](canvas& c, int) {
        c.line(8, 12, 4, 22, steel[3]);
        c.line(8, 12, 12, 22, steel[2]);
        side_box(c, 3, 6, 9, 6, gunmetal);
        c.box(12, 7, 3, 4, steel[5]);
        c.box(14, 8, 1, 2, lamp[5]);
        c.set(5, 7, crimson[5]);
        c.outline();
    });
    // The last character of the name decides between the round target and the figure. It is looked
    // at while the lambda is made, which then keeps a bool and no text.
    for (const char* name : {"shooting_target_1", "shooting_target_2"})
        draw(name, [round = std::string_view(name).ends_with("1")](canvas& c, int) {
            c.box(7, 16, 2, 7, wood[3]);
            if (round) {
                c.disk(8, 9, 7, 7, linen[6]);
                c.disk(8, 9, 5, 5, crimson[4]);
                c.disk(8, 9, 3, 3, linen[6]);
                c.disk(8, 9, 1.2, 1.2, crimson[4]);
            } else {
                c.disk(8, 4, 3, 3, wool[2]);
                c.box(3, 7, 10, 10, wool[2]);
                c.disk(8, 11, 2.6, 2.6, linen[5]);
                c.set(8, 11, crimson[5]);
            }
            c.outline();
        });
    draw("tornello_mezzo", [](canvas& c, int) {
        side_box(c, 3, 8, 7, 14, steel);
        c.box(3, 6, 7, 2, steel[6]);
        c.box(9, 11, 7, 1, steel[6]);
        c.line(9, 12, 14, 17, steel[5]);
        c.box(5, 9, 2, 1, rot[5]);
        c.outline();
    });
    draw("portapacchi", [](canvas& c, int) {
        c.box(3, 2, 1, 19, steel[5]);
        c.box(3, 20, 11, 2, steel[4]);
        side_box(c, 5, 10, 9, 10, khaki);
        c.box(5, 9, 9, 2, khaki[5]);
        c.disk(5, 22, 1.6, 1.6, ink);
        c.outline();
    });
    draw("base_upgrade_prop", [](canvas& c, int) {
        c.box(7, 10, 2, 13, wood[3]);
        c.box(1, 2, 14, 11, blue[3]);
        c.frame(1, 2, 14, 11, linen[5]);
        c.polygon({{4.0, 8}, {8, 4}, {12, 8}}, linen[6]);
        c.box(7, 7, 2, 4, linen[6]);
        c.outline();
    });

    // Planks and plates to build ships and test houses with: eight plain tiles of each.
    const auto tile_row = [](canvas& c, int row, const surface_of& look) {
        // The pattern gets the coordinates of the whole sheet, so it runs on from one tile to the
        // next. The tile in the upper left corner stays clear.
        c.each(0, row * 16, 512, 16, [&](int x, int y) { return x < 16 && row == 0 ? clear : look(x, y); });
    };
    // These names begin with `ts_`, so they go to the album directly and not through the helper,
    // which would put `s_` before them.
    art.draw("ts_boat", [=](canvas& c, int) {
        tile_row(c, 0, sheet_metal(steel, 1));
        tile_row(c, 1, planks(wood, 2));
        tile_row(c, 2, sheet_metal(crimson, 3));
        tile_row(c, 3, sheet_metal(rust, 4));
        tile_row(c, 4, tar_paper(stone, 5));
        tile_row(c, 5, sheet_metal(blue, 6));
    });
    art.draw("ts_building_test", [=](canvas& c, int) {
        tile_row(c, 0, bricks(brick, 1));
        tile_row(c, 1, plaster(linen, brick, 2));
        tile_row(c, 2, shingles(stone, 3));
        tile_row(c, 3, planks(wood, 4));
    });
}

}
