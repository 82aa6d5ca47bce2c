/*
 * Draws one plant per call on a canvas whose middle and ground line are fixed. `draw_wood_plant`
 * chooses the painter; small plants, outcrops and the kind before the rock return at once, while
 * the trees go on to an outline and a pass that darkens or mists them towards the foot. That pass
 * also weakens snow marks left in the opacity by the drawing, so that snow and gloom agree.
 */
#include "wood_plants.h"

#include "growth.h"
#include "old_trees.h"
#include "weathering.h"
#include "winter.h"

namespace {

constexpr int middle = wood_plant_middle, foot = wood_plant_foot;

// Bright, since the game darkens each tree by its place.
constexpr ramp needles_in_the_sun{{pine[0], pine[1], mix(pine[2], pine[3], 0.5), mix(pine[3], pine[4], 0.6),
    mix(pine[4], pine[5], 0.6), mix(pine[5], pine[6], 0.5), pine[6]}};
constexpr ramp leaves = faded(needles_in_the_sun, moss, 0.5), withered = faded(rust, khaki, 0.4);
constexpr rgba mist = mix(mix(water[5], lamp[3], 0.4), stone[5], 0.3);

void fir(canvas& c, int height, double slimness, const ramp& colours, double gaps)
{
    // At the largest height, 74, and slimness 1 this is 22, which just fits the 24 px on either
    // side of the middle.
    const double half_width = (3.5 + height * 0.25) * slimness;
    c.box(middle - 1, foot - 4, 3, 4, bark[1]);
    boughs(c, middle, foot - height, foot - 2, half_width, c.random(-0.06, 0.06) * height, colours, gaps);
}

// A leafy tree, whose crown begins at the ground.
void leafy(canvas& c, int height)
{
    const double h = height, wide = 3 + h * 0.12, size = 3.5 + h * 0.11;
    std::vector<clump> clumps;
    // `aside` counts in crown widths from the middle and `up` in tree heights from the ground, so
    // one layout serves all sizes. The random shifts are in pixels and tell more on small trees.
    const auto add = [&](double aside, double up, double part) {
        clumps.push_back(
            {middle + aside * wide + c.random(-1.5, 1.5), foot - h * up + c.random(-1, 1), size * part * 1.1, size * part});
    };
    add(0.9, 0.2, 0.95);
    add(-0.9, 0.22, 1);
    add(0.95, 0.46, 1);
    add(-0.85, 0.5, 1.05);
    add(0.2, 0.4, 0.9);
    add(0.55, 0.7, 0.9);
    add(-0.35, 0.78, 1);
    foliage(c, clumps, leaves, 0.06, 0.78);
}

void fern(canvas& c, double reach, double rise, const ramp& colours)
{
    // The more a frond leans, the lower it ends: with a rise of 11, the outermost climb about 5 px
    // and droop to 3 at the tip, while the innermost end 8 to 9 px up.
    for (const double way : {-0.35, 0.4, -0.75, 0.8, -1.0, 1.0})
        for (double t = 0; t <= 1; t += 0.05) {
            const int x = int(middle + reach * way * t),
                      y = int(foot - rise * (1.2 - 0.35 * std::abs(way)) * (1.9 * t - (0.9 + 0.7 * std::abs(way)) * t * t));
            c.set(x, y, snow_on_leaf(colours.at(0.6 - 0.15 * way), 0.62 - 0.1 * way));
            if (t > 0.25 && x % 2)
                c.set(x, y + 1, snow_on_leaf(colours.at(0.42 - 0.1 * way), 0));
        }
}

void flowers(canvas& c, rgba petals, rgba heart)
{
    for (int i = 0; i < 7; ++i) {
        const int x = middle - 7 + 2 * i + c.random_whole(0, 1), top = foot - c.random_whole(4, 9);
        c.line(x, top, x, foot, moss[i % 2 ? 4 : 3]);
        c.line(x, foot - 1, x + (i % 2 ? 2 : -2), foot - 4, moss[3]);
        if (i % 2 == 0) {
            c.box(x - 1, top, 2, 2, petals);
            c.set(x, top + 1, heart);
        }
    }
}

void small_plant(canvas& c, int which)
{
    // The flowers return before the outline at the end; the other cases get it.
    switch (which) {
    case 0: fern(c, 10, 11, moss); break;
    case 1: fern(c, 8, 8, faded(moss, birch, 0.5)); break;
    case 2:
        foliage(c, {{middle + 5, foot - 3, 5, 3}, {middle - 5, foot - 3, 5, 4}, {middle, foot - 6, 6, 4}}, pine, 0.2, 0.85);
        break;
    case 3: foliage(c, {{middle + 4, foot - 3, 4, 3}, {middle - 3, foot - 4, 5, 4}}, moss, 0.15, 0.8); break;
    case 4: return flowers(c, linen[5], brass[4]);
    case 5: return flowers(c, violet[4], violet[5]);
    case 6:
        c.ball(middle, foot - 2, 7, 4, stone, 0.2, 0.8, 0.2);
        c.ball(middle + 6, foot - 1, 3, 2.4, stone, 0.2, 0.7, 0.2);
        c.line(middle - 4, foot - 5, middle + 2, foot - 5, moss[4]);
        c.line(middle - 5, foot - 4, middle - 2, foot - 4, moss[3]);
        break;
    default: boughs(c, middle, foot - 13, foot - 1, 5, 0, pine, 0.05); break;
    }
    c.outline(pine[0]);
}

// A lump of rock that juts out of a flank, with grass on its ledges.
void outcrop(canvas& c, int which)
{
    const double half = 6 + which, height = 12 + 1.9 * which, summit = c.random(-0.35, 0.35);  // dense_wood.cpp knows the widths
    const auto top_at = [&](int x) {
        const double aside = (x + 0.5 - middle) / half;
        // Dividing by 1 + |summit| keeps the base of the power within 0 and 1, and rounding down
        // to quarters makes terraces. On the largest outcrop, 25.3 high, each terrace drops about
        // 3.9 px.
        const double step = std::floor(4 * std::pow(std::abs(aside - summit) / (1 + std::abs(summit)), 1.7)) / 4;
        return foot - height * (1 - 0.62 * step) + 2 * std::abs(aside - summit) + 4 * hills(x, 0, 5, c.seed());
    };
    c.each(int(middle - half), 0, int(2 * half), c.height(), [&](int x, int y) {
        const double top = top_at(x), aside = (x + 0.5 - middle) / half;
        if (y < top || y > foot - 2.5 * aside * aside + speck(x / 2, 0, c.seed()))
            return clear;
        const facet slab = facet_at(x + 2 * hills(x, y, 6, c.seed() + 1), y, 13, 15, c.seed() + 2);
        // The light falls by 0.12 a pixel, so snow thins inwards: 1 px below the top gives 0.78
        // and mark 5, 3 px gives 0.54 and mark 3.
        if (y < top + 2 + 2 * speck(x / 2, 1, c.seed()))
            return snow_on_leaf(moss[y < top + 1 ? 4 : 3], 0.9 - 0.12 * (y - top));
        if (slab.edge < 0.06)
            return stone[1];
        const double slope = slab.dy + 0.5 * slab.dx;
        if (slope < -0.3 && speck(x / 2, y / 2, c.seed() + 3) < 0.12)
            return moss[3];
        // The sum stays between about 0.1 and 5.3, so the index runs from 0 to 5. The left flank
        // and upper faces come out lighter, and the rows at the foot one tone darker.
        return stone[int(2.9 - 0.9 * aside + (slope < -0.15 ? 1 : slope > 0.25 ? -0.9 : 0) + 0.5 * slab.tone - (y > foot - 3))];
    });
    c.outline(stone[0]);
}

}

void draw_wood_plant(canvas& c, wood_plant kind, int size)
{
    const int height = 18 + 8 * size;
    switch (kind) {
    case wood_plant::broad_fir: fir(c, height, 1, needles_in_the_sun, 0.08); break;
    case wood_plant::slim_fir: fir(c, height, 0.78, needles_in_the_sun, 0.16); break;
    case wood_plant::leafy_tree: leafy(c, height); break;
    case wood_plant::withered_fir: fir(c, height, 0.85, withered, 0.3); break;
    case wood_plant::misty_fir: fir(c, height, 0.95, needles_in_the_sun, 0.1); break;
    case wood_plant::small_plant: return small_plant(c, size);
    case wood_plant::outcrop: return outcrop(c, size);
    case wood_plant::before_rock: return old_trees::draw_before_rock(c, size);
    }
    // The outline comes before the loop, so that gloom and mist cover it too.
    c.outline(pine[0]);
    const bool in_mist = kind == wood_plant::misty_fir;
    for (int y = foot - height; y < c.height(); ++y) {
        // Runs from 0 at the tip to 1 at the foot: at 0.6 a tree is darkened by 0.39, or misted by
        // 0.33.
        const double down = double(y - foot + height) / height;
        const double share = in_mist ? std::clamp((down - 0.3) * 1.1, 0.0, 0.55) : std::clamp((down - 0.3) * 1.3, 0.0, 0.7);
        for (int x = 0; x < c.width(); ++x) {
            const bool is_between_streaks = in_mist && hills(x / 7.0, y / 1.6, 2, 17) < 0.45;
            c.tint(x, y, in_mist ? mist : pine[0], is_between_streaks ? 0.5 * share : share);
            // The mark is read back from the opacity, which the tint must therefore leave as it
            // is. Shares above 0.5, reached about 0.68 of the way down a dark tree, turn snow into
            // frost.
            shade_snow(c, x, y, share);
        }
    }
}
