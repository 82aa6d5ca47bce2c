// Belts of reeds that grow from the banks into lakes, in clumps between which one sees the water. The wind leans all of them the
// same way.

#include "album.h"
#include "reeds.h"
#include "weathering.h"

#include <vector>

namespace {

constexpr ramp blades = faded(faded(moss, olive, 0.35), birch, 0.25), plumes = faded(khaki, brass, 0.25);

void belt(canvas& c, int frame)
{
    static const std::vector<reeds::clump> belts[] = {
        // Three thick ones and two single ones (ponds_in_view.cpp).
        {{20, 18, 6, 14}, {31, 20, 9, 17}, {24, 23, 5, 10}},
        {{35, 18, 7, 15}, {24, 20, 8, 18}, {33, 23, 5, 9}},
        {{23, 18, 7, 16}, {34, 20, 7, 13}, {27, 23, 6, 10}},
        {{27, 21, 4, 13}},
        {{29, 22, 4, 10}},
    };
    reeds::stand_in_water(c, belts[frame], blades, &plumes);
}

}

void reed_belts(album& art) { art.draw("s_pond_reed_belt", belt); }
