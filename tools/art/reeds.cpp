/*
 * Draws clumps of long blades in water, with their shadows, broken reflections and glints at the
 * foot. Reflections are drawn for the whole list before the first stem, and stems then follow the
 * order of the list, so later clumps cover earlier ones. A clump's `half` must be above 0, as
 * positions across it are divided by it.
 */
#include "reeds.h"

#include "pond.h"
#include "weathering.h"

#include <algorithm>

using namespace reeds;

namespace {

constexpr rgba shaded_water = with_alpha(mix(pond::deepest, moss[1], 0.3), 190),
               lit_water = with_alpha(mix(water[6], lamp[4], 0.4), 170),
               in_the_water = with_alpha(mix(pond::deepest, moss[2], 0.5), 200);

// Below its foot, a clump stands on its head, cut up by the ripples.
void draw_mirrored(canvas& c, const clump& one)
{
    c.disk(one.x, one.foot + 1, one.half + 2.5, 2.4, shaded_water);
    for (int x = int(one.x - one.half); x <= one.x + one.half; ++x) {
        // Before the speck shortens it, the reflection is half as long as the clump is tall in the
        // middle, and a fifth at the sides.
        const double aside = (x - one.x) / one.half, deep = one.tall * 0.5 * (1 - 0.6 * aside * aside) * speck(x, 4, c.seed());
        for (int y = int(one.foot); y < one.foot + deep; ++y)
            if ((y - int(one.foot)) % 3 != 2)
                c.set(x, y, in_the_water);
    }
}

// Dark stems behind, and light ones before them that bend outwards.
void draw_stems(canvas& c, const clump& one, const ramp& blades, const ramp* plumes)
{
    constexpr double wind = 0.13;
    constexpr int rows = 3;
    for (int row = 0; row < rows; ++row)
        for (double x = -one.half + row % 2; x <= one.half; x += row ? 2 : 1) {
            // The three rows of stems start at foot - 2, foot and foot + 2 in the middle but close
            // up to 1 px apart at the sides, so the clump stands on a rounded base.
            const double aside = x / one.half, foot = one.foot - 1 + row + (row - 1) * (1 - std::abs(aside));
            const double tall = one.tall * (1 - 0.4 * aside * aside) * (1 - 0.16 * row) * c.random(0.66, 1.12);
            // Wind outweighs the spread: the tip leans by 0.31 of the height at the right side,
            // and by -0.05 at the left.
            const double root = one.x + x, tip = root + tall * (wind + 0.18 * aside);
            const int light = row + (aside < -0.1);
            c.line(root, foot, tip, foot - tall, blades[1 + std::min(light, 2)]);
            if (row)
                c.line((root + tip) / 2, foot - tall * 0.5, tip, foot - tall, blades[std::min(2 + light, 5)]);
            else if (plumes && c.random() < 0.22)
                c.box(int(tip), int(foot - tall) - 1, 1, 3, (*plumes)[aside < 0.2 ? 4 : 3]);
        }
    for (int x = int(one.x - one.half) - 1; x <= one.x + one.half + 1; ++x)
        if (speck(x / 3, int(one.foot), 7) < 0.6)
            c.set(x, int(one.foot) + 2, lit_water);
}

}

void reeds::stand_in_water(canvas& c, const std::vector<clump>& clumps, const ramp& blades, const ramp* plumes)
{
    // In a single loop, the shadow and reflection of a near clump would be painted over the stems
    // of one behind it.
    for (const clump& one : clumps)
        draw_mirrored(c, one);
    for (const clump& one : clumps)
        draw_stems(c, one, blades, plumes);
}
