// Trees and bushes of the forest, healthy, poisoned and under snow. Every frame is another one.

#include "album.h"
#include "clutter.h"
#include "crowns.h"
#include "weathering.h"

namespace trees {

namespace {

void spruce(canvas& c, double width, int top, double gaps = 0.16)
{
    // The full lean of 7 px belongs to a tree 78 px high. A sapling with its top at 54 gets less
    // than a third of that and doesn't look bent.
    const double lean = c.random(-7, 7) * (78 - top) / 78;
    trunk(c, 32, 78, top + 6, width > 14 ? 5 : 3, lean, bark, 1, 4);
    boughs(c, 32, top, 73, width, lean, pine, gaps);
}

void pine_trunk(canvas& c, double lean)
{
    trunk(c, 32, 78, 14, 6, lean, rust, 1, 4);
    // The grey bark is laid over the lower part of the red stem. A lean goes with the square of
    // the height, as birch_trunk reckons it, and at row 50 that is (28 / 64)² or about 0.2, so
    // both pieces lie on one curve.
    trunk(c, 32, 78, 50, 6, lean * 0.2, bark, 1, 4);
}

// Flat clouds of needles on a few strong boughs, between which one sees the trunk.
void scots_pine(canvas& c, double lean, double size)
{
    // Stem and boughs come first, so that the needles cover their ends. `size` stretches the crown
    // sideways only; the rows of its masses are fixed to the boughs.
    pine_trunk(c, lean);
    const double x = 32 + lean;
    c.line(x, 39, x - 15, 31, rust[2], 2);
    c.line(x, 34, x + 14, 27, rust[1], 2);
    full_crown(c,
        {{x - 16 * size, 32, 10 * size, 5}, {x + 17 * size, 27, 9 * size, 5}, {x + 3, 22, 14 * size, 7},
            {x - 12 * size, 18, 12 * size, 7}, {x + 9 * size, 12, 13 * size, 7}, {x - 4, 8, 10 * size, 6}},
        pine, 0.1, 1);
}

// Storms have torn its crown into tiers, and the sky shows between them. It has grown away from the wind, which comes from one
// `side`, where a bare bough is left.
void wind_swept_pine(canvas& c, double side, double lean)
{
    // `side` is 1 or -1 and mirrors the boughs and the crown. The lean is not mirrored with it and
    // has to be given its own sign.
    pine_trunk(c, lean);
    const double x = 32 + lean;
    c.line(x, 38, x - side * 15, 33, rust[2], 2);
    c.line(x, 26, x - side * 13, 21, rust[2], 2);
    c.line(x, 31, x + side * 9, 27, rust[3], 2);
    c.line(x + side * 9, 27, x + side * 13, 22, rust[3]);
    full_crown(c,
        {{x - side * 13, 34, 9, 4}, {x - side * 19, 31, 6, 3.6}, {x - side * 10, 20, 12, 4.6}, {x - side * 17, 17, 7, 4},
            {x + side * 5, 12, 9, 4.6}, {x - side * 4, 7, 10, 4.6}},
        pine, 0.1, 1);
}

void birch_trunk(canvas& c, double lean)
{
    trunk(c, 32, 78, 14, 5, lean, linen, 2, 6);
    for (int y = 20; y < 76; y += 4) {
        // 64 is the height of the trunk, from 78 up to 14, so t * t follows its bend and the marks
        // stay on the bark. The two specks of a row have different second arguments, so that place
        // and height of a mark vary independently.
        const double t = (78 - y) / 64.0;
        c.box(int(32 + lean * t * t) - 2 + int(speck(y, 1, c.seed()) * 3), y, 2, 1 + int(speck(y, 2, c.seed()) * 2), bark[0]);
    }
}

void silver_birch(canvas& c, double lean, double size)
{
    birch_trunk(c, lean);
    const double x = 32 + lean;
    full_crown(c,
        {{x + 9 * size, 45, 8 * size, 5.5}, {x - 10 * size, 42, 10 * size, 7.5}, {x + 14 * size, 33, 9 * size, 7.5},
            {x, 32, 14 * size, 9.5}, {x - 14 * size, 26, 8 * size, 6.5}, {x + 7 * size, 19, 12 * size, 9.5},
            {x - 6 * size, 13, 9 * size, 8}},
        birch, 0.08, 0.84);
}

// Its twigs hang down in long bunches, and the stem shows between them.
void weeping_birch(canvas& c, double lean)
{
    birch_trunk(c, lean);
    const double x = 32 + lean;
    for (const double way : {-1.0, 1.0})
        c.line(x, 26, x + way * 11, 20, linen[3], 2);
    full_crown(c,
        {{x + 13, 40, 4, 8}, {x - 14, 42, 4.5, 8}, {x - 7, 36, 4, 7}, {x + 7, 33, 4.5, 7}, {x + 15, 28, 5.5, 8},
            {x - 13, 28, 6.5, 9}, {x + 6, 20, 9, 8}, {x - 5, 16, 9, 8}, {x + 1, 9, 6.5, 5.5}},
        birch, 0.08, 0.88);
}

void oak(canvas& c, double size)
{
    // Three strong boughs are laid over the trunk before the crown closes over them. `size` widens
    // the masses but doesn't move them, so a small one would show more of the wood.
    trunk(c, 32, 78, 38, 9, 1, bark, 1, 4);
    c.line(32, 53, 14, 38, bark[2], 3);
    c.line(33, 52, 50, 36, bark[1], 3);
    c.line(33, 42, 30, 22, bark[1], 3);
    full_crown(c,
        {{47, 43, 10 * size, 6}, {17, 42, 12 * size, 7.5}, {52, 31, 9 * size, 8}, {11, 29, 8 * size, 7}, {32, 35, 15 * size, 10},
            {42, 20, 14 * size, 10}, {19, 18, 12 * size, 9}, {30, 10, 13 * size, 7.5}},
        moss, 0.06, 0.85);
}

// A forest has a tree on every fifth cell. Most of them are young and slim, or nobody would see the ground between the old ones.
constexpr int old_trees = 8;
enum class sapling { spruce, birch, pine };
// Of four frames in a row two are spruces: 8 gives a spruce, 9 a birch, 10 a pine and 11 a spruce
// again. The number is cast to the enum, so the order of its names counts.
sapling sapling_of(int frame) { return sapling(frame % 4 % 3); }

// The youngest broadleaf and pine are shrubs that one looks over: a hazel of many stems and a dwarf pine.
void low_shrub(canvas& c, sapling kind)
{
    const bool is_hazel = kind == sapling::birch;
    for (const double way : {-5.0, 0.0, 5.0})
        c.line(32, 77, 32 + way, 68, bark[is_hazel ? 3 : 2], 2);
    if (is_hazel)
        full_crown(c, {{38, 71, 5, 4}, {26, 71, 5, 4}, {36, 65, 6, 5}, {28, 64, 6, 5}, {32, 58, 5.5, 4}}, birch, 0.14, 0.8);
    else
        full_crown(c, {{40, 72, 6, 3}, {24, 72, 6, 3}, {35, 68, 7, 3.4}, {28, 66, 6, 3.4}, {32, 61, 5, 3}}, pine, 0.14, 0.95);
}

// Bilberries hardly rise above the grass, and take on its colour.
constexpr int lowest_shrub = old_trees + 3;
void bilberries(canvas& c, const ramp& leaves, double height)
{
    std::vector<clump> cushions{{39, 74, 4.5, 2.8}, {25, 74, 4.5, 2.8}, {35, 71, 5, 3}, {28, 71, 5, 3}, {32, 75, 6, 2.6}};
    // The cushions shrink towards the root at (32, 78), so that they stay on the ground. With a
    // height of 0.85 the one at (39, 74) goes to (38.3, 74.6).
    for (clump& one : cushions)
        one = {32 + 0.9 * (one.x - 32), 78 + height * (one.y - 78), 0.9 * one.rx, height * one.ry};
    foliage(c, cushions, leaves, 0.2, 0.8);
}

// A slim stem that leans. `up` runs from 0 at its foot to 1 at its tip.
struct stem {
    double height, lean;

    // The lean grows with the square, so the stem leaves the ground upright and bends near the
    // tip. With a height of 36 and a lean of 3, halfway up is (32.75, 60).
    spot at(double up) const { return {32 + lean * up * up, 78 - height * up}; }
};

// Draws the stem and returns its shape, so that the caller can hang leaves or boughs on the same
// curve.
stem birch_stem(canvas& c, double age)
{
    const stem grown{36 + 14 * age, c.random(-3, 3)};
    trunk(c, 32, 78, int(78 - grown.height), 3, grown.lean, linen, 3, 6);
    // The row is turned back into a share of the height, the reverse of at(). The marks begin 2 px
    // below the tip, where that share is still under 1.
    for (int y = int(80 - grown.height); y < 76; y += 4)
        c.set(int(grown.at((78 - y) / grown.height).x) - int(speck(y, 1, c.seed()) * 2), y, bark[1]);
    return grown;
}

// A slender crown around the upper two thirds of the stem, of overlapping masses that get smaller towards the top.
void leaves_around(canvas& c, const stem& grown, double lowest, double reach, double thick, const ramp& colours, double lightest)
{
    constexpr int masses = 6;
    std::vector<clump> crown;
    double way = c.random() < 0.5 ? 1 : -1;
    for (int i = 0; i < masses; ++i, way = -way) {
        // The share runs from 0 at the lowest mass to exactly 1 at the last. There the width has
        // shrunk to 0.38 of the reach, apart from the random tenth.
        const double share = double(i) / (masses - 1), width = reach * (1 - 0.62 * share * share) * c.random(0.9, 1.1);
        const spot at = grown.at(lowest + (0.97 - lowest) * share);
        // The masses change sides by turns, and their distance from the stem falls to nothing, so
        // the last one sits on the tip.
        crown.push_back({at.x + way * width * 0.45 * (1 - share), at.y, width * 0.7, thick * (1 - 0.25 * share)});
    }
    full_crown(c, crown, colours, 0.12, lightest);
}

void young_birch(canvas& c, double age) { leaves_around(c, birch_stem(c, age), 0.42, 12 + 3 * age, 6 + age, birch, 0.9); }

// Tiers of needles that reach out to both sides.
void young_pine(canvas& c, double age)
{
    const stem grown{32 + 15 * age, c.random(-2, 2)};
    trunk(c, 32, 78, int(78 - grown.height), 3, grown.lean, rust, 1, 4);
    std::vector<clump> crown;
    // The step is 6.5 px measured as a share of the height, so a taller pine gets more tiers and
    // not wider gaps between them.
    for (double up = 0.36; up < 0.95; up += 6.5 / grown.height) {
        // Counting from 1.2 instead of 1 leaves the upper tiers some width; at 0.95 a quarter of
        // the full reach remains. The tip itself is closed by a clump of its own after the loop.
        const double reach = (13 + 3 * age) * (1.2 - up) * c.random(0.85, 1.1);
        const spot at = grown.at(up);
        crown.push_back({at.x, at.y - 1, reach * 0.6, 3.6});
        for (const double way : {1.0, -1.0})
            crown.push_back({at.x + way * reach * 0.55, at.y + c.random(-1, 1), reach * 0.5, 3});
    }
    const spot top = grown.at(1);
    crown.push_back({top.x, top.y, 3.4, 3.8});
    full_crown(c, crown, pine, 0.12, 0.95);
}

void young_tree(canvas& c, int frame)
{
    constexpr int youngest = old_trees + 4;
    // This has to be asked first: by its number frame 11 is a spruce and would get past the next
    // test to be drawn as one.
    if (frame == lowest_shrub)
        return bilberries(c, faded(moss, birch, 0.45), 0.85);
    if (frame < youngest && sapling_of(frame) != sapling::spruce)
        return low_shrub(c, sapling_of(frame));
    // Age goes from 0 at frame 8 to 0.96 at frame 31. A spruce grows with it from 24 px to 44.
    const double age = (frame - old_trees) / 24.0;
    switch (sapling_of(frame)) {
    case sapling::spruce: return spruce(c, 7 + 5 * age, int(54 - 20 * age));
    case sapling::birch: return young_birch(c, age);
    case sapling::pine: return young_pine(c, age);
    }
}

void draw_tree(canvas& c, int frame)
{
    if (frame >= old_trees)
        return young_tree(c, frame);
    switch (frame) {
    case 0: spruce(c, 22, 3); break;
    case 1: spruce(c, 18, 10); break;
    case 2: spruce(c, 24, 0); break;
    case 3: scots_pine(c, 3, 1); break;
    case 4: wind_swept_pine(c, 1, 4); break;
    case 5: silver_birch(c, 3, 1); break;
    case 6: weeping_birch(c, -3); break;
    default: oak(c, 1); break;
    }
}

// Nothing is left of it but the pole, which has broken off in pale splinters, and the stubs of its boughs.
void snag(canvas& c, int top, const ramp& colours)
{
    const double lean = c.random(-8, 8) * (78 - top) / 70, height = 78 - top;
    // Stubs are drawn before the pole, which then covers their roots. They start 5 px below the
    // break, end well above the ground and get longer towards the foot. The side depends on
    // whether the row is odd, and as the steps are random, two in a row may point the same way.
    for (int y = top + 5; y < 66; y += c.random_whole(5, 9)) {
        const double up = (78 - y) / height, x = 32 + lean * up * up, reach = (5 + height * 0.2 * (1 - up)) * c.random(0.6, 1.2);
        const int way = y % 2 ? 1 : -1;
        c.line(x, y, x + way * reach * 0.6, y + 2, colours[way < 0 ? 4 : 3], 2);
        c.line(x + way * reach * 0.6, y + 2, x + way * reach, y + c.random(-2, 4), colours[way < 0 ? 5 : 4]);
    }
    // The old snag is 70 px high and gets 5; the young ones, with 41 and 49, get 3.
    const double thick = height > 50 ? 5 : 3;
    trunk(c, 32, 78, top, thick, lean, colours, 2, 4);
    const int x = int(32 + lean);
    c.box(x - 1, top - 4, 1, 6, colours[5]);
    c.box(x, top - 1, 1, 4, colours[6]);
    c.box(x + 1, top - 2, 1, 4, colours[3]);
    for (const double up : {0.3, 0.52, 0.74})  // where its bark has come off
        c.box(int(32 + lean * up * up) - 1, int(78 - height * up), 1, 5, colours[5]);
}

void bare_crown(canvas& c, int fork, double width, const ramp& colours)
{
    const double lean = c.random(-3, 3), length = (78 - fork) * 0.8;
    trunk(c, 32, 78, fork, width, lean, colours, 2, 5);
    // The boughs fan out to both sides of a middle one that points almost straight up, each turned
    // a little by chance. They start one pixel below the end of the trunk, so no gap shows at the
    // fork.
    for (const double angle : {0.8, 1.55, 2.3})
        bare_bough(c, {32 + lean, fork + 1.0}, {angle + c.random(-0.15, 0.15), length, width > 4 ? 3.0 : 1.6}, colours);
}

constexpr int living_trees = 32;

// These are frames 1, 19 and 27, all spruces while they live. Frame 11 has the same remainder but
// is the bilberries, which is why the comparison is strict.
bool is_snag(int frame) { return frame == 1 || (frame > lowest_shrub && frame % 8 == 3); }
// Besides the snags these are the old birch and oak, 6 and 7, and the young birches 9, 17 and 25.
// Both tests expect a number below living_trees.
bool is_leafless(int frame) { return is_snag(frame) || frame == 6 || frame == 7 || (frame >= old_trees && frame % 8 == 1); }

// Withered crowns glow in the sun, also in their lower half, so that one doesn't take them for rock.
constexpr ramp glowing(const ramp& leaves)
{
    ramp lit = leaves;
    // Every step is mixed from the untouched ramp, so the brightening doesn't add up from one to
    // the next. The darkest and the lightest stay as they are, and step + 1 reaches 6 at most.
    for (int step = 1; step < 6; ++step)
        lit.steps[std::size_t(step)] = mix(leaves[step], leaves[step + 1], 0.45);
    return lit;
}

// The same trees where the poison stands: needles rust-red, leaves fallen, and crystal between some roots.
void draw_poisoned_tree(canvas& c, int frame)
{
    constexpr ramp silver = faded(linen, steel, 0.4);  // of the dead birch
    const bool young = frame >= old_trees;
    if (frame == lowest_shrub)
        bilberries(c, faded(faded(khaki, brass, 0.35), olive, 0.3), 0.65);
    else if (is_snag(frame))
        snag(c, young ? 56 - frame : 8, khaki);
    else if (is_leafless(frame))
        bare_crown(c, young ? 58 : 42, young ? 3 : frame == 7 ? 8 : 5, frame == 7 ? khaki : frame == 6 ? silver : linen);
    else if (frame == 0 || frame == 2)
        spruce(c, 21, 3, 0.36);
    else if (frame == 3)
        wind_swept_pine(c, -1, -5);
    else if (frame == 4)
        scots_pine(c, -4, 0.85);
    else if (frame == 5)
        weeping_birch(c, 4);
    else
        draw_tree(c, frame);
    // The drawers above paint needles and leaves in the healthy colours, and these are swapped
    // here afterwards. A new tree must take its leaves from pine or birch, or it will stay as it
    // was drawn.
    c.recolour(pine, glowing(faded(rust, brass, 0.16)));
    c.recolour(birch, glowing(faded(brass, khaki, 0.16)));
    if (is_leafless(frame)) {
        // Bare wood is set back by a different amount for each kind and gets a soft edge in place
        // of the outline; draw_forest_tree asks the same question to leave the outline out.
        recede(c, frame == 6 ? 0.1 : is_snag(frame) ? 0.2 : 0.4);
        soft_edge(c);
    }
    if (frame == 7 || frame == 1) {
        // The crystals come after the dead wood was set back, so they keep their full colour. The
        // two roots are drawn over them and seem to hold them.
        c.layer(bark[0], [&](canvas& crystals) { crystal_cluster(crystals, 35, 77, frame == 7 ? 21 : 14); });
        c.line(30, 70, 24, 78, khaki[4], 2);
        c.line(32, 73, 41, 78, khaki[3]);
    }
}

void draw_forest_tree(canvas& c, int frame)
{
    // The second half of the frames repeats the first in poisoned form, so 35 is the dead version
    // of 3. Frames 19 and 25 already show in the green what 51 and 57 show later: a snag and a
    // bare birch.
    const bool lives = frame < living_trees && frame != 19 && frame != 25;  // a few have died even in the green
    if (lives)
        draw_tree(c, frame);
    else
        draw_poisoned_tree(c, frame % living_trees);
    // Bilberries get a soft edge whether they live or not. Leafless trees have theirs by now and
    // are skipped; the others get a dark line in the colour of their needles or bark.
    if (frame % living_trees == lowest_shrub)
        soft_edge(c);
    else if (lives || !is_leafless(frame % living_trees))
        c.outline(lives ? pine[0] : bark[0]);
}

// Fronds that arch out of one root, the far ones first.
void draw_fern(canvas& c, const ramp& colours)
{
    constexpr double x = 12, foot = 18;
    for (const double way : {-0.3, 0.35, -0.7, 0.75, -1.0, 1.0}) {
        // The outer fronds rise less and droop more. One with `way` 1 is highest a little past its
        // middle and ends at about a quarter of its rise, while the inner ones end near their
        // highest point.
        const double reach = 10.5 * way, rise = 15 - 5 * std::abs(way) + c.random(-1, 1), droop = 0.9 + 0.75 * std::abs(way);
        // The step moves a frond at most 0.42 px sideways, so no column is left out.
        for (double t = 0; t <= 1; t += 0.04) {
            const int u = int(x + reach * t), v = int(foot - rise * (1.9 * t - droop * t * t));
            const double light = 0.55 - 0.16 * way + 0.14 * t;
            c.set(u, v, colours.at(light));
            // Leaflets grow on odd columns only, which leaves gaps between them, and neither near
            // the root nor at the very tip. The one above the rib is lighter than the two below.
            if (t > 0.25 && t < 0.95 && u % 2)
                for (const int leaf : {-1, 1, 2})
                    c.set(u, v + leaf, colours.at(light - 0.1 * leaf));
        }
    }
}

void draw_bush(canvas& c, int frame)
{
    constexpr ramp evergreen = faded(pine, moss, 0.5), roses = faded(moss, birch, 0.35);
    const auto leaves = [&](const ramp& colours, double height) {
        // The three lowest clumps are fixed to the ground and the other five rise with `height`.
        // At 9 the topmost one is centred on row 7.
        foliage(c,
            {{18.5, 15, 4, 3}, {5.5, 15, 4, 3}, {12, 15.5, 5, 2.6}, {17, 17 - height * 0.55, 4.4, 3},
                {6.5, 17 - height * 0.6, 4.4, 3.2}, {12, 17 - height * 0.6, 4, 3}, {14.5, 16 - height, 3.8, 2.8},
                {9.5, 15.5 - height * 0.95, 4.2, 3}},
            colours, 0.26, 0.86);
    };
    const auto dot = [&](const ramp& colours) {
        // The spots are fixed and don't follow the height of the leaves, so a much lower bush
        // would leave some of them in the air. Each has a darker pixel below it to look round.
        for (const spot at : {spot{6, 12}, {9, 8}, {13, 11}, {16, 7}, {18, 13}, {11, 15}}) {
            c.set(int(at.x), int(at.y), colours[5]);
            c.set(int(at.x), int(at.y) + 1, colours[3]);
        }
    };
    const auto twigs = [&](const ramp& colours, int count) {
        // The twigs spread evenly from 0.5 to 2.6 radians. `count` has to be 2 or more, because
        // the spread is divided by count - 1.
        for (int i = 0; i < count; ++i)
            bare_bough(c, {12, 17}, {0.5 + 2.1 * i / (count - 1), c.random(10, 15), 2, c.random(-0.5, 0.5)}, colours);
    };
    switch (frame) {
    case 0: return leaves(evergreen, 9);
    case 1: leaves(evergreen, 8); return dot(crimson);
    // Here the twigs come first and the leaves cover them; berries and roses are the other way
    // round and lie on top.
    case 2: twigs(bark, 5); return leaves(birch, 10);
    case 3: return draw_fern(c, moss);
    case 4: return twigs(bark, 9);
    case 5:  // wild roses
        leaves(roses, 9);
        return dot(flesh);
    case 6: return draw_fern(c, khaki);
    default: return boughs(c, 12, 3, 19, 9, 0, pine, 0.1);
    }
}

// Snow lies where the light falls; leaves are long gone.
void draw_snowy_tree(canvas& c, int frame)
{
    // All young birches stand bare here, including frame 9, which is a hazel shrub in the green
    // forest.
    if (frame >= old_trees && sapling_of(frame) == sapling::birch) {
        const stem grown = birch_stem(c, (frame - old_trees) / 24.0);
        // The boughs leave the stem to the right and left by turns and get shorter upwards, from
        // 12.2 px at 0.4 to 6.8 at 0.85.
        for (const auto& [up, angle] : {std::pair{0.4, 0.8}, {0.55, 2.3}, {0.7, 1.0}, {0.85, 2.0}})
            bare_bough(c, grown.at(up), {angle, 17 - 12 * up, 1.4}, bark, false);
        return c.snow_cover(1, 1);
    }
    if (frame < 5 || frame >= old_trees) {
        draw_tree(c, frame);
        // Needles keep their three darkest shades. The fourth drops to the third, so that the snow
        // stands out, and the lighter three become snow. The bilberries have no plain pine
        // colours, so this is not meant for them.
        for (int step = 3; step < 7; ++step)
            c.recolour(pine[step], step == 3 ? pine[2] : snow[step == 4 ? 3 : step]);
        return;
    }
    // Only frames 5, 6 and 7 get this far: two birches and, with a shorter and thicker trunk, the
    // oak.
    const ramp& colours = frame == 7 ? bark : linen;
    const int top = frame == 7 ? 44 : 34;
    trunk(c, 32, 78, top, frame == 7 ? 9 : 5, 1, colours, frame == 7 ? 1 : 2, frame == 7 ? 4 : 6);
    // The further a bough leans from upright, the lower it starts: at 1.2 it is 3 px below the top
    // of the trunk, at 0.6 nearly 8.
    for (const double angle : {1.2, 1.9, 0.6, 2.5})
        bare_bough(c, {33, top + std::abs(angle - 1.57) * 8}, {angle, 27, frame == 7 ? 4.0 : 2.4}, bark);
    c.snow_cover(1, 1);
}

}

void draw(album& art)
{
    // The forest trees choose their edge frame by frame and so go in without `edged`, which gives
    // the others one colour for all frames.
    art.draw("s_tree", draw_forest_tree);
    art.draw("s_tree_snow", edged(draw_snowy_tree, pine[0]));
    art.draw("s_bush", edged(draw_bush, pine[0]));
    art.draw("s_hub_bush", edged(draw_bush, pine[0]));
}

}
