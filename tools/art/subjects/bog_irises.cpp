// Yellow irises that grow from the banks into the swamp's lakes, with leaves of lilies between them.

#include "album.h"
#include "bog_water.h"
#include "reeds.h"
#include "weathering.h"

#include <vector>

namespace {

constexpr ramp leaves = faded(faded(moss, pine, 0.2), water, 0.06);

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
        // Three thick ones and two single ones (ponds_in_view.cpp).
        {{{20, 18, 6, 9}, {29, 20, 8, 13}, {38, 22, 5, 8}}, {0, 2, 0}, {{19, 25, 2.6}}},
        {{{34, 17, 7, 11}, {23, 20, 7, 9}, {31, 23, 5, 7}}, {1, 0, 0}, {{40, 24, 3}}},
        {{{22, 18, 7, 13}, {33, 19, 6, 8}, {27, 22, 6, 9}}, {1, 0, 0}, {}},
        {{{27, 21, 4, 8}}, {0}, {{35, 24, 2.4}}},
        {{{28, 21, 4, 10}}, {1}, {}},
    };
    const stand& shown = stands[frame];
    for (const auto& [x, y, size] : shown.pads)
        bog_water::lily_pad(c, x, y, size);
    reeds::stand_in_water(c, shown.clumps, leaves);
    for (std::size_t i = 0; i < shown.clumps.size(); ++i)
        blossoms(c, shown.clumps[i], shown.blooms[i]);
}

}

void bog_irises(album& art) { art.draw("s_bog_irises", stand_of_irises); }
