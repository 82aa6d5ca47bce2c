// Yellow irises that stand in the swamp's lakes, before the banks, with lilies between them.

#include "album.h"
#include "bog_water.h"
#include "reeds.h"
#include "weathering.h"

#include <vector>

namespace {

constexpr ramp leaves = faded(faded(moss, pine, 0.35), water, 0.12);

// On stalks, the highest of which rise above the leaves.
void blossoms(canvas& c, const reeds::clump& below, int count)
{
    for (int i = 0; i < count; ++i) {
        const int x = int(below.x + 6 * (i - (count - 1) / 2.0) + 2),
                  y = int(below.foot - below.tall - 2 + 7 * speck(x, i, c.seed()));
        c.line(x, y + 2, below.x, below.foot - 3, leaves[3]);
        c.box(x - 1, y, 4, 2, brass[4]);
        c.box(x, y - 1, 2, 2, brass[5]);
        c.set(x + 1, y + 1, rust[3]);
    }
}

struct pad {
    double x, y, size;
};

struct stand {
    std::vector<reeds::clump> clumps;
    std::vector<int> blooms;  // of each clump
    std::vector<pad> pads;
};

void stand_of_irises(canvas& c, int frame)
{
    static const stand stands[] = {
        // Three large ones and two small ones (ponds_in_view.cpp).
        {{{17, 18, 9, 13}, {40, 21, 6, 8}}, {3, 0}, {{29, 25, 3}, {50, 25, 2.4}}},
        {{{36, 19, 8, 10}, {17, 22, 5, 7}}, {1, 0}, {{24, 26, 3.4}, {48, 23, 2.4}, {35, 27, 2.4}}},
        {{{34, 18, 9, 14}, {15, 20, 6, 9}}, {2, 0}, {{24, 25, 3}, {48, 24, 2.4}}},
        {{{26, 21, 6, 8}}, {0}, {{37, 24, 2.4}}},
        {{{28, 21, 5, 10}}, {1}, {{37, 23, 2.4}}},
    };
    const stand& shown = stands[frame];
    for (const auto& [x, y, size] : shown.pads)
        bog_water::lily_pad(c, x, y, size);
    reeds::stand_in_water(c, shown.clumps, leaves);
    for (std::size_t i = 0; i < shown.clumps.size(); ++i)
        blossoms(c, shown.clumps[i], shown.blooms[i]);
    if (frame == 1)
        bog_water::water_lily(c, 25, 25, false);
}

}

void bog_irises(album& art) { art.draw("s_bog_irises", stand_of_irises); }
