// A pylon that has fallen into a meadow between the works, seen from above. It lies flat, so that one walks over it.

#include "album.h"
#include "noise.h"
#include "palette.h"

#include <array>
#include <cmath>

namespace fallen_pylon {

namespace {

constexpr rgba lit = mix(mix(steel[5], linen[4], 0.3), rust[5], 0.16), iron = mix(steel[3], rust[3], 0.45),
               under = mix(gunmetal[1], moss[1], 0.4);
// In pixels: the pylon lies along row `axis`, its feet at column `foot` and its tip at `top`. Both
// slopes of half_width_at give 10.2 at column 60, so the outline has no step there; it shrinks
// from 21 at the feet to about 2.1 at the tip.
constexpr double axis = 34, foot = 6, top = 184;

// Half its width, from its four feet to its tip.
double half_width_at(double x) { return x < 60 ? 21 - (x - foot) * 0.2 : std::max(2.0, 10.2 - (x - 60) * 0.065); }

// Shadow, then iron a pixel below the edge, then a thin lit line: each layer covers part of the
// one before, so their order matters.
void bar(canvas& c, double x0, double y0, double x1, double y1, int thick)
{
    c.line(x0 + 1, y0 + 2, x1 + 1, y1 + 2, under, thick);
    c.line(x0, y0 + 1, x1, y1 + 1, iron, thick);
    c.line(x0, y0, x1, y1, lit, 1);
}

void brace(canvas& c, double from, double to)
{
    // Side -1 runs up to the right and side 1 down. The latter is brighter and comes second, so it
    // passes over the other where they cross.
    for (const int side : {-1, 1}) {
        const double y0 = axis - side * half_width_at(from), y1 = axis + side * half_width_at(to);
        c.line(from, y0 + 1, to, y1 + 1, under);
        c.line(from, y0, to, y1, mix(iron, lit, side > 0 ? 0.75 : 0.4));
    }
    c.line(to, axis - half_width_at(to), to, axis + half_width_at(to), iron);
}

// Its insulators still hang on it, and a torn cable leads away from each.
void cross_arm(canvas& c, double x, double reach)
{
    for (const int side : {-1, 1}) {
        const double tip = axis + side * reach;
        bar(c, x - 6, axis + side * half_width_at(x - 6), x, tip, 2);
        bar(c, x + 6, axis + side * half_width_at(x + 6), x, tip, 2);
        // Discs start at x + 2, x + 5 and x + 8 and are two wide, so the cable, which begins at x
        // + 11, stays just clear of them.
        for (int disc = 0; disc < 3; ++disc) {
            c.box(int(x) + 2 + 3 * disc, int(tip) - 1, 2, 4, mix(water[5], linen[4], 0.2));
            c.box(int(x) + 2 + 3 * disc, int(tip) - 1, 2, 1, mix(water[6], linen[5], 0.3));
        }
        for (int along = 0; along < 34; ++along)
            c.set(int(x) + 11 + along, int(tip + 3 * std::sin(along / 7.0 + x) + 1), under);
    }
}

void grass_over(canvas& c)
{
    for (int x = 0; x < c.width(); x += 2) {
        const int y = int(axis + (speck(x, 3, 71) * 2 - 1) * (half_width_at(x) + 5)), tall = 3 + int(4 * speck(x, 5, 72));
        if (hills(x, 0, 14, 73) < 0.5)
            continue;
        c.box(x, y - tall, 1, tall, moss[4]);
        c.set(x, y - tall, moss[5]);
        c.box(x + 1, y - tall + 2, 1, tall - 2, moss[3]);
    }
}

void pylon(canvas& c)
{
    c.each(int(foot), 0, int(top - foot), c.height(), [&](int x, int y) {  // high grass has grown through it
        // With hills at 0.5, column 60 gives 10.2 + 3 + 1.5 = 14.7 less the distance from the
        // axis, so the grass ends 12.7 px out.
        const double inside = half_width_at(x) + 3 - std::abs(y - axis) + 3 * hills(x, y, 5, 74);
        constexpr rgba grass = mix(moss[3], birch[3], 0.45);
        return inside < 2 || hills(x, y, 4, 75) < 0.4 ? clear : hills(x, y, 4, 75) > 0.6 ? grass : mix(grass, moss[2], 0.35);
    });
    // The joint at 60 keeps a brace from straddling the bend in the legs.
    constexpr std::array<double, 11> joints{foot, 24, 42, 60, 76, 92, 107, 122, 137, 152, 168};
    for (std::size_t at = 1; at < joints.size(); ++at)
        brace(c, joints[at - 1], joints[at]);
    for (const int side : {-1, 1}) {
        bar(c, foot, axis + side * half_width_at(foot), 60, axis + side * half_width_at(60), 3);
        bar(c, 60, axis + side * half_width_at(60), top, axis + side * half_width_at(top), 3);
        c.box(1, int(axis + side * half_width_at(foot)) - 3, 7, 7, stone[3]);  // of the concrete that it stood in
        c.box(1, int(axis + side * half_width_at(foot)) - 3, 7, 1, stone[5]);
    }
    cross_arm(c, 108, 27);
    cross_arm(c, 134, 22);
    cross_arm(c, 160, 16);
    // Comes last, so that blades stand in front of the steel.
    grass_over(c);
}

}

void draw(album& art)
{
    art.draw("s_floor_pylon", [](canvas& c, int) { pylon(c); });
}

}
