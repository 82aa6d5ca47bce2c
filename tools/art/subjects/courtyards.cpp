// What lies in the courtyards between blocks of flats, piece by piece: a chessboard as large as a room, vegetables and
// old roses. The game puts whole yards together from it.

#include "album.h"
#include "growth.h"
#include "weathering.h"

#include <array>
#include <numbers>

namespace courtyards {

namespace {

// Paints the small things of a yard into one strip of frames, which the game can lay out as it
// likes. Each group of frames has a drawing function that counts from zero within its group, and a
// table strings the groups together in a fixed order. The entry point walks that table to turn a
// frame of the strip into a group and a number in it. Plants and dug soil share one centre, and
// their ragged edges come from noise on the canvas's seed.
constexpr double x_middle = 15, y_middle = 11;
constexpr rgba below = mix(earth[1], moss[1], 0.4);
constexpr ramp fresh = faded(moss, birch, 0.3);

// Moss has rounded its corners, and some have cracked.
void slab(canvas& c, int frame, rgba top)
{
    constexpr int left = 7, up = 5, wide = 15, high = 12;
    c.each(left, up, wide, high, [&](int x, int y) {
        // Distances to the four edges, counted from 0: at the top left pixel i and j are 0, while
        // right is 14 and under is 11. The tests below need no other coordinates.
        const int i = x - left, j = y - up, right = wide - 1 - i, under = high - 1 - j;
        const int corner = std::min(i, right) + std::min(j, under);
        // The sum is 0 at the four corner pixels and nowhere else, so these are rounded in every
        // frame. Frame 2 also loses a triangle at the lower right, frame 3 one at the upper left.
        // What is missing shows moss instead of a hole. This has to come before the edges, or a
        // broken corner would get a bright or dark rim.
        if (corner < 1 || (frame == 2 && right + under < 5) || (frame == 3 && i + j < 6))
            return mix(fresh[2], below, 0.4);
        // The value is a whole number, so "less than 1" means exactly 0: a crack one pixel wide
        // along the diagonal i = j + 2, which the noise pushes sideways. Frame 0 passes all these
        // tests and stays whole.
        if (frame == 1 && std::abs(i - j - 2 + int(3 * hills(x, y, 4, c.seed()))) < 1)
            return mix(top, ink, 0.35);
        return i == 0 || j == 0              ? mix(top, linen[5], 0.18)
            : right == 0 || under == 0       ? mix(top, ink, 0.35)
            : hills(x, y, 4, c.seed()) > 0.8 ? mix(top, moss[3], 0.5)
                                             : top;
    });
}

// One lies where it fell: a foot, a neck and a head, which tell a king from a knight and a pawn.
void chessman(canvas& c, int kind, const ramp& wood_of_it)
{
    c.box(6, 16, 19, 1, with_alpha(ink, 90));
    c.box(5, 7, 4, 9, wood_of_it[4]);
    c.box(5, 7, 1, 9, wood_of_it[5]);
    c.box(9, 9, 9, 5, wood_of_it[4]);
    c.box(9, 9, 9, 1, wood_of_it[5]);
    c.box(5, 14, 13, 2, wood_of_it[2]);
    switch (kind) {
    case 0: c.ball(19.5, 11.5, 3.5, 3.5, wood_of_it, 0.4, 0.9); break;
    case 1:
        c.box(17, 8, 4, 7, wood_of_it[4]);
        // The king's cross lies on its side like the rest of him: the long bar runs on from the
        // head over columns 21 to 25, and the short bar stands across it in column 23.
        c.box(21, 10, 5, 2, wood_of_it[5]);
        c.box(23, 8, 1, 6, wood_of_it[4]);
        break;
    default:
        c.polygon({{17, 8}, {24, 6}, {25, 9}, {21, 10}, {23, 14}, {17, 14}}, wood_of_it[4]);
        c.set(21, 8, wood_of_it[1]);
        c.box(17, 14, 6, 1, wood_of_it[2]);
    }
    c.outline(mix(wood_of_it[1], below, 0.4));
}

// Leaves lie around a firm heart, each with a pale rim. Some have been eaten down to the ribs.
void cabbage(canvas& c, const ramp& leaf)
{
    constexpr int leaves = 6;
    c.disk(x_middle + 1, y_middle + 2, 7, 5, below);
    for (int i = 0; i < leaves; ++i) {
        // The random part shifts a leaf by a fraction of its sixth of the circle, so no two heads
        // are alike but the leaves still go all the way round. The ring is flatter than it is
        // wide, 2.6 against 4.
        const double angle = 2 * std::numbers::pi * (i + 0.3 * c.random()) / leaves, x = x_middle + 4 * std::cos(angle),
                     y = y_middle + 2.6 * std::sin(angle);
        // Leaves towards the upper left are one step brighter. At angle 0 the sum is 1, which
        // gives steps 4 and 2; at half a turn it is -1, which gives 5 and 3.
        const int light = std::cos(angle) + std::sin(angle) < 0.2 ? 1 : 0;
        c.disk(x, y, 3.2, 2.5, leaf[4 + light]);
        // Smaller and moved to the lower right, so that the disk beneath stays visible as the pale
        // rim, widest at the upper left.
        c.disk(x + 0.4, y + 0.5, 2.4, 1.7, leaf[2 + light]);
    }
    c.disk(x_middle + 0.5, y_middle + 0.5, 3.4, 2.7, leaf[2]);
    c.disk(x_middle, y_middle, 2.9, 2.2, leaf[4]);
    c.disk(x_middle - 0.6, y_middle - 0.6, 1.8, 1.2, leaf[5]);
}

// One lies among its own broad leaves.
void pumpkin(canvas& c)
{
    constexpr ramp skin_of_it = faded(fire, rust, 0.5), leaf = faded(moss, pine, 0.3);
    for (const spot at : {spot{7, 7}, spot{23, 8}, spot{21, 16}, spot{8, 16}}) {
        c.disk(at.x + 0.5, at.y + 1, 5, 3.6, leaf[1]);
        c.disk(at.x, at.y, 4.6, 3.2, leaf[3]);
        c.box(int(at.x) - 3, int(at.y) - 2, 4, 1, leaf[4]);
        c.line(at.x - 2, at.y + 1, at.x + 2, at.y - 1, leaf[5]);
    }
    c.disk(x_middle + 0.5, y_middle + 2, 6, 4.5, below);
    c.disk(x_middle, y_middle + 0.5, 5.6, 4.4, skin_of_it[3]);
    c.disk(x_middle - 0.7, y_middle - 0.2, 4.5, 3.3, skin_of_it[4]);
    // The ribs draw together towards the stalk: the left one starts 3 pixels from the centre at
    // the bottom and ends 1.5 from it at the top.
    for (const int rib : {-3, 0, 3})
        c.line(x_middle + rib, y_middle + 3, x_middle + rib * 0.5, y_middle - 3, skin_of_it[3]);
    c.box(int(x_middle) - 3, int(y_middle) - 2, 2, 1, skin_of_it[5]);
    c.box(int(x_middle) - 1, int(y_middle) - 5, 2, 2, leaf[4]);
}

// Kinds 0 and 1 are the same cabbage and differ just by the random turn of their leaves.
void vegetable(canvas& c, int kind)
{
    constexpr ramp savoy = faded(pine, paint, 0.35), red_cabbage = faded(violet, wool, 0.55);
    if (kind < 2)
        cabbage(c, savoy);
    else if (kind == 2)
        cabbage(c, red_cabbage);
    else
        pumpkin(c);
}

// Their shoots have grown as long as an arm, and still bear.
void rose(canvas& c, int colour)
{
    constexpr std::array<std::array<rgba, 2>, 4> petals{
        {{crimson[4], flesh[5]}, {flesh[4], flesh[5]}, {mix(linen[4], brass[4], 0.2), linen[5]}, {brass[4], brass[5]}}};
    constexpr ramp leaf = faded(pine, moss, 0.4);
    // The index isn't checked. The table below passes half the frame number, so its eight frames
    // give 0 to 3, two bushes of each colour.
    const auto& [petal, lit] = petals[std::size_t(colour)];
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // Distance from the centre in units of the bush's radii, 1 being the rim. The noise is
        // centred on zero and so moves the rim both in and out.
        const double out = std::hypot((x - x_middle) / 10.5, (y - y_middle) / 7.5) + 0.55 * (hills(x, y, 4, c.seed()) - 0.5);
        // Rises towards the upper left. Halving x and y gives two by two pixels the same speck,
        // which reads as leaves and not as dust.
        const double light = (x_middle - x + 1.4 * (y_middle - y)) / 20 + 0.5 * (speck(x / 2, y / 2, c.seed()) - 0.5);
        return out > 1 ? clear : out > 0.86 && y > y_middle ? leaf[1] : light > 0.3 ? leaf[4] : light > -0.1 ? leaf[3] : leaf[2];
    });
    for (int i = 0; i < 8; ++i) {
        // A turn of 2.4 radians is close to the golden angle, so flowers never line up in spokes.
        // They move outwards from 0.3 to 0.86 of the way, which keeps them on the bush. The first
        // has x = int(15 + 2.7) = 17 and y = 10.
        const double angle = i * 2.4, far = 0.3 + 0.08 * i;
        const int x = int(x_middle + 9 * far * std::cos(angle)), y = int(y_middle - 1 + 7 * far * std::sin(angle));
        const int wide = i % 3 ? 3 : 2;
        c.box(x, y, wide, 2, petal);
        c.box(x, y, wide - 1, 1, lit);
        c.set(x + 1, y + 2, mix(petal, leaf[1], 0.4));
    }
}

void dug_soil(canvas& c, int)
{
    constexpr rgba soil = mix(mix(earth[3], rust[3], 0.25), earth[2], 0.25);
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x - x_middle) / 14, (y - y_middle) / 8) + 0.4 * (hills(x, y, 4, c.seed()) - 0.5);
        // Whole-number division makes clods of three by two pixels.
        const bool is_clod = speck(x / 3, y / 2, c.seed()) < 0.12;
        return out > 1 ? clear : y > y_middle && out > 0.82 ? mix(soil, below, 0.6) : is_clod ? mix(soil, earth[4], 0.4) : soil;
    });
}

// Lime and road paint wear off in flakes.
void painted_line(canvas& c, int is_upright)
{
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        // The number chooses the direction: 0 is a line across the cell, 1 one that runs down it.
        const bool is_on_it = is_upright ? x == 14 || x == 15 : y == 10 || y == 11;
        return is_on_it && hills(x, y, 4, c.seed()) > 0.3 ? with_alpha(linen[5], 150) : clear;
    });
}

void dab_of_lime(canvas& c, int) { c.box(13, 10, 4, 2, with_alpha(linen[5], 150)); }

void lost_ball(canvas& c, int)
{
    c.box(12, 15, 8, 2, with_alpha(ink, 110));
    c.ball(15, 11.5, 4.5, 4.5, faded(linen, khaki, 0.3), 0.4, 0.95);
    c.box(13, 10, 2, 2, wool[2]);
    c.box(17, 12, 2, 2, wool[2]);
    c.box(14, 14, 2, 1, wool[2]);
}

// A group of frames; its function gets numbers from 0 to frames - 1.
struct piece {
    int frames;
    void (*draw)(canvas& c, int frame);
};
// The squares of a chessboard are close in tone, since one only walks over them.
constexpr rgba dark_square = mix(mix(stone[3], khaki[3], 0.4), paint[2], 0.2),
               pale_square = mix(dark_square, mix(linen[3], khaki[4], 0.5), 0.55);

// The order decides which frame shows what: slabs take 0 to 7, chessmen 8 to 13, vegetables 14 to
// 17, roses 18 to 25, soil 26 to 28, and so on up to 32. A group put in or lengthened anywhere but
// at the end moves everything behind it.
constexpr piece pieces[] = {{4, [](canvas& c, int frame) { slab(c, frame, pale_square); }},
    {4, [](canvas& c, int frame) { slab(c, frame, dark_square); }},
    {3, [](canvas& c, int frame) { chessman(c, frame, faded(khaki, linen, 0.45)); }},
    {3, [](canvas& c, int frame) { chessman(c, frame, faded(wool, leather, 0.4)); }}, {4, vegetable},
    {8, [](canvas& c, int frame) { rose(c, frame / 2); }}, {3, dug_soil}, {2, painted_line}, {1, dab_of_lime}, {1, lost_ball}};

}

void draw(album& art)
{
    art.draw("s_floor_courtyard", [](canvas& c, int frame) {
        // Here draw is the function of the entry and hides the one around it.
        for (const auto& [frames, draw] : pieces) {
            if (frame < frames)
                return draw(c, frame);
            // Frame 20 loses 4, 4, 3, 3 and 4 on its way and arrives at the roses as 2, which is
            // colour 1. A frame beyond the last group draws nothing.
            frame -= frames;
        }
    });
}

}
