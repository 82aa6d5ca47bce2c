// The makeshift camp: what squatters and bandits put up, the motel and the radio station.

#include "album.h"
#include "growth.h"
#include "heraldry.h"
#include "ironwork.h"
#include "joinery.h"
#include "masonry.h"
#include "sandbags.h"
#include "weathering.h"

namespace camp {

namespace {

// Paints the pictures of the camp, the motel and the radio station. `draw` gives the album a name
// and a function for each picture; the function gets a canvas and a frame number, which picks
// colours, shapes or a helper from small arrays. No such index is checked, so an array needs an
// entry for each frame its picture has. Painting goes from back to front, and many details vary
// with the canvas's seed. This outline is drawn around what is there when it is called, so later
// additions, such as the guy wires of the mast, go without one.
void edge(canvas& c) { c.outline(stone[0]); }

void tent(canvas& c, int frame)
{
    const ramp& cloth = *std::array{&khaki, &olive, &blue}[std::size_t(frame)];
    // The ridge sags between its poles; the near slope is in the light, the open end in the shade.
    for (int x = 12; x < 46; ++x) {
        // Up to x = 38 the ridge sags by two pixels at most: at 25 the sine is about 1, and the
        // ridge lies at 6 instead of 4. Beyond, it falls four pixels a column, to 32 at 45. One
        // more column would give 36, below the ground line at 35, and so a negative height.
        const int ridge = 4 + int(2.4 * std::sin((x - 12) * 3.14 / 26) * (x < 38)) + std::max(x - 38, 0) * 4;
        c.each(x, ridge, 1, 35 - ridge, [&](int, int y) {
            return cloth[y < ridge + 2 ? 5 : (x - y / 3) % 9 == 0 ? 2 : y > 28 ? 3 : 4];
        });
    }
    c.polygon({{12, 4}, {1, 35}, {23, 35}}, cloth[3]);
    c.polygon({{12, 13}, {7, 35}, {17, 35}}, ink);
    c.polygon({{12, 13}, {17, 35}, {21, 30}}, cloth[5]);
    c.box(28, 15, 7, 6, frame == 2 ? khaki[4] : rust[3]);
    c.box(28, 21, 7, 1, cloth[2]);
    c.box(11, 1, 2, 4, wood[4]);
    edge(c);
}

// One pole still stands; claws have gone through the rest.
void torn_tent(canvas& c, int)
{
    c.polygon({{11, 5}, {22, 19}, {45, 24}, {47, 33}, {1, 35}}, olive[4]);
    c.polygon({{11, 5}, {1, 35}, {17, 34}}, olive[3]);
    c.polygon({{10, 16}, {6, 35}, {14, 34}}, ink);
    c.line(12, 7, 23, 20, olive[5], 2);
    c.line(23, 20, 44, 25, olive[5]);
    for (const int x : {23, 28, 33})
        c.line(x, 23, x + 5, 31, ink, 2);
    c.disk(20, 31, 4, 2.4, blood[3]);
    c.box(10, 2, 2, 4, wood[4]);
    c.line(38, 24, 44, 16, wood[4], 2);
    edge(c);
}

// Whatever sheet was at hand, nailed over the last one.
surface_of patchwork(std::uint32_t seed, int width, int height)
{
    const std::array sheets{sheet_metal(steel, seed), planks(wood, seed), sheet_metal(rust, seed), sheet_metal(paint, seed),
        planks(bark, seed), sheet_metal(khaki, seed)};
    return [=](int x, int y) {
        const int column = x / width, shifted = y + int(speck(column, 9, seed) * height);
        if (x % width == 0 || shifted % height == 0)
            return bark[1];
        // There are six sheets to choose from: 0.5 gives number 3. `speck` has to stay below 1, or
        // the index runs past the last one.
        return sheets[std::size_t(speck(column, shifted / height, seed) * sheets.size())](x, y);
    };
}

void tyre(canvas& c, double x, double y)
{
    c.disk(x, y + 2, 8.4, 4.8, wool[1]);
    c.disk(x, y, 8, 4.5, wool[3]);
    c.disk(x, y, 6.5, 3.4, wool[2]);
    c.disk(x, y, 3.5, 2, ink);
}

void tyres(canvas& c, int frame)
{
    constexpr int layers[] = {2, 3, 3, 1, 2, 1};
    // Goes from the ground up, so that a tyre covers the one below. They lie 4.3 px apart and sway
    // by one pixel: the three layers of frame 1 come to x = 10.5, 9.5, 10.5 and y = 15, 10.7, 6.4.
    for (int one = 0; one < layers[frame]; ++one)
        tyre(c, 10 + (one + frame) % 2 - 0.5, 15 - one * 4.3);
    if (frame == 3) {  // another leans on it
        c.disk(12.5, 10, 6, 7.6, wool[1]);
        c.disk(11.5, 9.5, 6, 7.6, wool[3]);
        c.disk(11.5, 9.5, 4.6, 6.2, wool[2]);
        c.disk(11.5, 9.5, 2.8, 4, ink);
        c.box(7, 6, 1, 5, wool[4]);
    }
    if (frame == 4)
        foliage(c, {{8, 8, 4, 3}, {12, 6, 4, 4}}, moss, 0.2, 0.9);
    if (frame == 5) {  // burnt down to its wire
        c.disk(9.5, 11, 7.6, 4.2, wool[1]);
        c.disk(9.5, 10.6, 6.4, 3.3, rust[3]);
        c.disk(9.5, 11, 5, 2.4, black_mud);
    }
    edge(c);
}

// In odd frames the slope of the roof, the door, the window and the flue change sides together.
// The roof goes on after the wall because its eaves hang over it, and the rest follows on top of
// both.
void shanty(canvas& c, int frame)
{
    front(c, 3, 27, 58, 28, patchwork(c.seed(), 13, 19));
    const surface_of roof = patchwork(c.seed() + 5, 17, 30);
    c.each(1, 6, 62, 24, [&](int x, int y) {
        // In even frames the top falls from row 7 at the right edge to row 12 at the left. The
        // eaves end between 27 and 29, with one depth for each sheet of 17 px, so they hang
        // unevenly.
        const int top = 7 + (frame % 2 ? x : 63 - x) / 12, eaves = 27 + int(speck(x / 17, 0, c.seed()) * 3);
        return y < top || y > eaves ? clear : mix(roof(x, y), y == eaves ? ink : linen[5], y == eaves ? 0.6 : 0.16);
    });
    const int doorway = frame % 2 ? 10 : 38, flue = frame % 2 ? 48 : 10;
    c.box(doorway, 34, 13, 21, ink);
    c.polygon({{double(doorway), 34}, {doorway + 11.0, 34}, {doorway + 3.0, 53}, {double(doorway), 53}},
        frame < 2 ? crimson[3] : khaki[4]);
    window(c, frame % 2 ? 38 : 14, 35, 11, 9, wood, frame == 1 ? pane::warm : pane::boarded);
    tyre(c, 30, 17);
    c.tube(flue, 2, 4, 16, rust, 1, 4);
    c.box(flue - 1, 1, 6, 2, steel[4]);
    edge(c);
}

void caravan(canvas& c, int frame)
{
    const ramp& band = *std::array{&rust, &paint, &brass}[std::size_t(frame)];
    c.each(1, 3, 56, 34, [&](int x, int y) {
        // Rounds the corners: the distance is measured from an inner box, 9 to 48 by 11 to 31, and
        // may be 8 at most. The point (1, 20) is 8 away and stays; the corner (1, 3) is 11.3 away
        // and is left out.
        if (std::hypot(std::max({9 - x, x - 48, 0}), std::max({11 - y, y - 31, 0})) > 8)
            return clear;
        return y < 14 ? linen[x < 5 || y == 13 ? 4 : 5] : y > 27 && y < 32 ? band[3] : linen[y > 33 || x > 53 ? 2 : 4];
    });
    c.box(20, 6, 10, 5, steel[4]);
    corrode(c, 0, 0, 58, 38, 0.3);
    streaks(c, 3, 14, 52, 16, ink, 0.25, c.seed());
    window(c, 7, 17, 16, 9, steel, frame == 1 ? pane::boarded : pane::dark);
    door(c, 36, 36, band, frame == 2, 12, 20);
    c.box(35, 37, 14, 4, wood[3]);
    c.disk(25, 36, 5, 5, wool[1]);
    c.disk(25, 36, 2, 2, steel[4]);
    c.line(55, 33, 62, 35, steel[3], 2);
    c.box(59, 36, 4, 5, brick[3]);
    edge(c);
}

void breastwork(canvas& c, int frame)
{
    sandbags(c, 1, 31, 3, frame);
    edge(c);
}

void washing_line(canvas& c, int)
{
    // Line and clothes both take their height from here, so that the clothes hang on the line. It
    // runs from 4 at the poles to 7 in the middle.
    const auto sag = [](int x) { return 4 + int(4 * std::sin(x * 3.14 / 63)); };
    for (const int x : {1, 61})
        c.tube(x, 1, 2, 31, wood, 2, 4);
    for (int x = 2; x < 62; ++x)
        c.set(x, sag(x), linen[3]);
    // Pieces are at most 10 wide and start at least 12 apart, so they can't touch. The last may
    // start at 51 and then ends at 60, just short of the pole. Each pass draws cloth, width,
    // length and then the step; a draw added in between changes the pieces after it.
    for (int x = 6; x < 52; x += c.random_whole(12, 15)) {
        const ramp& cloth = *std::array{&linen, &crimson, &blue, &olive, &linen}[std::size_t(c.random_whole(0, 4))];
        const int width = c.random_whole(7, 10), length = c.random_whole(9, 16);
        c.each(x, 0, width, 30, [&](int i, int y) {
            const bool between_legs = length > 13 && i == x + width / 2 && y > sag(i) + 5;
            return y <= sag(i) || y > sag(i) + length || between_legs ? clear : cloth[i - x < 2 ? 5 : i - x == width - 2 ? 3 : 4];
        });
    }
}

void washing_machine(canvas& c)
{
    cuboid(c, 8, 22, 13, 4, 12, cream, 6);
    c.disk(14.5, 16, 4, 4, steel[4]);
    c.disk(14.5, 16, 2.6, 2.6, lamp[2]);
}

void car_door(canvas& c)
{
    c.layer(ink, [](canvas& door) {
        door.polygon({{24, 12}, {29, 5}, {39, 7}, {41, 22}, {25, 20}}, wool[4]);
        door.polygon({{27, 11}, {30, 7}, {38, 9}, {38, 13}}, lamp[2]);
        door.line(24, 12, 29, 5, wool[6]);
        door.box(35, 16, 3, 1, steel[6]);
    });
}

void boiler(canvas& c)
{
    constexpr ramp copper = faded(rust, paint, 0.45);
    c.layer(ink, [&](canvas& drum) {
        drum.tube(12, 9, 24, 11, copper, 1, 5, false);
        for (const int hoop : {16, 30})
            drum.box(hoop, 9, 1, 11, copper[1]);
        drum.disk(36, 14.5, 3, 5.5, copper[4]);
        drum.disk(36.4, 14.5, 1.6, 3.4, ink);
    });
}

// Its top leans aside, and another thing lies on it in each picture.
void scrap_heap(canvas& c, int frame)
{
    // The first frame has no find, which is why the pointer is tested before the call.
    constexpr void (*finds[])(canvas&) = {nullptr, washing_machine, car_door, boiler};
    constexpr double lean[] = {0, -7, 8, 3}, height[] = {25, 22, 24, 19};
    c.each(1, 1, 46, 30, [&](int x, int y) {
        const facet piece = facet_at(x, y, 9, 6, c.seed());
        // `up` runs from 0 at the ground to 1 at the top of the heap, and the centre moves by
        // `lean` along with it. In frame 1, row 19 is halfway: the centre has gone from 24 to
        // 20.5, and the heap reaches some 19 px to each side. Shifting both by the facet makes
        // whole pieces stick out where a smooth curve would be.
        const double up = (30 - y + piece.dy * 6) / height[frame];
        if (std::hypot((x - piece.dx * 9 - 24 - lean[frame] * up) / 22, up) > 1)
            return clear;
        const ramp& metal = *std::array{&rust, &steel, &rust, &paint, &bark}[std::size_t(piece.tone * 5)];
        return metal[piece.edge < 0.14 ? 1 : piece.dy < -0.1 ? 4 : 3 - (x > 30)];
    });
    c.line(c.random(8, 16), 2, 24, 18, steel[4], 2);
    c.line(c.random(34, 44), 6, 28, 20, rust[3], 2);
    if (finds[frame])
        finds[frame](c);
    tyre(c, c.random(12, 36), 24);
    edge(c);
}

void big_letters(canvas& c, int x, int y, std::string_view text, rgba colour)
{
    canvas small(canvas::text_width(text), 5);
    small.text(0, 0, text, colour);
    c.draw(small.scaled(2), x, y);
}

void motel_sign(canvas& c, int)
{
    for (const int x : {18, 27})
        c.tube(x, 30, 3, 49, steel, 2, 5);
    c.polygon({{1, 12}, {46, 6}, {46, 32}, {1, 32}}, crimson[3]);
    c.box(3, 15, 42, 14, linen[5]);
    big_letters(c, 5, 17, "MOTEL", crimson[3]);
    c.polygon({{8, 36}, {36, 36}, {36, 33}, {45, 40}, {36, 47}, {36, 44}, {8, 44}}, brass[4]);
    for (int x = 11; x < 40; x += 5)
        c.box(x, 39, 2, 2, x % 3 ? brass[6] : brass[1]);
    c.disk(11, 7, 6, 6, brass[5]);
    c.disk(14, 5, 5, 5, clear);
    corrode(c, 0, 28, 48, 52, 0.3);
    edge(c);
}

// Everything but the box scales with `radius`, as this serves for a dish of 12 and for one of 24.
// The three struts run from the rim to one point up and left of the centre, where the box covers
// their ends.
void dish(canvas& c, double x, double y, double radius)
{
    c.disk(x + 1, y + 1, radius, radius * 0.85, steel[2]);
    c.disk(x, y, radius, radius * 0.85, linen[5]);
    c.disk(x - 1, y - 1, radius * 0.85, radius * 0.7, linen[3]);
    c.disk(x + radius * 0.12, y + radius * 0.1, radius * 0.7, radius * 0.56, linen[4]);
    for (const spot rim : {spot{-0.8, 0.3}, spot{0.7, 0.5}, spot{0.3, -0.75}})
        c.line(x + rim.x * radius, y + rim.y * radius, x - radius * 0.35, y - radius * 0.4, steel[2]);
    c.box(int(x - radius * 0.35) - 1, int(y - radius * 0.4) - 1, 3, 3, crimson[4]);
}

void banner(canvas& c, const ramp& cloth, rgba device)
{
    c.each(3, 3, 16, 22, [&](int x, int y) {
        const int wave = int(1.4 * std::sin(x * 0.6)), top = 4 + wave;
        if (y < top || y > top + 15 - 3 * (x > 14 && y % 4 < 2))
            return clear;
        return std::abs(x - 10) + std::abs(y - top - 7) == 4 ? device : cloth[wave > 0 ? 3 : 4];
    });
    c.tube(1, 1, 2, 42, steel, 3, 5);
    c.box(0, 41, 6, 3, stone[3]);
    edge(c);
}

// Emptied: unlike the cases that can be searched, they stand open.
void cases(canvas& c, int frame, const ramp& paintwork)
{
    const auto one = [&](int x, int width) {
        emptied_crate(c, x, 27, width, 7, 5, 9, paintwork);
        for (const int clasp : {x + 2, x + width - 4})
            c.box(clasp, 18, 2, 3, steel[5]);
        c.box(x + width / 2 - 2, 22, 4, 2, linen[5]);
    };
    if (frame == 0)
        one(1, 30);
    else {
        one(1, 14);
        one(16, 15);
    }
    edge(c);
}

// Sharpened trunks, with a firing step behind.
void trunks(canvas& c)
{
    for (int x = 0; x < 80; x += 5) {
        // One number decides both the timber and whether the trunk has broken off. Above 0.93 it
        // is wood, seven pixels shorter and without a point.
        const double fate = speck(x, 1, c.seed());
        const int top = 14 + int(speck(x, 0, c.seed()) * 9) + (fate > 0.93 ? 7 : 0);
        const ramp& timber = fate < 0.45 ? bark : fate < 0.6 ? leather : wood;
        c.tube(x, top, 5, 64 - top, faded(timber, bark, 0.4), 1, 4);
        if (fate < 0.93)
            c.polygon({{x + 0.0, top + 1.0}, {x + 2.5, top - 7.0}, {x + 5.0, top + 1.0}}, mix(wood[4], khaki[4], 0.4));
    }
    // The lowest a broken trunk can end is 14 + 8 + 7 = 29, so it still reaches the upper rail at
    // 31. A higher rail could hang in the air there.
    for (const int y : {31, 54}) {
        c.tube(0, y, 80, 3, bark, 1, 4, false);
        for (int x = 2; x < 80; x += 10)
            c.set(x, y + 1, steel[4]);
    }
    for (int x = 0; x < 80; ++x)
        for (int up = int(7 * hills(x, 0, 6, c.seed() + 3)); up > 0; --up)
            c.tint(x, 64 - up, up < 3 ? earth[1] : moss[1], 0.5);
}

void barbed_wire(canvas& c)
{
    for (int x = 0; x < 80; ++x)
        c.set(x, 24 + int(3 * std::sin(x * 0.785)), x % 8 == 1 ? steel[5] : steel[3]);
}

// A sheet of metal nailed over a gap, a little askew.
void plate(canvas& c, int x, int y, int width, int height, const ramp& metal, int lean)
{
    const surface_of sheet = sheet_metal(metal, c.seed());
    for (int i = 0; i < width; ++i) {
        // Going column by column lets the sheet tilt. The division cuts off fractions: with a lean
        // of 2 over 25 px, columns 0 to 12 stay and 13 to 24 drop by one. The nails further down
        // use the same formula to keep their distance from the edge.
        const int top = y + i * lean / width;
        c.each(x + i, top, 1, height, [&](int j, int k) {
            return k == top ? metal[5] : i == 0 ? metal[4] : i == width - 1 || k == top + height - 1 ? metal[1] : sheet(j, k);
        });
        c.tint(x + i, top + height, ink, 0.5);
    }
    for (const int i : {2, width - 3})
        for (const int j : {2, height - 3})
            c.set(x + i, y + j + i * lean / width, metal[0]);
    corrode(c, x, y, width, height + lean, 0.5);
}

void slotted_wall(canvas& c)
{
    plate(c, 12, 34, 25, 19, steel, 2);
    c.box(17, 40, 13, 2, ink);
    plate(c, 33, 41, 13, 15, faded(rust, bark, 0.4), -1);
}

void painted_wall(canvas& c)
{
    plate(c, 44, 33, 30, 22, faded(paint, stone, 0.3), -2);
    for (const int i : {-1, 0, 1, 2}) {  // a warning, in red
        c.line(53 + i, 37, 63 + i, 48, mix(crimson[3], paint[3], 0.25));
        c.line(63 + i, 37, 53 + i, 48, mix(crimson[3], paint[3], 0.25));
    }
}

// Orel's flag: a golden eagle on dark red, as on the carpet in his yard.
void hang_flag(canvas& c, int left)
{
    constexpr int width = 33, top = 21;
    for (int x = 0; x < width; ++x) {
        const int from = top + int(1.8 * std::sin(x * 3.14 / 16)), foot = 55 + int(5 * hills(x, 0, 5, c.seed() + 4));
        const double fold = std::sin(x * 0.55);
        c.each(left + x, from, 1, foot - from, [&](int, int y) {
            // `x` counts from the flag's left edge, but `y` is a row of the canvas, so the eagle
            // stays centred on row 37 while the upper edge waves. It is tested first and therefore
            // wins over the border.
            const bool is_border = x < 3 || x > width - 4 || y < from + 3;
            const rgba cloth = is_eagle((x - 16) / 13.5, (y - 37) / 13.0) ? mix(brass[y < 44 ? 4 : 3], bark[3], 0.25)
                : is_border                                               ? mix(blue[2], steel[2], 0.4)
                                                                          : mix(blood[3], brick[2], 0.25);
            return fold > 0.75 ? mix(cloth, linen[5], 0.14) : fold < -0.6 ? mix(cloth, ink, 0.28) : cloth;
        });
        c.tint(left + x, foot, ink, 0.5);
        c.tint(left + x, foot + 1, ink, 0.3);
    }
    // The rod comes last to hide the wavy upper edge. It covers rows 19 to 21 and the cloth begins
    // between 20 and 22, so no gap can open between them.
    c.tube(left - 3, top - 2, width + 6, 3, bark, 2, 5, false);
}

void wall_with_flag(canvas& c) { hang_flag(c, 24); }

void mended_wall(canvas& c)
{
    for (int board = 0; board < 4; ++board) {
        const double left = 8 + board % 2 * 3, y = 35 + board * 5;
        c.line(left, y, left + 28, y - 2 + board % 3, mix(wood[3], stone[3], board % 2 ? 0.5 : 0.2), 4);
        c.line(left, y + 4, left + 28, y + 2 + board % 3, bark[0]);
    }
    c.disk(58, 46, 8, 8, wool[1]);
    c.disk(57, 45.5, 8, 8, wool[3]);
    c.disk(57, 45.5, 6, 6, wool[2]);
    c.disk(57, 46, 4, 4, bark[1]);
}

// `palisade` calls its entry without a test, so a frame with nothing mended needs a function that
// does nothing; a null would not do.
void sound_wall(canvas&) {}

// Somebody hung up what he shot.
void wall_with_skulls(canvas& c)
{
    for (const int x : {8, 20, 31}) {
        c.line(x + 2, 33, x + 2, 38, linen[2]);
        c.disk(x + 2.5, 40.5, 3, 2.6, linen[4]);
        c.box(x + 1, 42, 3, 3, linen[3]);
        c.set(x + 1, 41, ink);
        c.set(x + 3, 41, ink);
    }
    hang_flag(c, 45);
}

constexpr void (*mended_with[])(canvas&) = {
    slotted_wall, painted_wall, wall_with_flag, mended_wall, sound_wall, wall_with_skulls};

void palisade(canvas& c, int frame)
{
    trunks(c);
    mended_with[frame](c);
    // The wire follows the mending because it runs between rows 22 and 26, where it crosses the
    // flags.
    barbed_wire(c);
    edge(c);
}

// Wild vine has climbed over the right end of the motel and onto its roof. It is red where the sun falls, and leaves doors free.
void wild_vine(canvas& c, int way_in)
{
    constexpr ramp leaves = faded(faded(rust, blood, 0.45), bark, 0.12), shaded = faded(pine, olive, 0.4);
    const int w = c.width(), h = c.height();
    // Thickness is 1 less the distance from the nearest of three places, the right end, the left
    // end and the line below the eaves, plus noise. Height above row 40 counts as extra distance
    // from both ends. On row 50 the distance is 0.4 at most, which leaves 0.6 before noise; as
    // leaves begin at 0.3, that alone makes a strip of nearly three pixels above and below.
    const auto thickness = [&](int x, int y) {
        const double from_right = (w - x) / 74.0, from_left = x / 26.0, high = std::max(0, 40 - y) / 34.0,
                     under_the_eaves = std::abs(y - 50) / 9.0 + 0.4;
        const double out = std::min({from_right + high, from_left + high + 0.15 * (h - y) / h, under_the_eaves});
        return 1 - out + 1.1 * (clouds(x, y, 20, c.seed() + 61) - 0.5);
    };
    const auto is_door = [&](int x, int y) {
        // These ranges have to match the doors `motel` paints. They start at 8, 48, 88 and so on,
        // and (x + 32) % 40 < 14 spares 8 to 21 for the first. With the reception's door at 160,
        // columns 157 to 179 stay free.
        const bool is_in_a_row = (y > 54 && y < 79) || y > h - 25;
        return is_in_a_row && ((x + 32) % 40 < 14 || (way_in >= 0 && std::abs(x - way_in - 8) < 12));
    };
    const canvas bare = c;
    c.each(0, 0, w, h, [&](int x, int y) {
        if (!bare.filled(x, y) || is_door(x, y))
            return clear;
        const double thick = thickness(x, y);
        // Light comes from the upper left, so a bare spot is shaded if the vine is thick two
        // pixels to the left and three up.
        if (thick < 0.3)
            return thickness(x - 2, y - 3) > 0.3 ? with_alpha(ink, 90) : clear;  // its shadow on the wall
        const facet leaf = facet_at(x, y, 4, 3.4, c.seed() + 62);
        const double light =
            clouds(x, y, 13, c.seed() + 63) + 0.25 * (thickness(x - 3, y - 3) < 0.3) - 0.3 * (thickness(x + 1, y + 3) < 0.3);
        // The lower limit is 1 because the edge of a leaf takes the step below, and that index
        // must not go under 0.
        const int step = int(std::clamp(1.2 + 4.4 * (light - 0.22) + (leaf.dx + leaf.dy < -0.2) + leaf.tone - 0.5, 1.0, 5.0));
        return (light + 0.3 * leaf.tone < 0.5 ? shaded : leaves)[leaf.edge < 0.1 ? step - 1 : step];
    });
}

// What squatters have hung over the railing of the gallery, and the awnings that are left over the lower windows.
void cloth_on_the_front(canvas& c, int way_in)
{
    const int w = c.width(), h = c.height();
    const ramp blankets[] = {faded(crimson, khaki, 0.3), faded(blue, linen, 0.3), faded(brass, khaki, 0.4)};
    // Counts the rooms as `motel` does: x = 8 + 40 * room, as long as 36 more pixels fit. Change
    // both loops together, or blankets and awnings no longer meet their doors and windows.
    for (int room = 0; room * 40 + 44 < w; ++room) {
        const int x = 8 + room * 40;
        const double own = speck(room, 5, c.seed() + 64);
        if (own < 0.55) {
            const ramp& wool_of_it = blankets[room % 3];
            const int from = x + 15 + int(own * 10), foot = 80 + int(own * 9);
            c.each(from, 67, 12, foot - 67, [&](int i, int j) {
                return wool_of_it[j == 67 ? 5 : (j - 67) % 5 == 3 ? 2 : i == from + 11 || i % 5 == 0 ? 3 : 4];
            });
            c.box(from + 1, foot, 12, 1, with_alpha(ink, 110));
        }
        // `motel` leaves out the lower doors near the reception by the same test, so no awning is
        // wanted there. With the door at 160 these are the rooms at 128 and 168. The blanket on
        // the upper floor has been painted by then.
        if (way_in >= 0 && std::abs(x + 16 - way_in - 8) < 40)
            continue;
        const ramp stripe = faded(room % 2 ? crimson : paint, khaki, 0.25);
        if (speck(room, 6, c.seed() + 64) < 0.75)
            for (int i = 0; i < 19; ++i) {
                const int top = h - 27 + (room % 3 == 1 ? i / 6 : 0), foot = top + 6 + (i % 4 < 2);
                for (int j = top; j < foot; ++j)
                    c.set(x + 15 + i, j, (i / 3 % 2 ? stripe : linen)[j == top ? 5 : j > top + 4 ? 2 : 4]);
                c.tint(x + 15 + i, foot, ink, 0.5);
                c.tint(x + 15 + i, foot + 1, ink, 0.3);
            }
    }
}

// Two storeys of numbered doors along an open gallery. `way_in` is where the reception's door stands, -1 for none.
void motel(canvas& c, int way_in)
{
    const int w = c.width(), h = c.height();
    front(c, 0, 46, w, h - 46, plaster(khaki, brick, c.seed()));
    ridge_roof(c, 0, 8, w, 42, shingles(paint, c.seed()), linen);
    for (int x = 8; x + 36 < w; x += 40)
        for (const int foot : {78, h - 1}) {
            if (foot > 78 && way_in >= 0 && std::abs(x + 16 - way_in - 8) < 40)
                continue;
            const double fate = speck(x, foot, c.seed());
            door(c, x, foot, fate < 0.5 ? paint : crimson, false, 13, 22);
            window(c, x + 17, foot - 21, 15, 11, linen, pane_of(fate, {0.35, 0.35, 0}));
        }
    // The gallery's floor comes after the upper doors, since it covers the row they stand on, 78.
    // The railing then goes in front of doors and windows.
    c.box(0, 78, w, 4, stone[5]);
    c.box(0, 82, w, 3, with_alpha(ink, 120));
    for (int x = 0; x < w; x += 3)
        if (hills(x, 0, 20, c.seed()) < 0.72) {
            c.box(x, 69, 1, 9, linen[4]);
            c.box(x, 68, 3, 1, linen[6]);
        }
    for (int x = 2; x < w; x += 40)
        c.tube(x, 50, 3, h - 50, linen, 2, 5);
    if (way_in >= 0) {
        door(c, way_in, h, wood, true, 16, 23);
        // Windows of 20 px leave four pixels on either side of the 16 px door, and the awning
        // reaches four pixels beyond them.
        for (const int x : {way_in - 24, way_in + 20})
            window(c, x, h - 20, 20, 14, steel, pane::dark);
        c.each(way_in - 28, h - 32, 72, 9, [&](int x, int y) { return (x / 6 % 2 ? crimson : linen)[y > h - 26 ? 3 : 4]; });
    }
    for (const int eaves : {50, 85})
        c.each(0, eaves, w, 4, [&](int, int y) { return with_alpha(ink, y < eaves + 2 ? 110 : 60); });
    // The order counts: cloths hang on the finished front and are lit with it, the vine grows over
    // them, `dull` works on the result, and the grass is added after that.
    cloth_on_the_front(c, way_in);
    light_front(c, 46, h);
    wild_vine(c, way_in);
    dull(c, 0.85);
    grass_at_the_wall(c, way_in);
}

// Meat that has come through the roof and the windows.
void infest(canvas& c, int spared_door)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // Where there is no building, nothing grows, so the motel has to be painted first. The
        // second test keeps the way in open around the middle of its 16 px door.
        if (!c.filled(x, y) || (std::abs(x - spared_door - 8) < 10 && y > c.height() - 24))
            return clear;
        // Noise close to 0.5 follows a winding contour, which makes thin veins between the lumps.
        // The seeds here are fixed numbers, so the pattern doesn't change with the canvas's seed.
        const double mass = clouds(x, y, 34, 7), vein = std::abs(clouds(x, y, 22, 8) - 0.5);
        if (mass > 0.6) {
            const facet lump = facet_at(x, y, 8, 7, 9);
            return lump.tone > 0.94 && lump.edge > 0.4 ? rot[5] : flesh[lump.edge < 0.12 ? 1 : lump.dx + lump.dy < -0.15 ? 4 : 3];
        }
        return mass > 0.58 ? blood[1] : mass > 0.42 && vein < 0.02 ? flesh[2] : clear;
    });
}

void guyed_mast(canvas& c, int)
{
    for (const int x : {1, 53})
        cuboid(c, x, 159, 10, 3, 5, stone);
    cuboid(c, 22, 159, 20, 5, 7, stone);
    for (int y = 20; y < 150; y += 6) {
        const ramp& coat = y / 26 % 2 ? linen : crimson;
        c.box(28, y, 2, 6, coat[4]);
        c.box(35, y, 2, 6, coat[2]);
        // y / 6 % 2 flips with each step of six, so the braces zigzag: the one at 20 rises from 25
        // to 20, the next falls from 26 to 31.
        c.line(29, y + y / 6 % 2 * 5, 35, y + 5 - y / 6 % 2 * 5, coat[3]);
    }
    c.box(31, 1, 2, 20, steel[5]);
    for (const int x : {22, 39})
        cuboid(c, x, 42, 4, 1, 16, linen);
    drum(c, 36, 72, 12, 8, linen);
    edge(c);
    for (const int anchor : {5, 58})
        for (const int height : {44, 96})
            c.line(anchor < 32 ? 27 : 37, height, anchor, 151, steel[3]);
}

// The junk trader's hatch is a cogwheel, with his lamp shining from below.
void junk_hatch(canvas& c, int)
{
    c.each(0, 0, 16, 16, [](int x, int y) {
        // The sine is positive eight times around the circle, which makes eight teeth: radius 8 on
        // them, 6.4 between. The centre is 7.5 because the middle of 16 pixels lies between two.
        const double out = std::hypot(x - 7.5, y - 7.5), tooth = std::sin(8 * std::atan2(y - 7.5, x - 7.5));
        if (out > (tooth > 0 ? 8 : 6.4))
            return clear;
        return out > 4.6 ? brass[x + y < 15 ? 5 : 3] : y % 3 == 0 && std::abs(x - 7.5) < 2 ? fire[4] : fire[0];
    });
}

void radio_station(canvas& c, int)
{
    // The house gets a canvas 14 rows shorter and is set down by as much, so that dome and dish
    // have room above its roof.
    canvas house(c.width(), c.height() - 14, c.seed());
    block(house, {plaster(linen, stone, 16), tar_paper(stone, 17), steel, steel, roof_kind::flat, 46, {18, 7, 28, 40}}, 64);
    c.draw(house, 0, 14);
    hazard_stripes(c, 56, c.height() - 30, 32, 3);
    c.box(0, c.height() - 10, 60, 3, crimson[3]);
    c.box(84, c.height() - 10, 76, 3, crimson[3]);
    cuboid(c, 100, 52, 36, 8, 10, stone);
    c.ball(118, 22, 19, 19, linen, 0.25, 0.95);
    // Dividing by -6 lifts the ends of the seams: at x = 100 one lies three rows higher than at
    // 118, which makes the dome look round.
    for (const int y : {12, 22, 32})
        for (int x = 100; x < 137; x += 2)
            c.tint(x, y + std::abs(x - 118) / -6, linen[2], 0.6);
    c.box(31, 30, 3, 22, steel[3]);
    dish(c, 30, 26, 12);
    edge(c);
}

}

void draw(album& art)
{
    art.draw("s_tent", tent);
    art.draw("s_torn_tent", torn_tent);
    art.draw("s_shanty", shanty);
    art.draw("s_caravan", caravan);
    art.draw("s_sandbags", breastwork);
    art.draw("s_tyres", tyres);
    art.draw("s_washing_line", washing_line);
    art.draw("s_scrap_heap", scrap_heap);
    art.draw("s_motel_sign", motel_sign);
    art.draw("s_tower_radio_2", guyed_mast);
    art.draw("s_tombino_gears", junk_hatch);
    art.draw("s_satellite_dish", [](canvas& c, int) {
        cuboid(c, 15, 59, 28, 7, 6, stone);
        c.tube(25, 30, 8, 20, steel, 1, 5);
        dish(c, 27, 23, 24);
        corrode(c, 0, 0, 56, 50, 0.2);
        edge(c);
    });
    art.draw("s_crimson_banner", [](canvas& c, int) { banner(c, crimson, linen[6]); });
    art.draw("s_army_banner", [](canvas& c, int) { banner(c, olive, brass[5]); });
    art.draw("s_crimson_crates", [](canvas& c, int frame) { cases(c, frame, crimson); });
    art.draw("s_army_crates", [](canvas& c, int frame) { cases(c, frame, olive); });
    art.draw("s_avamposto_wood", palisade);
    // `motel` leaves the outline to its callers, because the infested picture has to paint
    // `infest` in between.
    for (const auto& [name, way_in] : {std::pair{"s_motel_1", 160}, {"s_motel_2", -1}})
        art.draw(name, [way_in = way_in](canvas& c, int) {
            motel(c, way_in);
            edge(c);
        });
    art.draw("s_motel_1_infestation_quest", [](canvas& c, int) {
        motel(c, 160);
        infest(c, 160);
        edge(c);
    });
    art.draw("s_radio_tower_building", radio_station);
}

}
