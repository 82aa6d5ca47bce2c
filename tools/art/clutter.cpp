#include "clutter.h"

namespace {

constexpr rgba ground = mix(moss[3], earth[3], 0.5);  // as one sees it from afar

// Blades of two pixels' width stand close together, each with a tip in the light.
void grow_grass(canvas& c, int height)
{
    const canvas bare = c;
    const int foot = c.height() - 1;
    for (int x = 0; x < c.width(); ++x) {
        const double thick = hills(x, 0, 5, c.seed() + 31);
        const int up = int(height * (0.35 + 0.65 * thick) * (0.5 + 0.5 * speck(x / 2, 1, c.seed())) + 0.5);
        if (up < 1 || !(bare.filled(x, foot - 1) || bare.filled(x, foot - 3)))
            continue;
        c.box(x, foot + 1 - up, 1, up, moss[speck(x / 2, 3, c.seed()) < 0.5 ? 2 : 3]);
        if (up > 2 && speck(x, 2, c.seed()) < 0.3)
            c.box(x, foot + 1 - up, 1, 1, moss[4]);
    }
}

}

void recede(canvas& c, double share)
{
    for (int y = 0; y < c.height(); ++y)
        for (int x = 0; x < c.width(); ++x) {
            const rgba there = c.get(x, y);
            const double light = (0.3 * there.r + 0.59 * there.g + 0.11 * there.b) / 255;
            c.tint(x, y, ground, share * (0.6 + light));
        }
}

void sink_in(canvas& c, const ramp& colours, int grass)
{
    c.outline(mix(colours[0], ground, 0.35));
    grow_grass(c, grass);
}
