/*
 * Draws the old trees of a wood and the plants that stand before rock, one picture for each number
 * given to `draw` or `draw_before_rock`. A picture is built from back to front: trunk and boughs
 * first, then the crown, whose clumps cover them. The living and dead trees are then outlined and
 * finally darkened towards the foot; mist and the fallen giant get neither, and the plants before
 * rock get just the outline. Trees are placed by `middle` and `foot`, the plants by `centre` and
 * `ground`. Shapes are mostly fixed numbers in px above the foot, so parts that touch must be
 * moved together.
 */
#include "old_trees.h"

#include "crowns.h"
#include "weathering.h"
#include "winter.h"
#include "wood_plants.h"

namespace old_trees {

namespace {

// These ramps are shared: `needles_in_the_sun` also colours the small firs before the rock, and
// `leaves_in_the_sun` the ferns, the moss on the giant and one of the curtains.
constexpr ramp needles_in_the_sun = faded(pine, birch, 0.28), leaves_in_the_sun = faded(moss, birch, 0.35),
               silver = faded(faded(stone, linen, 0.35), wool, 0.25), red_bark = faded(bark, rust, 0.5);
constexpr ramp blue_needles = faded(faded(pine, snow, 0.24), blue, 0.16),
               golden_needles = faded(faded(rust, brass, 0.6), pine, 0.1);
constexpr rgba mist = mix(mix(water[5], lamp[3], 0.4), stone[5], 0.3);

// The foot of a tree lies in the dark between its neighbours.
void sink_into_the_dark(canvas& c, double from, double deepest = 0.75)
{
    // Nothing changes down to the share `from` of the height; below, the dark grows evenly to
    // `deepest`. With 0.6 and 0.6 on a canvas of 100 rows, row 60 gets 0, row 80 gets 0.3 and row
    // 99 about 0.59. `from` must stay below 1, as it divides by the rest. Call it after the
    // outline, so that this sinks into the dark as well.
    for (int y = 0; y < c.height(); ++y) {
        const double share = std::clamp((double(y) / c.height() - from) / (1 - from), 0.0, 1.0) * deepest;
        for (int x = 0; x < c.width(); ++x) {
            c.tint(x, y, pine[0], share);
            shade_snow(c, x, y, share);
        }
    }
}

// The trunk goes up half the height and no further, since the boughs are drawn over it from the
// top down to 12 px above the foot. `lean` moves the boughs alone; the trunk stays upright.
void mighty_fir(canvas& c, int height, double half_width, double lean, double gaps, const ramp& needles)
{
    trunk(c, middle, foot, foot - height / 2, 6, 0, bark);
    boughs(c, middle, foot - height, foot - 12, half_width, lean, needles, gaps);
    c.outline(pine[0]);
    sink_into_the_dark(c, 0.6, 0.6);
}

// Its red trunk forks below flat clouds of needles.
void mighty_pine(canvas& c)
{
    // The three branches leave the trunk near its middle line and end inside clouds: the one that
    // ends at 17, 74 up, carries the cloud at 19, 76 up. Move a branch and its cloud together, or
    // the needles float.
    trunk(c, middle, foot, foot - 92, 7, -5, red_bark, 2, 6);
    c.line(middle - 2, foot - 56, middle + 17, foot - 74, red_bark[4], 3);
    c.line(middle - 2, foot - 66, middle - 20, foot - 80, red_bark[5], 3);
    c.line(middle, foot - 40, middle + 12, foot - 47, red_bark[3], 2);
    // Two clumps side by side and a smaller one on top make a cloud. The calls below go from the
    // lowest to the highest, so upper clouds overlap lower ones.
    const auto cloud = [&](double x, double up, double wide, double high) {
        c.layer(pine[0], [&](canvas& layer) {
            full_crown(layer,
                {{middle + x + wide * 0.3, foot - up + 1, wide * 0.7, high * 0.8},
                    {middle + x - wide * 0.3, foot - up, wide * 0.7, high},
                    {middle + x, foot - up - high * 0.6, wide * 0.6, high * 0.8}},
                needles_in_the_sun, 0.1, 0.9);
        });
    };
    cloud(13, 47, 10, 4);
    cloud(19, 76, 15, 6);
    cloud(-21, 82, 15, 6);
    cloud(6, 91, 18, 7);
    cloud(-7, 103, 17, 7);
    c.outline(pine[0]);
    sink_into_the_dark(c, 0.62);
}

// Unlike the pine's separate clouds, all ten clumps go into one crown. `at` flattens them: a size
// of 15 becomes 15 wide and 9.3 high. The two side boughs come before the crown, which covers
// their ends.
void mighty_beech(canvas& c)
{
    trunk(c, middle, foot, foot - 60, 9, 2, faded(bark, stone, 0.4), 1, 5);
    const auto at = [](double x, double up, double size) { return clump{middle + x, foot - up, size, size * 0.62}; };
    c.line(middle, foot - 36, middle - 20, foot - 58, bark[2], 3);
    c.line(middle + 2, foot - 38, middle + 20, foot - 62, bark[1], 3);
    c.layer(pine[0], [&](canvas& layer) {
        full_crown(layer,
            {at(17, 40, 13), at(-19, 43, 12), at(24, 56, 11), at(-23, 60, 12), at(1, 52, 15), at(2, 68, 12), at(19, 72, 14),
                at(-15, 77, 15), at(10, 87, 14), at(-3, 96, 12)},
            leaves_in_the_sun, 0.06, 0.95);
    });
    c.outline(pine[0]);
    sink_into_the_dark(c, 0.55);
}

// Lightning has taken half of its crown.
void struck_oak(canvas& c)
{
    // The two silver boughs rise from the right of the trunk and are the dead half. Four of the
    // five leaf clouds are centred left of the middle; the fifth hangs low on the right, 38 px up,
    // so the silver stays visible above it.
    trunk(c, middle, foot, foot - 58, 11, 3, faded(bark, moss, 0.25), 1, 5);
    bare_bough(c, {middle + 4.0, foot - 52.0}, {1.1, 52, 4, 0.5}, silver);
    bare_bough(c, {middle + 5.0, foot - 60.0}, {0.5, 28, 3, 0.5}, silver);
    bare_bough(c, {middle - 2.0, foot - 40.0}, {2.4, 26, 4, -0.3}, bark, false);
    const auto cloud = [&](double x, double up, double size) {
        c.layer(pine[0], [&](canvas& layer) {
            full_crown(layer,
                {{middle + x + size * 0.5, foot - up + 3, size * 0.7, size * 0.5},
                    {middle + x - size * 0.4, foot - up + 1, size * 0.8, size * 0.6},
                    {middle + x, foot - up - size * 0.4, size * 0.7, size * 0.5}},
                faded(moss, pine, 0.35), 0.08, 0.95);
        });
    };
    cloud(17, 38, 11);
    cloud(-20, 47, 13);
    cloud(-6, 58, 14);
    cloud(-19, 70, 13);
    cloud(-8, 84, 13);
    c.outline(pine[0]);
    sink_into_the_dark(c, 0.6);
}

// Two crooked trunks with red bark grow from one root.
void twin_pine(canvas& c)
{
    const auto cloud = [&](double x, double up, double wide) {
        c.layer(pine[0], [&](canvas& layer) {
            full_crown(layer,
                {{middle + x + wide * 0.35, foot - up + 1, wide * 0.65, wide * 0.3},
                    {middle + x - wide * 0.3, foot - up, wide * 0.7, wide * 0.36},
                    {middle + x, foot - up - wide * 0.25, wide * 0.55, wide * 0.3}},
                needles_in_the_sun, 0.1, 0.9);
        });
    };
    // The right trunk gets its clouds before the left one is drawn, so the left tree stands in
    // front. Its top lies at 3 + 19 = 22 px from the middle, close to the cloud at 21; the left
    // one ends at -19, close to the cloud at -20.
    trunk(c, middle + 3, foot, foot - 74, 5, 19, red_bark, 1, 5);
    cloud(20, 58, 12);
    cloud(21, 76, 16);
    trunk(c, middle - 2, foot, foot - 94, 6, -17, red_bark, 2, 6);
    cloud(-18, 62, 11);
    cloud(-6, 80, 13);
    cloud(-20, 92, 17);
    cloud(-13, 103, 13);
    c.outline(pine[0]);
    sink_into_the_dark(c, 0.62);
}

// Dead for long, so that wind and sun have polished it.
void silver_tree(canvas& c, int height, double lean, bool is_broken)
{
    trunk(c, middle, foot, foot - height, 8, lean, silver, 1, 6);
    const double tip = middle + lean;
    if (is_broken) {
        // A splintered tooth, 8 px high, set on the point where the leaning trunk ends.
        c.polygon({{tip - 4, double(foot - height)}, {tip - 1, foot - height - 8.0}, {tip + 1, foot - height - 1.0},
                      {tip + 3, double(foot - height + 2)}},
            silver[5]);
        c.box(middle - 1, foot - 34, 3, 6, bark[1]);  // the hole of a woodpecker
    }
    // A limb has to start on the bent trunk, whose offset grows with the square of the height. For
    // a tree of 82 px that leans -12, a limb at 0.6 of the height starts 12 * 0.36 = 4.3 px to the
    // left.
    const auto limb = [&](double up, double angle, double length, double bend) {
        const double t = up / height;
        bare_bough(c, {middle + lean * t * t, foot - up}, {angle, length, 3, bend}, silver);
    };
    // Heights are shares of the tree, so the limbs stay on trunks of any height, but their lengths
    // are fixed. They alternate between the sides. A whole tree ends in one more limb at its tip,
    // where a broken one has its splinters.
    limb(height * 0.48, 0.5, 24, 0.6);
    limb(height * 0.6, 2.7, 27, -0.7);
    limb(height * 0.78, 0.7, 20, 0.5);
    limb(height * 0.86, 2.4, 20, -0.5);
    if (!is_broken)
        limb(height - 2, 1.4, 20, 0.2);
    c.outline(pine[0]);
    sink_into_the_dark(c, 0.7, 0.65);
}

// Mist lies in the hollow in thin, level streaks, which tear at their ends. One sees the dark of the wood between them.
void bank_of_mist(canvas& c)
{
    constexpr rgba cool = mix(mist, wool[4], 0.5), thin = mix(pine[1], cool, 0.2), thick = mix(pine[1], cool, 0.36);
    constexpr double half_width = 36, half_height = 13;
    // Streaks come from noise stretched to hills of about 18 by 3 px. The distance from the middle
    // is taken off it: there a value of 0.2 is enough for thin mist, but at the border it takes
    // 0.7, so streaks break up towards the ends.
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double out = std::hypot((x - middle) / half_width, (y - foot + 15) / half_height);
        const double streak = hills(x / 9.0, y / 1.6, 2, c.seed()) - 0.5 * out * out;
        return out > 1 || streak < 0.2 ? clear : streak < 0.42 ? thin : thick;
    });
}

// Four fronds, two to each side. `way` gives direction and reach, and the longer ones droop more:
// a full one peaks 4.8 px up and ends at 3.2, one of 0.5 ends at 5.6. The darker pixel below each
// point gives thickness and closes gaps on the steep start. Fronds to the left are lighter.
void fern(canvas& c, double x, double y, double light)
{
    for (const double way : {-1.0, 1.0, -0.55, 0.5})
        for (double t = 0; t <= 1; t += 0.08) {
            const int i = int(x + 8 * way * t), j = int(y - 8 * (1.9 * t - (0.9 + 0.6 * std::abs(way)) * t * t));
            c.set(i, j, leaves_in_the_sun.at(light - 0.12 * way));
            c.set(i, j + 1, leaves_in_the_sun.at(light - 0.28 - 0.1 * way));
        }
}

// A giant has fallen long ago. Moss lies on its back, and ferns hide the break.
void fallen_giant(canvas& c)
{
    constexpr int reach = 31;
    constexpr ramp rotten = faded(bark, moss, 0.25);
    // This dimmer row stands behind the trunk and must come first; the brighter one at the end
    // grows in front of it.
    for (int i = 0; i < 7; ++i)
        fern(c, middle - 27 + 9 * i, foot - 18 + c.random(-2, 2), 0.34);
    // The trunk tapers from 13 px at the left to 7 at the right, while its back sinks by about 14
    // px, from 31 above the foot to 17.
    for (int x = -reach; x <= reach; ++x) {
        const int thick = 13 - (x + reach) / 9, top = int(foot - 26 + 0.16 * x + (x + reach) / 14);
        for (int row = 0; row < thick; ++row) {
            // The top row has moss everywhere, because noise is never negative; elsewhere moss
            // hangs down as far as seven rows.
            const bool has_moss = row < 1 + 6 * hills(x, 0, 8, c.seed());
            // Lit back to dark belly: of 13 rows, two get step 4, four step 3, five step 2 and two
            // step 1. Moss is one step darker, which stays in the ramp because the lowest step is
            // 1.
            const int step = row < 2 ? 4 : row < thick / 2 ? 3 : row < thick - 2 ? 2 : 1;
            c.set(int(middle) + x, top + row, has_moss ? leaves_in_the_sun[step - 1] : rotten[step]);
        }
    }
    // The broken end covers the trunk's first columns. Its height of 24.5 is the middle of the 13
    // rows there.
    c.disk(middle - reach, foot - 24.5, 4, 7, rotten[4]);
    c.disk(middle - reach, foot - 24.5, 2, 4, rotten[2]);
    for (int i = 0; i < 6; ++i)
        fern(c, middle - 20 + 10 * i + c.random(-2, 2), foot - 8 + c.random(-2, 2), 0.55);
}

// Birches have grown up where an old tree fell, and the light falls on them.
struct birch_tree {
    double x;
    int height;
    double lean;
};
// Trees are drawn in the order of the list, so the last stands in front. Their trunks end 3 px
// above the foot, among the ferns drawn afterwards.
void birches(canvas& c, std::initializer_list<birch_tree> trees)
{
    constexpr ramp trunks = faded(stone, linen, 0.5), leaves = faded(moss, birch, 0.45);
    for (const birch_tree& tree : trees) {
        const double x = middle + tree.x, height = tree.height;
        c.layer(pine[0], [&](canvas& layer) {
            trunk(layer, x, foot - 3, foot - tree.height, 3, tree.lean, trunks, 3, 6);
            for (int up = 7; up < tree.height - 8; up += layer.random_whole(5, 10))
                layer.box(int(x + tree.lean * up * up / (height * height)) - layer.random_whole(0, 1), foot - up, 2, 1, bark[0]);
            std::vector<clump> clumps;
            for (int i = 0; i < 7; ++i) {
                // The clumps climb from half the height to just above the tip, swinging left and
                // right and shrinking from 8.5 to 4.3 px. They follow the bend of the trunk, as
                // the dark marks on the bark do.
                const double up = 0.5 + 0.085 * i, wide = 8.5 - 0.7 * i;
                clumps.push_back(
                    {x + tree.lean * up * up + (i % 2 ? 1 : -1) * wide * 0.5, foot - height * up, wide, wide * 0.66});
            }
            full_crown(layer, clumps, leaves, 0.1, 0.84);
        });
    }
    for (int i = 0; i < 9; ++i)
        fern(c, middle - 28 + 7 * i, foot - c.random(0, 5), 0.7 - 0.04 * i);
    c.outline(pine[0]);
    sink_into_the_dark(c, 0.75, 0.5);
}

// From here on the pictures stand on their own pair of coordinates; don't mix them with `middle`
// and `foot` above.
constexpr int centre = wood_plant_middle, ground = wood_plant_foot;

// Hangs over the front of a cliff in strands of different length.
void curtain(canvas& c, const ramp& leaves, int half, int length, rgba blossom)
{
    const int top = ground - 33;
    // Strands hang 3 px apart and get shorter towards the sides. With a length of 30, one in the
    // middle falls 19 to 30 px, one at the very edge 6 to 10.
    for (int x = centre - half; x <= centre + half; x += 3) {
        const double aside = std::abs(x - centre) / double(half);
        const int down = int(length * (1 - 0.65 * aside * aside) * c.random(0.65, 1.0));
        for (int y = 0; y < down; y += 2) {
            // Light falls from 0.85 at the top by up to 0.55 further down, and the left is lighter
            // than the right.
            const double light = 0.85 - 0.55 * y / length - 0.12 * (x - centre) / half + c.random(-0.12, 0.12);
            const int shift = c.random_whole(-1, 1);
            c.box(x + shift, top + y, 3, 2, leaves.at(light));
            c.box(x + shift + 1, top + y + 2, 2, 1, leaves.at(light - 0.3));
            // A blossom without alpha means none, and then no random number is drawn for it.
            if (blossom.a && c.random() < 0.16)
                c.box(x + shift, top + y, 2, 2, blossom);
        }
    }
    // Comes last to hide where the strands begin, under a ragged tuft.
    foliage(
        c, {{centre + half * 0.5, top + 1.0, half * 0.7, 4}, {centre - half * 0.4, top + 0.0, half * 0.8, 5}}, leaves, 0.2, 0.95);
}

void fallen_trunk(canvas& c)
{
    // The trunk slopes down by 26 px over its 34 columns. Moss takes its two top rows in stretches
    // of three columns; the seed is fixed, so it looks the same on every canvas.
    for (int i = 0; i < 34; ++i) {
        const int x = centre - 17 + i, y = ground - 32 + i * 27 / 34;
        for (int j = 0; j < 6; ++j)
            c.set(x, y + j, j < 2 && speck(i / 3, 0, 5) < 0.6 ? moss[j ? 4 : 5] : bark[j < 2 ? 5 : j < 4 ? 3 : 2]);
    }
    // The cut end sits just past the last column, at the middle of its six rows.
    c.disk(centre + 17, ground - 3, 2.5, 3.5, bark[5]);
    c.disk(centre + 17, ground - 3, 1.2, 2, bark[3]);
    c.line(centre - 6, ground - 22, centre - 2, ground - 33, bark[4], 2);
    c.line(centre + 3, ground - 15, centre + 9, ground - 23, bark[4], 2);
}

void young_birch(canvas& c)
{
    trunk(c, centre, ground, ground - 46, 3, -5, silver, 3, 6);
    for (const int up : {6, 13, 21, 27})
        c.box(centre - 1, ground - up, 2, 1, ink);
    full_crown(c,
        {{centre + 5.0, ground - 24.0, 7, 5}, {centre - 9.0, ground - 29.0, 7, 5}, {centre + 3.0, ground - 36.0, 8, 6},
            {centre - 8.0, ground - 42.0, 8, 6}, {centre - 3.0, ground - 51.0, 7, 6}},
        birch, 0.2, 0.85);
}

// The largest and highest stone comes first, so the smaller ones lie in front of it. The streak of
// moss runs about 0.6 of the size above the middle, inside the stone's 0.72.
void scree(canvas& c)
{
    for (const auto& [x, y, size] :
        {std::array{-3.0, 9.0, 7.0}, {6.0, 6.0, 6.0}, {-11.0, 4.0, 5.0}, {1.0, 3.0, 4.5}, {13.0, 2.5, 3.5}})
        c.layer(stone[0], [&](canvas& rock) {
            rock.ball(centre + x, ground - y, size, size * 0.72, stone, 0.15, 0.75, 0.2);
            rock.line(centre + x - size * 0.6, ground - y - size * 0.55, centre + x + 1, ground - y - size * 0.6, moss[4], 2);
        });
}

}

// Numbers from 13 up, and negative ones, give the second group of birches.
void draw(canvas& c, int frame)
{
    switch (frame) {
    case 0: return mighty_fir(c, 114, 31, 3, 0.08, blue_needles);
    case 1: return mighty_pine(c);
    case 2: return mighty_beech(c);
    case 3: return mighty_fir(c, 108, 27, -5, 0.2, golden_needles);
    case 4: return struck_oak(c);
    case 5: return twin_pine(c);
    case 6: return silver_tree(c, 74, 7, false);
    case 7: return silver_tree(c, 52, -5, true);
    case 8: return silver_tree(c, 82, -12, false);
    case 9: return silver_tree(c, 66, 9, true);
    case 10: return bank_of_mist(c);
    case 11: return fallen_giant(c);
    case 12: return birches(c, {{-17, 76, -6}, {16, 68, 7}, {0, 92, 3}});
    default: return birches(c, {{15, 84, 4}, {-14, 66, -8}, {-1, 72, -3}});
    }
}

// The helpers leave out the outline, so the cases must break, not return, to reach the one at the
// end. Any number outside 0 to 6 gives the stones.
void draw_before_rock(canvas& c, int which)
{
    switch (which) {
    case 0: curtain(c, ivy_leaves, 11, 30, clear); break;
    case 1: curtain(c, leaves_in_the_sun, 8, 25, clear); break;
    case 2: curtain(c, moss, 13, 22, linen[5]); break;
    case 3: fallen_trunk(c); break;
    case 4: young_birch(c); break;
    case 5:
        trunk(c, centre, ground, ground - 12, 3, 0, bark);
        boughs(c, centre, ground - 47, ground - 3, 13, 2, needles_in_the_sun, 0.1);
        break;
    case 6:
        trunk(c, centre, ground, ground - 10, 3, 0, bark);
        boughs(c, centre, ground - 62, ground - 4, 15, -3, needles_in_the_sun, 0.2);
        break;
    default: scree(c); break;
    }
    c.outline(pine[0]);
}

}
