/*
 * Colours a swamp pool from one number for each pixel, which grows from its middle to its bank,
 * and sets plants and a frog on it. The painter asks the pool for that number, raises it near the
 * edge of the picture, and then goes through bands from moss over sand to open water. Plants and
 * frog know nothing of the pool: they lie wherever the caller puts them, so the water has to be
 * painted before them.
 */
#include "bog_water.h"

#include "weathering.h"

namespace bog_water {

namespace {

constexpr rgba wet_moss = mix(moss[2], pine[2], 0.5), far_bank = mix(moss[1], bark[1], 0.5);
constexpr rgba sand = mix(mix(khaki[3], brass[3], 0.35), moss[4], 0.35), damp_sand = mix(sand, moss[3], 0.45),
               pebble = mix(stone[5], sand, 0.35);
constexpr rgba shoal = mix(sand, lamp[4], 0.4), deep = mix(mix(lamp[2], lamp[3], 0.4), sand, 0.1),
               sky = mix(mix(lamp[4], lamp[3], 0.45), blue[4], 0.12), cloud = mix(lamp[5], lamp[4], 0.25);
constexpr ramp leaves = faded(faded(moss, birch, 0.45), pine, 0.2);

}

double pool::out(double i, double j) const
{
    const double large = std::hypot((i - x) / rx, (j - y) / ry);
    const double small = std::hypot((i - x - side * 0.62 * rx) / (0.58 * rx), (j - y - 0.5 * ry) / (0.62 * ry));
    // Where both ovals are equally far, up to 0.132 is taken off: a point at 1.1 from each comes
    // to 0.968 and so lies in the water, which fills the notch between them.
    const double joined = std::min(large, small) - 0.22 * std::max(0.0, 0.6 - std::abs(large - small));
    return joined + 0.3 * (hills(i, 1.5 * j, 11, seed) - 0.5) + 0.1 * (hills(i, 1.5 * j, 4, seed + 1) - 0.5);
}

void paint(canvas& c, const pool& p)
{
    constexpr double margin = 10, steepness = 0.035;  // where the bank bends away from the edge of the picture
    const double bank = 3 / p.ry;
    const auto out = [&](int x, int y) {
        const int to_the_edge = std::min(std::min(x, c.width() - 1 - x), std::min(y, c.height() - 1 - y));
        // Adds 0.35 in the outermost pixels and nothing from 10 pixels inwards, so a pool too
        // large for the canvas still tends to close before its edge.
        return p.out(x, y) + steepness * std::max(0.0, margin - to_the_edge);
    };
    c.each(0, 0, c.width(), c.height(), [&](int x, int y) {
        const double here = out(x, y);
        if (here > 1)  // moss hangs over the bank in tongues of uneven length
            return here < 1 + bank * (2 * hills(x, 1.5 * y, 7, p.seed + 2) - 0.25) ? wet_moss : clear;
        // Water whose pixel two rows higher is already land lies right below the far bank and
        // takes its dark colour, before any band of depth is considered.
        if (out(x, y - 2) > 1)
            return far_bank;
        const double shallow = here + 0.26 * (hills(x, 1.7 * y, 9, p.seed + 3) - 0.5);
        if (shallow > 0.87)
            return speck(x / 2, y, p.seed + 4) > 0.9 ? pebble : here > 0.95 ? damp_sand : sand;
        if (shallow > 0.68)
            return speck(x / 2, y, p.seed + 4) > 0.92 ? mix(pebble, shoal, 0.4) : shoal;
        const double streak = hills(x * 0.2, y, 2.4, p.seed + 5) - 0.5, light = 0.5 + 0.4 * (y - p.y) / p.ry + streak;
        return light > 0.86 ? cloud : light > 0.5 ? sky : light > 0.28 ? mix(deep, sky, 0.45) : deep;
    });
}

void lily_pad(canvas& c, double x, double y, double size)
{
    c.disk(x + 0.5, y + 1, size, size * 0.55, with_alpha(deep, 200));
    c.disk(x, y, size, size * 0.55, leaves[4]);
    c.box(int(x - size * 0.6), int(y - size * 0.4), int(size), 1, leaves[5]);
    if (size > 2.4)
        c.box(int(x + size * 0.3), int(y), int(size * 0.7), 1, deep);
}

void water_lily(canvas& c, double x, double y, bool is_rosy)
{
    const rgba petals = is_rosy ? mix(flesh[5], violet[5], 0.25) : linen[5];
    c.disk(x, y, 3.4, 1.9, mix(petals, deep, 0.35));
    c.disk(x, y - 0.8, 2.9, 1.6, petals);
    c.box(int(x) - 1, int(y) - 3, 2, 2, linen[6]);
    c.box(int(x) - 1, int(y) - 1, 2, 1, brass[5]);
}

void frog(canvas& c, int x, int y)
{
    const legend colours{{"g", mix(rot[4], birch[5], 0.3)}, {"d", mix(rot[2], moss[2], 0.4)}, {"l", mix(rot[5], birch[6], 0.3)}};
    c.draw(picture(colours, R"(
.l..l.
.#gg#.
dglggd
dggggd
.d..d.
)"),
        x - 3, y - 4);
}

void reed_mace(canvas& c, double x, double foot, int stems, double tall)
{
    constexpr rgba in_the_water = with_alpha(mix(lamp[1], moss[2], 0.4), 170);
    for (int i = 0; i < stems; ++i) {
        // Three stems stand at -3.4, 0 and 3.4 from `x` before the jitter, and 0, 2 and 1 rows
        // below `foot`. The order of the random calls decides the picture, so a call added between
        // them changes all that follow.
        const int root = int(x + 3.4 * (i - (stems - 1) / 2.0) + c.random(-0.8, 0.8)), base = int(foot) + i * 2 % 3;
        const int high = int(tall * c.random(0.7, 1)), lean = c.random_whole(-1, 2);
        c.line(root, base + 1, root - lean, base + high / 2.0, in_the_water);
        c.box(root - 1, base + 1, 3, 1, cloud);
        c.line(root, base, root + lean, base - high, leaves[3]);
        c.line(root + 1, base, root + 3, base - high * 0.6, leaves[4]);
        c.box(root + lean, base - high - 1, 2, 5, leather[2]);
        c.box(root + lean, base - high - 1, 1, 4, leather[4]);
    }
}

}
