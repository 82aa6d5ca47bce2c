// Trees that the zone has killed. Every frame is another one.

#include "album.h"
#include "clutter.h"
#include "growth.h"
#include "overgrowth.h"

namespace dead_trees {

namespace {

// Draws two families of dead trees that stand on the same row of the canvas. The first is a table:
// an entry gives trunk, boughs and an optional finishing touch, and one routine turns it into a
// picture before the colours are dulled. The second is code: six silhouettes put together from
// tapering stems, boughs and torn wood, with roots drawn beneath them and grass on top. In both,
// boughs come before the last drawing of the wood that carries them, since it has to cover their
// ends. The snowy trees are the first family once more, under snow.
constexpr double middle = 24;
constexpr int foot = 62;

struct dead_tree {
    struct limb {
        // Row at which the bough leaves the trunk; its column follows from the lean.
        int y;
        bough shape;
    };

    // A reference on purpose: pale trees are known by the address of their ramp, so a copy of
    // linen would not count as one.
    const ramp& colours;
    double width;
    // Row of the upper end. It has to lie above the foot, since the curve divides by the distance
    // between them.
    int top;
    double lean;  // of the top
    // Holds no boughs of its own but points to an array that lives as long as the table. An entry
    // built elsewhere must not outlive its braces.
    std::initializer_list<limb> limbs;
    // Runs after everything else of the tree is drawn, so it may read the picture back; null
    // leaves the tree as it is.
    void (*finish)(canvas&, const dead_tree&) = nullptr;

    spot at(int y) const
    {
        // From 0 at the foot to 1 at the top. Squared, it keeps the foot upright and puts most of
        // the bend in the crown: with top 28 and lean -14, row 45 is half way up and moves by a
        // quarter of the lean, to 20.5.
        const double up = double(foot - y) / (foot - top);
        return {middle + lean * up * up, double(y)};
    }
};

void mark_birch(canvas& c, const dead_tree&)
{
    // Marks go where the brightest trunk colour is found, compared exactly, so this has to run
    // before the tree is dulled. Two neighbouring columns share a speck, which gives short dashes
    // instead of dots.
    for (int y = 14; y < foot - 2; y += 3)
        for (int x = 14; x < 34; ++x)
            if (c.get(x, y) == linen[5] && speck(x / 2, y, c.seed()) < 0.4)
                c.box(x, y, 2, 1, bark[1]);
}

// The short, drooping boughs of a fir.
void add_stubs(canvas& c, const dead_tree& tree)
{
    const int lowest = 50;
    for (int y = tree.top + 3; y < lowest; y += 5) {
        // From 2 at the top to 10 at row 50, which gives the crown its cone. With top 6, the stubs
        // at row 9 reach 2.5 pixels and those at row 49 reach 9.8, before chance shortens them.
        const double reach = 2 + 8.0 * (y - tree.top) / (lowest - tree.top);
        for (const int way : {-1, 1})
            if (c.random() < 0.7)
                bare_bough(c, {tree.at(y).x + way * 2, double(y)},
                    {way < 0 ? 3.5 : -0.36, reach * c.random(0.3, 1), 2, way * 0.5}, tree.colours, false);
    }
}

void splinter(canvas& c, const dead_tree& tree)
{
    // Both teeth have their base a little below the top, so they grow out of the trunk without a
    // gap.
    const double x = tree.at(tree.top).x, y = tree.top;
    c.polygon({{x - 3, y + 2}, {x - 2, y - 11}, {x + 1, y + 1}}, tree.colours[4]);
    c.polygon({{x, y + 2}, {x + 2, y - 6}, {x + 3, y + 2}}, tree.colours[2]);
}

void strike(canvas& c, const dead_tree& tree)
{
    splinter(c, tree);
    // Starts at the fixed middle and not at the leaning top, which fits the slight lean of its one
    // tree. A tree that leans more would carry its scar beside the trunk.
    c.line(middle + 1, tree.top, middle, 52, ink, 2);
}

void hollow_out(canvas& c, const dead_tree& tree)
{
    splinter(c, tree);
    c.disk(middle, 49, 2, 4, tree.colours[0]);
    c.line(middle - 3, 46, middle - 3, 52, tree.colours[5]);
}

void char_bark(canvas& c, const dead_tree& tree)
{
    // Swaps colours one for one, so it needs the picture in the pure colours of the ramp. Step 0,
    // the outline, stays.
    for (int step = 1; step < 7; ++step)
        c.recolour(tree.colours[step], mix(ink, stone[step], 0.5));
}

// It was cut back to its head every year, until nobody came.
void swell_head(canvas& c, const dead_tree& tree)
{
    c.ball(tree.at(tree.top).x, tree.top + 2, 4.5, 3, tree.colours, 0.25, 0.75, 0.2);
}

void hang_lichen(canvas& c, const dead_tree&)
{
    // The search reads a copy. On the canvas itself the end of a strand would count as wood, and
    // the next row would hang another strand from it.
    const canvas bare = c;
    for (int x = 2; x < 46; ++x)
        for (int y = 8; y < 44; ++y)
            if (bare.filled(x, y) && !bare.filled(x, y + 1) && std::abs(x - middle) > 6 && speck(x, y, c.seed()) < 0.3)
                c.line(x, y + 1, x, y + c.random_whole(2, 6), mix(moss[4], linen[3], 0.3));
}

void keep_leaves(canvas& c, const dead_tree&)
{
    // Again a copy, since a leaf just drawn must not pass for the twig under the next one.
    const canvas bare = c;
    c.each(2, 6, 44, 38, [&](int x, int y) {
        const bool on_twig = bare.filled(x, y + 1) && std::abs(x - middle) > 4;
        return on_twig && speck(x / 2, y / 2, c.seed()) < 0.16 ? rust[x % 2 ? 5 : 4] : clear;
    });
}

void climb_ivy(canvas& c, const dead_tree&)
{
    const canvas bare = c;
    c.each(8, 26, 32, 35, [&](int x, int y) {
        // Looking at the left neighbour too lets the ivy stand out one pixel to the right of the
        // wood.
        const bool near = bare.filled(x, y) || bare.filled(x - 1, y);
        // Brighter on the left: before the speck is taken off, column 19 has 1.0, column 24 has
        // 0.7 and column 29 has 0.4.
        return near && hills(x, y, 4, c.seed()) < 0.6 ? pine.at(0.7 - (x - middle) * 0.06 - 0.2 * speck(x / 2, y / 2, c.seed()))
                                                      : clear;
    });
}

void grow_fungi(canvas& c, const dead_tree& tree)
{
    splinter(c, tree);
    // Fixed places, chosen for one trunk in the table. With another width or lean they would hang
    // in the air.
    for (const spot at : {spot{18, 38}, {19, 49}, {26, 43}}) {
        c.box(int(at.x), int(at.y), 4, 2, khaki[5]);
        c.box(int(at.x) + 1, int(at.y) + 2, 2, 1, khaki[2]);
    }
}

void add_nest(canvas& c, const dead_tree& tree)
{
    // Four rows above the top, with the twigs spreading: their outer ends lie 4 pixels apart,
    // their inner ends 3.
    const int x = int(tree.at(tree.top).x), y = tree.top - 4;
    c.ball(x, y, 5, 2.4, khaki, 0.15, 0.6, 0.6);
    for (int i = 0; i < 4; ++i)
        c.line(x - 5 + i * 3, y - i % 2, x - 7 + i * 4, y - 3 + i % 3, khaki[i % 2 ? 2 : 4]);
}

// The boot video shows the first two. Nobody may hide behind any: trunks are slim, and one sees through the crowns.
// clang-format off
constexpr dead_tree kinds[] = {
    {bark, 5, 32, 1, {{42, {2.8, 17, 2, -0.6}}, {38, {0.3, 17, 2, 0.6}}, {33, {2.2, 23, 3, -0.3}}, {33, {0.9, 23, 2, 0.3}}}},
    {bark, 6, 28, -3, {{45, {0.45, 18, 2, 0.7}}, {38, {2.8, 16, 2, -0.8}}, {29, {1.0, 22, 3, -0.3}}, {29, {2.2, 19, 2.6, 0.3}}}},
    {bark, 6, 26, 1, {{44, {0.5, 15, 2.6, 0.7}}}, strike},
    {linen, 6, 24, 3, {{42, {2.5, 17, 2, -0.5}}, {36, {0.6, 17, 2, 0.5}}, {25, {2.0, 20, 2.4, -0.2}}, {25, {0.9, 20, 2.4, 0.3}}}, mark_birch},
    {bark, 4, 6, 3, {}, add_stubs},
    {khaki, 5, 30, 8, {{42, {0.2, 11, 1, 0.4}}, {36, {0.6, 14, 2, -0.4}}, {30, {1.2, 17, 2, -0.8}}}},  // windswept
    {bark, 5, 38, -1, {{39, {2.7, 13, 1, -0.7}}, {38, {2.0, 20, 1, -0.2}}, {38, {1.2, 20, 1, 0.2}}, {39, {0.45, 13, 1, 0.7}}}, swell_head},
    {bark, 7, 30, 0, {{30, {-0.75, 22, 4, -0.5}}}, splinter},  // its crown hangs by the bark
    {khaki, 6, 54, 0, {{56, {2.05, 42, 3.4, -0.5}}, {56, {1.1, 42, 3.4, 0.5}}}},
    {bark, 5, 30, -4, {{40, {0.35, 16, 2, 0.3}}, {34, {2.9, 15, 2, -0.3}}, {30, {1.2, 18, 2.6, -0.6}}}, hang_lichen},
    {khaki, 7, 36, 0, {{41, {2.6, 17, 3, -0.9}}, {39, {0.6, 18, 3, 0.6}}}, hollow_out},
    {linen, 4, 14, -3, {{34, {2.3, 9, 1.4, -0.3}}, {28, {0.9, 10, 1.4, 0.4}}, {21, {2.2, 9, 1.4, -0.4}}, {15, {1.2, 10, 1.6, 0}}, {15, {2.0, 9, 1.4, 0}}}, mark_birch},
    {bark, 6, 20, 2, {{38, {0.7, 9, 3, 0.3}}, {30, {2.4, 10, 3, -0.3}}, {21, {1.3, 8, 3, 0}}}, char_bark},
    {bark, 5, 32, 2, {{42, {2.7, 16, 2.4, -0.6}}, {39, {0.4, 17, 2.4, 0.7}}, {33, {2.2, 21, 2.4, -0.2}}, {33, {0.9, 20, 2.4, 0.2}}}, keep_leaves},
    {bark, 5, 18, 1, {{32, {2.4, 10, 2, -0.5}}, {26, {0.7, 11, 2, 0.5}}, {19, {1.8, 9, 2, 0}}}, climb_ivy},
    {bark, 5, 14, -2, {{24, {2.9, 9, 1.6, -0.4}}, {19, {0.2, 12, 2, 0.6}}, {16, {2.7, 13, 2, -0.7}}, {15, {1.0, 9, 2, -0.8}}, {15, {1.9, 8, 1.6, 0.6}}}},
    {bark, 5, 24, 1, {{36, {2.5, 9, 2.4, -0.6}}}, grow_fungi},
    {linen, 3, 16, -4, {}, add_stubs},
    {bark, 5, 28, -14, {{42, {1.2, 15, 2, 0.3}}, {36, {1.6, 16, 2, 0.2}}, {29, {2.6, 8, 2, -0.5}}, {29, {1.8, 12, 2.4, -0.2}}}},
    {khaki, 6, 40, 1, {{43, {2.9, 22, 2, -0.7}}, {45, {0.15, 22, 2, 0.7}}, {41, {1.45, 28, 2, 0.1}}}},
    {bark, 6, 52, 1, {{56, {2.0, 46, 4, -2.6}}}},  // bent by snow when it was young
    {linen, 5, 40, -2, {{46, {0.4, 20, 1, 0.6}}, {41, {2.3, 27, 2, -0.4}}, {41, {1.3, 30, 2, -0.1}}}, mark_birch},
    {bark, 5, 30, 0, {{42, {2.8, 15, 1, -0.6}}, {39, {0.4, 14, 1, 0.6}}, {31, {2.4, 21, 2.4, -0.5}}, {31, {0.75, 21, 2.4, 0.5}}}, add_nest},
    {khaki, 4, 26, 2, {}, add_stubs},
};
// clang-format on

const dead_tree& tree_of(int frame) { return kinds[std::size_t(frame) % std::size(kinds)]; }
// Compares addresses and not colours.
bool is_pale(const dead_tree& tree) { return &tree.colours == &linen; }

void draw_tree(canvas& c, const dead_tree& tree)
{
    const bool pale = is_pale(tree);
    // Draws the trunk and is called twice. The first gives the outline something to go round
    // before there are boughs; the second covers the ends of the boughs, which start in the middle
    // of the wood.
    const auto stand = [&] { trunk(c, middle, foot, tree.top, tree.width, tree.lean, tree.colours, pale ? 2 : 1, pale ? 5 : 4); };
    stand();
    c.outline(tree.colours[0]);  // the boughs have no edge, or they would tangle over whatever lies behind them
    for (const dead_tree::limb& l : tree.limbs) {
        // A copy, as the table is constant and its boughs are shared by every drawing of that
        // tree.
        bough thick = l.shape;
        thick.thickness += 1.5;
        bare_bough(c, tree.at(l.y), thick, tree.colours);
    }
    stand();
    if (tree.finish)
        tree.finish(c, tree);
}

void draw_dead_tree(canvas& c, int frame)
{
    // Frames beyond the end of the table start again at its first tree.
    const dead_tree& tree = tree_of(frame);
    draw_tree(c, tree);
    // Must stay last: the birch marks and the charring look for exact colours, which this changes.
    recede(c, is_pale(tree) ? 0.42 : 0.08);  // white trunks would outshine people
}

// The blast has stripped the plant's trees and bleached them like bone. The crystals shine on the side that the sky doesn't
// light.
constexpr ramp bone = faded(faded(linen, khaki, 0.45), bark, 0.5);
// Shine is for the lit right edge of a stem, groove for the furrows in the wood and the seam of a
// split tree.
constexpr rgba shine = mix(violet[2], amethyst[3], 0.3), groove = mix(bone[1], violet[1], 0.3);

// A stem that widens into its roots. Long grooves run up the wood, as it has dried for years.
struct stem {
    // Stands on a column of its own, so that two of them can share a canvas. The width is that of
    // the foot before the roots widen it.
    double x, width;
    int top;
    double lean;  // of the top

    spot at(int y) const
    {
        // The same curve as for the trees of the table, and again the top must lie above the foot.
        const double up = double(foot - y) / (foot - top);
        return {x + lean * up * up, double(y)};
    }
};

void draw_stem(canvas& c, const stem& s)
{
    for (int y = s.top; y <= foot; ++y) {
        const double up = double(foot - y) / (foot - s.top), middle_here = s.at(y).x;
        // The stem loses 35 percent of its width up to the top, and the second part adds the
        // flare, which fades within a few rows. At width 10, half of it is 8.2 at the foot, about
        // 6.1 three rows higher and 3.25 at the top.
        const double half = s.width / 2 * (1 - 0.35 * up) + 3.2 * std::exp(-(foot - y) / 3.0);
        const int left = int(std::lround(middle_here - half)), right = int(std::lround(middle_here + half));
        for (int x = left; x < right; ++x) {
            // Share of the row from left to right, taken at the middle of a pixel. A row without
            // width skips the loop, so nothing is divided by zero.
            const double across = (x + 0.5 - left) / (right - left);
            // Depends on the row alone, so the grooves of a row shift together and stay three
            // pixels apart.
            const int wave = int(2 * hills(0, y, 11, c.seed()));
            // One column in three, in pieces of nine rows of which some are left out. The bright
            // left side has none.
            const bool is_groove = across > 0.3 && (x - left + wave) % 3 == 2 && speck(x - left, y / 9, c.seed() + 3) < 0.6;
            // The last column is the side of the crystals. Their light reaches 26 rows up, and
            // above that the edge is dark.
            c.set(x, y,
                x == right - 1  ? (foot - y < 26 ? shine : violet[1])
                    : is_groove ? groove
                                : bone[across < 0.28    ? 5
                                        : across < 0.6  ? 4
                                        : across < 0.85 ? 3
                                                        : 2]);
        }
    }
}

// They go into the ground at uneven distances, and dry grass stands between them.
void draw_roots(canvas& c, double x)
{
    // How far a root goes, as a share of its reach with the sign as its side, and how deep it
    // ends.
    struct root {
        double aside, down;
    };
    for (const root& one : {root{-1, 0.2}, {-0.55, 1}, {0.5, 1}, {1, 0.1}}) {
        const double reach = c.random(7, 11) * one.aside, end = foot - 1 + 2 * one.down;
        // Steps of 0.06 over at most 11 pixels are shorter than a pixel, so a root has no gaps
        // from column to column.
        for (double along = 0; along <= 1; along += 0.06) {
            // The power below 1 lets a root drop quickly at the stem and run out flat. It begins
            // at row 58 and goes towards row 63 when down is 1.
            const double at = x + reach * along, y = foot - 4 + (end - foot + 4) * std::pow(along, 0.6);
            const int thick = along < 0.45 ? 3 : along < 0.8 ? 2 : 1;
            c.box(int(at), int(y), 1, thick, bone[one.aside < 0 ? 3 : 2]);
            c.set(int(at), int(y), bone[one.aside < 0 ? 5 : 4]);
            c.set(int(at), int(y) + thick, violet[0]);
        }
    }
}

void draw_grass_at_foot(canvas& c, double x)
{
    constexpr rgba straw = mix(brass[4], khaki[4], 0.5), red = mix(rust[3], crimson[3], 0.4);
    for (int i = 0; i < 7; ++i) {
        // Blades more than 4 pixels from the stem are one pixel taller, since a true comparison
        // counts as 1.
        const int at = int(x + c.random(-10, 10)), tall = c.random_whole(2, 4) + (std::abs(at - x) > 4);
        for (int up = 0; up < tall; ++up)
            c.set(at + (up > 1 ? i % 3 - 1 : 0), foot + i % 2 - up, up + 1 < tall ? red : straw);
    }
}

// Long teeth of wood where a stem has broken.
void tear(canvas& c, const stem& s)
{
    const spot top = s.at(s.top);
    const double half = s.width * 0.33;
    // Offset from the middle and height. Chance changes the height by up to 30 percent, so the
    // tooth of 9 comes out between 6.3 and 11.7.
    for (const auto& [aside, high] : {std::pair{-0.7, 9}, {0.0, 4}, {0.6, 6}}) {
        const double x = top.x + aside * half;
        c.polygon({{x - half * 0.5, top.y + 1}, {x - 0.4, top.y - high * c.random(0.7, 1.3)}, {x + half * 0.6, top.y + 1}},
            bone[aside < 0      ? 5
                    : aside > 0 ? 2
                                : 3]);
    }
}

void grow_boughs(canvas& c, const stem& s, std::initializer_list<dead_tree::limb> limbs)
{
    for (const auto& [y, shape] : limbs) {
        // Lengths vary by 15 percent either way, so trees with the same plan still differ. Call
        // this before the stem is drawn, or the bases lie on top of the wood.
        bough grown = shape;
        grown.length *= c.random(0.85, 1.15);
        bare_bough(c, s.at(y), grown, bone);
    }
}

void split_tree(canvas& c, int variant)
{
    // The variant is 0 to 3, which gives tops from 26 to 38. The right half ends nine rows lower.
    const int top = 26 + 4 * variant;
    const stem left{middle - 2, 6, top, -5}, right{middle + 2.5, 5, top + 9, 6};
    grow_boughs(c, left, {{top + 4, {2.5, 14, 2.4, -0.4}}, {top + 14, {2.9, 10, 2, -0.7}}});
    draw_stem(c, right);
    // After the right one, so that the left half lies in front where they meet at the foot.
    draw_stem(c, left);
    tear(c, left);
    tear(c, right);
    c.line(middle + 0.5, foot - 16, middle + 0.5, foot - 5, groove);
}

void hollow_tree(canvas& c, int variant)
{
    // Odd variants lean right and bear their bough there, even ones are turned the other way.
    const stem s{middle, 10, 34 - 3 * variant, variant % 2 ? 2.0 : -2.0};
    grow_boughs(c, s, {{40, {variant % 2 ? 0.7 : 2.4, 17, 3, variant % 2 ? 0.5 : -0.5}}});
    draw_stem(c, s);
    tear(c, s);
    c.disk(middle, foot - 13, 1.8, 3.6, mix(bone[1], violet[0], 0.5));
    c.line(middle - 3, foot - 15, middle - 3, foot - 10, bone[5]);
    // The two tallest variants have a glimmer in the hollow, so it is drawn after the dark disk.
    if (variant > 1)
        c.box(int(middle), foot - 11, 1, 2, amethyst[4]);
}

void bent_tree(canvas& c, int variant)
{
    // Starts left of the middle and leans 12 to the right, which brings its top to column 31. The
    // lowest top is row 30, just where the third bough starts; any lower and that bough would
    // begin above the stem.
    const stem s{middle - 5, 8, 24 + 2 * variant, 12};
    grow_boughs(c, s,
        {{46, {0.5, 14, 2, -0.3}}, {38, {0.8, 15, 2.4, -0.7}}, {30, {0.6, 17, 2.4, -0.6}}, {s.top + 1, {0.9, 14, 3, -0.9}},
            {s.top + 1, {1.7, 12, 2, -1.1}}});
    draw_stem(c, s);
}

// The crown has come down and leans on the ground, still held by the bark.
void broken_tree(canvas& c, int variant)
{
    const bool to_the_left = variant % 2 == 0;
    const double side = to_the_left ? -1 : 1;
    // The stem moves away from the side of the fall to make room. In variant 0 it stands at column
    // 27, and the crown comes down at column 10, row 54.
    const stem s{middle - 3 * side, 8, 32 - 2 * variant, 0};
    const spot top = s.at(s.top);
    const spot end{top.x + side * 17, foot - 8.0};
    // Three lines side by side make one round trunk: bright, middling, and a thin dark one.
    for (const double off : {0.0, 1.0, 2.0})
        c.line(top.x + off, top.y + 2, end.x + off, end.y, bone[off < 1 ? 5 : off < 2 ? 4 : 2], off < 2 ? 2 : 1);
    for (const double along : {0.45, 0.7, 0.95}) {
        const spot from{top.x + (end.x - top.x) * along, top.y + (end.y - top.y) * along};
        bare_bough(c, from, {to_the_left ? 3.6 : -0.5, 9 + 3 * along, 1.6, 0.3}, bone, false);
        bare_bough(c, from, {to_the_left ? 2.2 : 0.9, 10, 1.6, 0.3}, bone, false);
    }
    // After the fallen crown, so that stem and teeth hide the joint.
    draw_stem(c, s);
    tear(c, s);
}

void twin_tree(canvas& c, int variant)
{
    const int top = 20 + 3 * variant;
    const stem left{middle - 3, 6, top + 6, -8}, right{middle + 3, 6, top, 5};
    grow_boughs(c, right,
        {{40, {0.3, 12, 2, 0.6}}, {top + 8, {2.0, 10, 2, -0.3}}, {top + 1, {0.8, 13, 2.4, 0.4}}, {top + 1, {1.8, 12, 2, -0.3}}});
    grow_boughs(c, left, {{42, {2.8, 11, 2, -0.7}}, {top + 7, {2.5, 13, 2.4, -0.5}}, {top + 7, {1.3, 11, 2, 0.3}}});
    // The right stem first: the left one stands in front.
    draw_stem(c, right);
    draw_stem(c, left);
}

void crowned_tree(canvas& c, int variant)
{
    const stem s{middle, 9, 30 - variant, variant % 2 ? -2.0 : 2.0};
    grow_boughs(c, s,
        {{43, {variant % 2 ? 0.4 : 2.8, 17, 2.4, variant % 2 ? 0.6 : -0.6}},
            {36, {variant % 2 ? 2.7 : 0.5, 18, 3, variant % 2 ? -0.6 : 0.6}}, {s.top + 2, {2.3, 22, 3.4, -0.5}},
            {s.top + 2, {0.85, 21, 3, 0.4}}, {s.top + 2, {1.5, 17, 2.4, 0.2}}});
    draw_stem(c, s);
}

// Their order decides which frame gets which tree.
constexpr std::array silhouettes{crowned_tree, broken_tree, twin_tree, hollow_tree, bent_tree, split_tree};

void draw_bleached_tree(canvas& c, int frame)
{
    constexpr int next_row = 12;  // the one behind a tree is so many frames further
    // Twelve is a multiple of six, so without the shift the tree twelve frames further would have
    // the same silhouette. Frame 0 gives kind 0, and frame 12 gives (12 + 2) % 6 = 2, the twin.
    const auto kind = std::size_t(frame + frame / next_row * 2) % silhouettes.size();
    // The roots and the grass have to meet the stem, and the bent tree stands five pixels further
    // left. This number must agree with the one in its own function.
    const double x = silhouettes[kind] == bent_tree ? middle - 5 : middle;
    draw_roots(c, x);
    silhouettes[kind](c, frame / int(silhouettes.size()) % 4);
    if (frame % 7 == 1) {
        crystal(c, x + 6, foot, 9, 3.4, 3, amethyst, 0.5);
        crystal(c, x + 9, foot, 5, 3, 3, amethyst, 0.2);
    }
    draw_grass_at_foot(c, x);
}

}

void draw(album& art)
{
    let_shrubs_grow(art.draw("s_tree_dead", draw_dead_tree));
    art.draw("s_tree_dead_ash", draw_bleached_tree);
    art.draw("s_tree_dead_snow", [](canvas& c, int frame) {
        // Snow comes after the dulling, so it keeps its full white.
        draw_dead_tree(c, frame);
        c.snow_cover(1);
    });
}

}
