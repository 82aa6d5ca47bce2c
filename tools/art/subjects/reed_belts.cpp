// Belts of reeds that stand in lakes, in clumps between which one sees the water. The wind leans all of them the same way.

#include "album.h"
#include "reeds.h"
#include "weathering.h"

#include <vector>

namespace {

constexpr ramp blades = faded(faded(moss, olive, 0.35), birch, 0.25), plumes = faded(khaki, brass, 0.25);

void belt(canvas& c, int frame)
{
    static const std::vector<reeds::clump> belts[] = {
        // Three large ones and two small ones (ponds_in_view.cpp).
        {{14, 18, 6, 14}, {38, 19, 9, 17}, {26, 24, 5, 10}},
        {{11, 19, 5, 15}, {31, 20, 9, 18}, {48, 23, 5, 9}},
        {{43, 18, 7, 15}, {18, 20, 9, 18}, {32, 24, 4, 9}},
        {{23, 21, 5, 14}, {34, 23, 4, 9}},
        {{29, 22, 5, 12}},
    };
    reeds::stand_in_water(c, belts[frame], blades, &plumes);
}

}

void reed_belts(album& art) { art.draw("s_pond_reed_belt", belt); }
