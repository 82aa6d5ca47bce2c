/*
 * Paints leaves column by column from noise that repeats with the whole stretch, so that pictures
 * of neighbouring cells join without a seam.
 */
#include "fence_growth.h"

#include "growth.h"

#include <algorithm>

void fencing::creepers(canvas& c, int x, int width, int along, int height, std::uint32_t seed)
{
    for (int i = x; i < x + width; ++i) {
        const int at = (along + i) % period;
        const double thick = hills(at, 0, 16, seed, period / 16) + 0.5 * (hills(at, 0, 4, seed + 1, period / 4) - 0.5) - 0.52;
        // A thickness of 0.1 climbs about a third of `height`, and 0.3 all of it; below 0 the top
        // lies under the foot and the column mostly stays bare.
        const int top = foot - int(std::min(1.0, thick * 3.4) * height);
        for (int y = std::max(top, 0); y <= foot; ++y)
            if (const double leaf = speck(at / 2, (y + at / 2 % 2) / 2, seed + 2); leaf < 0.72)
                c.set(i, y, mix(moss[y < top + 2 ? 4 : leaf < 0.3 ? 3 : 2], olive[3], 0.25));
    }
}
