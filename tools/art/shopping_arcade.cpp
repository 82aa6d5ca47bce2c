/*
 * Paints one ruined arcade in two versions: by evening a man pushes a laden trolley past a lit
 * shop, and by night the trolley stands alone among candles before a closed shutter. A table of
 * colours for each hour goes to the painters, which otherwise share fixed coordinates. The
 * building is painted from back to front on one canvas, and the figures on a second one, so that
 * they can be shaded and mirrored by themselves. The wet floor mirrors what is already above it,
 * so it has to follow the building and come before the slab, the shaft of light and the figures.
 */
#include "shopping_arcade.h"

#include "backlight.h"
#include "belongings.h"
#include "flames.h"
#include "growth.h"
#include "silhouettes.h"

#include <algorithm>

namespace {

constexpr int floor_line = 204;
// The shop's window. The shutter covers exactly this area, and the sign hangs in the 30 rows of
// wall above it.
constexpr int shop_left = 4, shop_right = 112, shop_top = 104, shop_foot = 194;
constexpr double tree = 382;

// Painters turn brightness into an index, so wall, window and shaft must run from dark to light,
// or the steps of light come out of order. Both tables below are filled by position and depend on
// the order of the fields.
struct lighting {
    std::array<rgba, 5> wall;    // from the dark to where light falls
    std::array<rgba, 5> window;  // from its foot to its top
    std::array<rgba, 3> shaft;   // daylight or moonlight
    rgba dark, rim;
};

constexpr lighting evening{{hex(0x0d0b1c), hex(0x17132c), hex(0x261c40), hex(0x402a54), hex(0x6a3a62)},
    {hex(0xb04868), hex(0xdc6a70), hex(0xf4926c), hex(0xffb978), hex(0xffdf9c)}, {hex(0x2a4c66), hex(0x5a97a0), hex(0xbce8d4)},
    hex(0x0c0a18), hex(0xffd8a0)};
constexpr lighting night{{hex(0x080b18), hex(0x0f1426), hex(0x182038), hex(0x25304e), hex(0x384666)},
    {hex(0x2c2c50), hex(0x3a3862), hex(0x4c4676), hex(0x5e5488), hex(0x74669a)}, {hex(0x24405e), hex(0x5078a0), hex(0xb0d0e4)},
    hex(0x070914), hex(0xffc070)};

// The far end of the arcade lies in the dark. Light from both sides fades on it in few steps.
void far_wall(canvas& c, const lighting& l)
{
    c.each(0, 0, wide, floor_line, [&](int x, int y) {
        // The shop's light spreads from 70, 160 and reaches 150 pixels; left of 70 it does not
        // fade sideways. The roof's light is a slanting band around x = 424 that stays full for 34
        // pixels to either side and is gone after 60 more.
        const double shop = std::max(0.0, 1 - std::hypot(std::max(0, x - 70), (y - 160) * 0.75) / 150),
                     roof = 1 - std::max(0.0, std::abs(x - 424 + (y - 100) * 0.14) - 34) / 60;
        // Gives 0 to 3. At 145, 160 the shop's light is 1 - 75 / 150 = 0.5, squared and raised to
        // 0.275, times 4 is 1.1, so step 1. The specks fray the border between two steps, and the
        // limit of 0.99 keeps the result below 4.
        const double step =
            std::floor(4 * std::clamp(std::max(shop * shop * 1.1, 0.75 * roof) + 0.02 * speck(x / 3, y, 3), 0.0, 0.99));
        return roof > 0 && x > 240 ? mix(l.wall[0], l.shaft[0], 0.2 * step * std::clamp((y + 10) / 90.0, 0.0, 1.0))
                                   : l.wall[std::size_t(step)];
    });
}

// Shutters are down at the other shops, between columns.
void closed_shops(canvas& c, const lighting& l)
{
    for (int i = 0; i < 4; ++i) {
        // Columns stand at 122, 178, 234 and 290, each followed by a shutter 48 pixels wide.
        const int x = 122 + i * 56;
        c.box(x, 0, 8, floor_line, with_alpha(l.wall[2], 130));
        c.box(x, 0, 1, floor_line, with_alpha(l.wall[3], 90));
        for (int y = 173; y < floor_line; y += 4)
            c.box(x + 10, y, 44, 2, with_alpha(l.wall[3], 84));
        c.box(x + 8, 166, 48, 3, with_alpha(l.wall[3], 130));
    }
}

// The gas in its tubes still glows. One letter is dead, and the last hangs from one screw.
void hanging_sign(canvas& c, const lighting& l, int x, int y)
{
    c.box(x - 8, y - 6, 82, 27, l.wall[0]);
    c.frame(x - 8, y - 6, 82, 27, l.wall[3]);
    const auto tube = [&](std::initializer_list<spot> bends, rgba glass, rgba gas) {
        // The whole tube is drawn thick in glass first and then thin in gas, or the glass of one
        // stretch would cover the glow of the stretch before it at the bend.
        for (const auto& [thick, colour] : {std::pair{3, glass}, {1, gas}})
            for (const spot* bend = bends.begin(); bend + 1 != bends.end(); ++bend)
                c.line(x + bend->x, y + bend->y, x + bend[1].x, y + bend[1].y, colour, thick);
    };
    tube({{0, 14}, {0, 0}, {7, 8}, {14, 0}, {14, 14}}, crimson[4], crimson[6]);
    tube({{21, 14}, {27, 0}, {33, 14}}, crimson[4], crimson[6]);
    tube({{24, 9}, {30, 9}}, crimson[4], crimson[6]);
    // The dead letter has the same form as a lit one but takes its colours from the wall.
    tube({{41, 0}, {41, 14}, {49, 14}}, l.wall[2], l.wall[3]);
    tube({{60, 1}, {57, 15}, {65, 17}}, crimson[4], crimson[6]);
    fire_light(c, x + 32, y + 7, 64, crimson[5]);
}

void shop(canvas& c, const lighting& l)
{
    c.box(0, 74, shop_right + 6, floor_line - 74, l.wall[1]);
    c.box(shop_right + 5, 74, 1, floor_line - 74, l.wall[3]);
    c.box(0, 74, shop_right + 6, 1, l.wall[3]);
    c.each(shop_left, shop_top, shop_right - shop_left, shop_foot - shop_top, [&](int x, int y) {
        const double u = (x - 60) / 70.0, v = (y - shop_top) / double(shop_foot - shop_top);
        // Brightest at the top near x = 60, darker towards the foot and the sides. At the top it
        // is about 1.05, cut to 0.99, which gives entry 4; at the foot about 0.16 is left, which
        // gives entry 0.
        const double lit = 1.05 - v * 0.9 - u * u * 0.5 + 0.06 * (hills(x, y, 14, 5) - 0.5);
        return l.window[std::size_t(5 * std::clamp(lit, 0.0, 0.99))];
    });
    for (const int x : {shop_left, 58, shop_right - 2})
        c.box(x, shop_top, 2, shop_foot - shop_top, l.wall[1]);
    c.box(shop_left, shop_top, shop_right - shop_left, 2, l.wall[1]);
    c.box(0, shop_foot, shop_right + 6, floor_line - shop_foot, l.wall[2]);
    c.box(0, shop_foot, shop_right + 6, 1, l.window[2]);
    // What is left of the pane.
    const rgba glass = with_alpha(l.window[4], 110);
    c.polygon({{60, 106}, {84, 106}, {72, 112}, {66, 124}, {60, 128}}, glass);
    c.polygon({{110, 106}, {110, 134}, {104, 120}, {98, 106}}, glass);
    c.polygon({{6, 106}, {24, 106}, {14, 113}, {6, 130}}, glass);
    hanging_sign(c, l, 24, 82);
}

// It has come down askew.
void shutter(canvas& c, const lighting& l)
{
    // Covers the window and its broken glass completely, so it has to come after shop(). Slats
    // repeat every five rows, with a light edge at the top and a dark gap at the bottom.
    c.each(shop_left, shop_top, shop_right - shop_left, shop_foot - shop_top, [&](int x, int y) {
        const int slat = y % 5;
        const rgba metal = slat == 0 ? l.wall[3] : slat == 4 ? l.wall[0] : l.wall[slat == 1 ? 2 : 1];
        // Red from the sign above, in five steps around 50, 96. The upper two rows of a slat face
        // it and take more of it than the rest.
        const double red = std::floor(5 * std::max(0.0, 1 - std::hypot((x - 50) * 0.8, y - 96) / 78)) / 5;
        return mix(metal, crimson[4], red * (slat < 2 ? 0.62 : 0.26));
    });
}

// In water one sees it upside down.
void mirror_below(canvas& c, const canvas& thing, int foot)
{
    // Row `foot` shows the row just above it, the next one the row above that, and the image fades
    // by one step of alpha with each row. Pixels that are less than half opaque leave no
    // reflection. The ripple uses the same sin(y * 1.7) as the floor and the sign's reflection, so
    // that they waver together.
    c.each(0, foot, wide, tall - foot, [&](int x, int y) {
        const rgba seen = thing.get(x + int(std::lround(std::sin(y * 1.7))), 2 * foot - y - 1);
        return seen.a > 127 ? with_alpha(seen, 120 - (y - foot)) : clear;
    });
}

// The wet floor mirrors the letters of the shop's sign faintly.
void sign_on_floor(canvas& c)
{
    constexpr int from = 222, sign_foot = 102, high = 26;
    const canvas above = c;
    c.each(16, from, 86, high, [&](int x, int y) {
        // Row 222 shows row 102 of the sign, and the last one, 247, shows row 77. Only pixels with
        // strong red pass, which leaves the board out, and every fourth row is skipped so that the
        // letters break up on the water.
        const rgba seen = above.get(x + int(std::lround(1.4 * std::sin(y * 1.7))), sign_foot - (y - from));
        return seen.r > 120 && y % 4 ? with_alpha(seen, 84 - 2 * (y - from)) : clear;
    });
}

// It leads up to a gallery that has no roof any more.
void escalator(canvas& c, const lighting& l)
{
    const rgba side = mix(l.wall[1], l.shaft[0], 0.3), upper = mix(l.wall[2], l.shaft[0], 0.65),
               light = mix(l.shaft[0], l.shaft[1], 0.6);
    c.box(452, 112, 30, 10, side);
    c.box(452, 112, 30, 1, light);
    c.polygon({{340, 204}, {350, 197}, {372, 197}, {452, 112}, {480, 112}, {480, 122}, {462, 124}, {386, 204}}, side);
    for (int i = 0; i < 16; ++i) {
        // Steps rise as far as they go sideways. The sixteenth lies at 366 + 84 = 450 and 196 - 84
        // = 112, where the gallery begins.
        const int x = 366 + int(i * 5.6), y = 196 - int(i * 5.6);
        c.box(x, y, 7, 7, upper);
        c.box(x, y, 7, 1, light);
    }
    // The glass side goes over the steps, which shine through it, and the handrail over the glass.
    c.polygon({{346, 197}, {350, 181}, {364, 180}, {446, 95}, {480, 95}, {480, 112}, {452, 112}, {372, 197}},
        with_alpha(l.shaft[1], 40));
    c.line(348, 182, 364, 180, light, 3);
    c.line(364, 180, 446, 95, light, 3);
    c.line(446, 95, 480, 95, light, 3);
    c.line(364, 179, 446, 94, l.shaft[2]);
}

// Most of its panes have fallen out, and ivy has found its way in.
void glass_roof(canvas& c, const lighting& l)
{
    c.polygon({{374, 0}, {480, 0}, {480, 15}, {392, 19}}, l.shaft[2]);
    c.polygon({{374, 0}, {404, 0}, {398, 9}, {392, 19}}, l.shaft[0]);
    c.polygon({{446, 0}, {474, 0}, {472, 6}, {460, 9}, {456, 17}, {443, 17}}, l.shaft[1]);
    for (const auto& [x, lean] : {std::pair{402, 7}, {426, 5}, {450, 3}, {474, 1}})
        c.line(x, 0, x + lean, 19, l.wall[0], 2);
    c.line(384, 9, 480, 6, l.wall[0], 2);
    c.line(372, 0, 392, 20, l.wall[0], 4);
    c.line(392, 20, 480, 16, l.wall[0], 4);
    for (int i = 0; i < 15; ++i) {
        // The third power keeps most strands short: a speck of 0.5 adds only 4 pixels to the 4
        // that each one has. The last three, at the right edge, get 14 more.
        const int x = 394 + i * 6, length = 4 + int(34 * std::pow(speck(i, 4, 6), 3)) + (i > 11 ? 14 : 0);
        for (int y = 19; y < 19 + length; ++y) {
            // Strands sway as they hang, and each fourth row widens to a leaf.
            const int at = x + int(std::lround(1.5 * std::sin(y * 0.4 + i)));
            c.box(at - (y % 4 == 0), y, y % 4 == 0 ? 4 : 2, 1, l.wall[0]);
        }
    }
}

void shaft(canvas& c, const lighting& l)
{
    c.each(330, 12, 150, floor_line - 4, [&](int x, int y) {
        // The shaft leans to the left and widens on its way down, from 74 pixels at the top to
        // about 105 at the floor. Its lower end is rounded by a half wave.
        const double left = 396 - y * 0.22, right = 468 - y * 0.06;
        if (x < left || x > right || y > floor_line + 9 * std::sin((x - left) / (right - left) * 3.14))
            return clear;
        const double edge = std::min(x - left, right - x), begins = (y - 14) / 70.0;
        // Rays are chosen by the place between the two edges, not by x, so they spread along with
        // the shaft.
        const bool ray = hills((x - left) / (right - left) * 60, 0, 7, 8) > 0.5;
        // Light sets in gradually between rows 14 and 84, so no hard edge shows under the roof.
        return veil(l.shaft[1], (edge < 5 ? 20 : 38) + ray * 18, std::clamp(begins, 0.0, 1.0), x, y);
    });
    for (int i = 0; i < 26; ++i)
        c.blend(372 + int(86 * speck(i, 1, 6)), 20 + int(170 * speck(i, 2, 6)), with_alpha(l.shaft[2], 170));
}

// It has come up through the tiles where the light falls.
void birch_tree(canvas& c, const lighting& l)
{
    // Leaves are gathered on their own canvas and laid over the tree at the end. Drawn directly,
    // they would be crossed by the boughs that come later.
    canvas crown(wide, tall, 5);
    const ramp cool{{l.wall[0], l.wall[1], l.wall[2], l.shaft[0], l.shaft[1], l.shaft[1], l.shaft[2]}},
        leaves = faded(birch, cool, 0.6);
    // Trunk, boughs and top ask here for the middle line, so the tree bends as one.
    const auto trunk_at = [](double up) { return tree + 5 * std::sin(up / 34.0); };
    for (int up = 0; up < 122; ++up) {
        const int left = int(trunk_at(up)), width = up < 40 ? 5 : up < 78 ? 4 : up < 100 ? 3 : 2;
        c.box(left, floor_line - up, width, 1, mix(linen[5], l.shaft[1], 0.3));
        c.box(left + width - 2, floor_line - up, 2, 1, mix(linen[3], l.shaft[0], 0.4));
        if (speck(up, 2, 6) < 0.2)
            c.box(left + (up % 3 == 0), floor_line - up, 3, 1, l.wall[0]);
    }
    for (int i = 0; i < 26; ++i) {  // boughs rise, and their twigs hang down
        // Boughs change sides as they go up. Their reach shrinks from 34 at the lowest to about 15
        // at the highest, and the speck takes up to 45 percent off that.
        const double up = 50 + i * 3.1, side = i % 2 ? 1 : -1, reach = (34 - 0.24 * (up - 50)) * (0.55 + 0.45 * speck(i, 7, 6));
        const spot root{trunk_at(up) + 2, floor_line - up}, tip{root.x + side * reach, root.y - reach * 0.5};
        c.line(root.x, root.y, tip.x, tip.y, l.wall[1]);
        // Nine twigs to a bough. Adding 0.1 again and again does not hit 1 exactly, and the limit
        // of 1.01 makes sure of the twig at the tip.
        for (double along = 0.2; along <= 1.01; along += 0.1) {
            const spot from{root.x + (tip.x - root.x) * along, root.y + (tip.y - root.y) * along};
            const int length = 6 + int(12 * speck(i, int(along * 50), 6));
            for (int down = 0; down < length; ++down) {
                const int x = int(from.x + side * down * 0.2 + 1.5 * speck(down / 2, i, 7)), y = int(from.y) + down - 2;
                const double lit = 0.95 - 0.62 * down / length - 0.14 * (side > 0);
                // Gaps depend on the place alone and not on the twig, so they stay open through
                // overlapping twigs and the background shows between the leaves.
                if (speck(x / 2, y / 2, 9) < 0.86)
                    crown.box(x, y, 3, 1, leaves.at(lit));
            }
        }
    }
    for (int i = -6; i <= 6; ++i)  // its top bends over
        for (int down = std::abs(i); down < 12 + 2 * std::abs(i); ++down)
            if (speck(i / 2, down / 2, 10) < 0.9)
                crown.box(int(trunk_at(128)) + 2 + i, floor_line - 138 + down + i * i / 4, 2, 1,
                    leaves.at(0.98 - 0.04 * down - 0.02 * i));
    c.draw(crown, 0, 0);
    for (const int side : {-1, 1})  // tiles that it has lifted
        c.polygon({{tree + 2 + side * 3.0, 203}, {tree + 2 + side * 13.0, 199}, {tree + 2 + side * 16.0, 204}}, l.shaft[1]);
}

// Tiles under a film of water, which shows what is above.
void wet_floor(canvas& c, const lighting& l)
{
    const canvas above = c;
    c.each(0, floor_line, wide, tall - floor_line, [&](int x, int y) {
        const int deep = y - floor_line;
        const double puddle = hills(x, y * 3.2, 44, 9) + 0.3 * hills(x, y * 3, 13, 10);
        const int aside = int(std::lround(std::sin(y * 1.7) * (0.4 + deep * 0.05)));
        // The mirror image is squeezed: ten rows below the edge one sees row 203 - 15 = 188. The
        // clamp keeps the ripple, which grows towards the viewer, within the picture.
        const rgba seen = above.get(std::clamp(x + aside, 0, wide - 1), floor_line - 1 - int(deep * 1.5));
        // Tiles are 17 pixels wide at the wall and 34 at 14 rows below it, and their joints run
        // towards x = 240. The logarithm does the same for the rows, which grow deeper towards the
        // viewer.
        const double far = 1 + deep / 14.0, across = (x - 240) / far / 17;
        const int row = int(9 * std::log(1 + deep / 7.0));
        const bool joint =
            std::abs(across - std::round(across)) * far * 17 < 0.6 || int(9 * std::log(1 + (deep - 1) / 7.0)) != row;
        const rgba tile = mix(l.wall[1], l.dark, std::min(0.8, deep / 80.0));
        // In puddles the reflection prevails, and elsewhere the tile does.
        return mix(mix(seen, tile, puddle > 0.6 ? 0.3 : 0.66), l.dark, joint ? 0.45 : 0.08 + deep * 0.004);
    });
}

// Seen from the side: he leans on what he pushes, and looks where he goes.
void pushing(canvas& c, const mood& m, spot at)
{
    // Points count from between his feet, with y upwards. The order sets what covers what: the
    // rifle is on his back and goes first, the near arm comes after the body, and the scarf goes
    // over the finished figure.
    rifle(c, m, {at.x - 30, at.y - 48}, {at.x - 9, at.y - 106}, -1);
    silhouette him(at, {64, 92}, m.dark, m.rim);
    him.limb(wool[2], {{0, 45, 6.5}, {-3, 27, 5}, {-17, 14, 3.8}});
    him.limb(leather[2], {{-18, 12, 4}, {-12, 4, 2.8}});
    him.limb(wool[3], {{3, 45, 7}, {14, 27, 5.4}, {11, 6, 4}});
    him.limb(leather[2], {{11, 5, 4.2}, {21, 2.5, 2.8}});
    him.limb(khaki[4], {{-20, 80, 5}, {-12, 81, 5}});
    him.shape(khaki[3], {{-25, 47}, {-27, 64}, {-22, 76}, {-6, 77}, {-4, 48}});
    him.shape(khaki[4], {{-26, 66}, {-22, 76}, {-6, 77}, {-6, 64}});
    him.shape(wool[4], {{-9, 38}, {-9, 56}, {-5, 73}, {3, 78}, {11, 75}, {14, 63}, {12, 50}, {13, 39}});
    him.head_in_helmet(13, 88);
    him.limb(wool[3], {{3, 70, 5.4}, {9, 52, 4.8}, {27, 54, 3.4}});
    // The hand ends at x = 41 + 31 = 72 and 52 above the floor, on the trolley's handle, which
    // starts at 74 - 4 = 70 and 54. Whoever moves one of the two has to move the other.
    him.limb(skin[3], {{28, 54, 3}, {31, 52, 2.8}});
    c.draw(him.lit(), 0, 0);
    scarf(c, int(at.x) + 10, int(at.y) - 81, 6, short_end::hangs, 0);
}

// Seen from the side; its handle is at the left.
void trolley(canvas& c, const lighting& l, spot at)
{
    const auto bar = [&](spot from, spot to, rgba colour, int thick = 1) {
        c.line(at.x + from.x, at.y - from.y, at.x + to.x, at.y - to.y, colour, thick);
    };
    const rgba wire = steel[4], bright = steel[5];
    // Thin wires first, then the thick frame over their ends. What lies in the basket has to be
    // drawn before the trolley, so that the wires run across it.
    for (int i = 0; i <= 9; ++i)
        bar({3 + i * 4.4, 45.0 - i * 0.3}, {8 + i * 3.7, 23}, wire);
    for (int i = 1; i < 4; ++i)
        bar({3 + i * 1.3, 45 - i * 5.5}, {43 - i * 0.6, 43 - i * 5.0}, wire);
    bar({-4, 54}, {3, 46}, bright, 2);
    bar({3, 46}, {43, 43}, bright, 2);
    bar({43, 43}, {41, 22}, bright, 2);
    bar({3, 46}, {8, 22}, bright, 2);
    bar({8, 22}, {41, 22}, bright, 2);
    bar({8, 22}, {4, 9}, wire, 2);
    bar({4, 9}, {40, 8}, bright, 2);
    for (const int wheel : {5, 38}) {
        c.disk(at.x + wheel, at.y - 4, 4.5, 4.5, l.dark);
        c.disk(at.x + wheel, at.y - 4, 2, 2, bright);
    }
}

// Shared by both versions: here it sits on top of the loot, there alone on a box. Its middle line
// is at x = 33.
void toy_bear(canvas& c, spot at)
{
    draw_contours(c, at,
        {
            {fur[4], {{27, 62}, {39, 62}, {40, 44}, {26, 44}}},
            {fur[4], {{25, 72}, {29, 75}, {37, 75}, {41, 72}, {40, 61}, {26, 61}}},
            {fur[4], {{25, 76}, {29, 76}, {29, 71}, {25, 71}}},
            {fur[4], {{37, 76}, {41, 76}, {41, 71}, {37, 71}}},
            {fur[6], {{29, 68}, {37, 68}, {37, 62}, {29, 62}}},
            {fur[5], {{28, 58}, {38, 58}, {38, 46}, {28, 46}}},
            {fur[0], {{32, 67}, {34, 67}, {34, 65}, {32, 65}}, true},
            {fur[0], {{28, 71}, {30, 71}, {30, 69}, {28, 69}}, true},
            {fur[0], {{36, 71}, {38, 71}, {38, 69}, {36, 69}}, true},
        });
}

void loot(canvas& c, spot at)
{
    draw_contours(c, at,
        {
            {wood[3], {{8, 46}, {24, 46}, {24, 24}, {11, 24}}, true},
            {blue[4], {{25, 42}, {32, 42}, {32, 24}, {25, 24}}, true},
            {brass[3], {{33, 38}, {41, 38}, {40, 24}, {33, 24}}, true},
            {brick[4], {{22, 70}, {26, 72}, {34, 44}, {28, 44}}, true},  // a carpet
            {crimson[4], {{8, 62}, {20, 62}, {22, 58}, {22, 40}, {8, 40}}, true},
            {crimson[3], {{11, 58}, {18, 46}, {20, 46}, {13, 58}}, true},
            {crimson[4], {{10, 65}, {15, 65}, {15, 62}, {10, 62}}, true},
        });
    toy_bear(c, at);
}

constexpr int slab_edge = 227;
// Both the light on the trolley and the candles themselves are taken from these points. They have
// to lie on the slab, which reaches from row 211 to slab_edge.
constexpr spot candles[] = {{404, 219}, {412, 224}, {438, 223}, {468, 222}};

// He will not bring it home: it stands in the light from the roof, and the bear wears his helmet and his scarf.
void trolley_left_alone(canvas& c, const lighting& l, const mood& m, spot at)
{
    rifle(c, m, {at.x + 13, at.y - 26}, {at.x + 3, at.y - 84}, -1);
    draw_contours(c, at, {{wood[2], {{8, 40}, {41, 40}, {40, 24}, {11, 24}}, true}});  // a box, on which the bear sits
    // Seven pixels lower than on the loot, so that it rests on the box, whose top is at 40. This
    // brings its neck from 61 down to 54, where the scarf goes; helmet and scarf share its middle
    // line.
    toy_bear(c, {at.x, at.y + 7});
    helmet(c, m, int(at.x) + 33, int(at.y) - 79);
    scarf(c, int(at.x) + 33, int(at.y) - 53, 5, short_end::hidden, 0);
    trolley(c, l, at);
}

// A slab that lies above the water.
void dry_slab(canvas& c, const lighting& l)
{
    const rgba top = mix(l.wall[3], l.shaft[0], 0.4);
    // Opaque, because it has to hide the reflections painted there before.
    c.polygon({{402, 211}, {480, 211}, {480, slab_edge}, {392, slab_edge}}, top);
    c.line(446, 211, 443, slab_edge, l.wall[2]);  // a joint
    c.box(392, slab_edge, wide - 392, 1, mix(top, l.shaft[2], 0.35));
    c.box(392, slab_edge + 1, wide - 392, 4, l.wall[1]);
    c.box(392, slab_edge + 5, wide - 392, 1, l.dark);
}

void burning_candles(canvas& c, const lighting& l)
{
    for (const spot& one : candles) {
        // The height varies with x: 404 gives 5 pixels and 438 gives 7.
        const int x = int(one.x), foot = int(one.y), high = 5 + x % 4;
        // Glint and glow come before the wax and the flame, which keep their full colours. The
        // glint begins below the slab's front, where the water is.
        glint_on_water(c, x, slab_edge + 7, slab_edge + 30, mix(fire[5], l.dark, 0.3));
        fire_light(c, x, foot - high, 22, fire[4]);
        c.box(x - 1, foot - high, 4, high, linen[5]);
        c.box(x + 1, foot - high, 2, high, linen[3]);
        c.box(x, foot - high - 4, 2, 4, fire[5]);
        c.set(x, foot - high - 5, fire[5]);
        c.set(x, foot - high - 2, fire[6]);
    }
}

}

canvas shopping_arcade(bool survived)
{
    const lighting& l = survived ? evening : night;
    const mood m{{}, l.wall[2], l.dark, l.rim};
    // `who` holds the figures alone. Its empty pixels tell mirror_below where nothing stands.
    canvas c(wide, tall), who(wide, tall);
    far_wall(c, l);
    closed_shops(c, l);
    glass_roof(c, l);
    escalator(c, l);
    shop(c, l);
    if (!survived)
        shutter(c, l);
    birch_tree(c, l);
    // The figures stand 12 rows in front of the wall's foot, so they cannot be part of the floor's
    // own mirror image and are mirrored about this row instead.
    constexpr int foot = 216;
    if (survived) {
        loot(who, {74, foot});
        trolley(who, l, {74, foot});
        // Before the man is drawn, so this shading falls on the trolley and its load alone.
        darken_before(who, l.dark, 0.5, l.rim, [](int, int y) { return y < 200 ? 0.6 : 0.3; });
        pushing(who, m, {41, foot});
    } else {
        trolley_left_alone(who, l, m, {422, foot});
        darken_before(who, l.dark, 0.3, l.shaft[2], [](int, int y) { return y < 190 ? 0.5 : 0.3; });
        // After the darkening, which would otherwise dim the candlelight again. The light comes
        // from 10 pixels above a candle's foot, about the tip of its flame.
        for (const spot& candle : candles)
            shine_on(who, {candle.x, candle.y - 10}, 34, fire[4]);
    }
    wet_floor(c, l);
    if (!survived)
        sign_on_floor(c);
    mirror_below(c, who, foot);
    // The slab is dry, so it comes after the floor and both reflections, yet before the trolley
    // that stands on it.
    if (!survived)
        dry_slab(c, l);
    shaft(c, l);
    // The figures are in front of the shaft of light and are not veiled by it.
    c.draw(who, 0, 0);
    if (!survived)
        burning_candles(c, l);
    return c;
}
