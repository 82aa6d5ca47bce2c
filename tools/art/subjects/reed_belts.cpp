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
        // three large ones and two small ones, see ponds_in_view.cpp
        {{16, 18, 5, 14}, {36, 19, 7, 17}, {25, 23, 5, 11}, {49, 23, 4, 9}, {8, 23, 3, 9}},
        {{14, 19, 6, 16}, {44, 18, 5, 12}, {30, 21, 7, 18}, {47, 24, 4, 9}},
        {{41, 18, 6, 15}, {18, 20, 7, 18}, {32, 23, 5, 11}, {49, 23, 4, 9}, {7, 24, 3, 8}},
        {{23, 21, 5, 14}, {34, 23, 4, 9}},
        {{29, 22, 5, 12}},
    };
    reeds::stand_in_water(c, belts[frame], blades, &plumes);
}

}

void reed_belts(album& art) { art.draw("s_pond_reed_belt", belt); }
