#include "worldgen/ground/swamp/bog_trees.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/wild/overgrowth.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

// What the crowns of `s_tree_swamp` cover with their hanging moss, whichever way they are mirrored. Its last frame is a stump.
constexpr std::array<rectangle, 8> crowns{{{-29, -75, 29, -34}, {-27, -74, 27, -32}, {-15, -73, 15, -32}, {-29, -74, 29, -34},
    {-28, -72, 28, -40}, {-30, -60, 30, -34}, {-31, -75, 31, -35}, {-30, -67, 30, -25}}};
constexpr rectangle trunk{-6, -34, 6, 0}, roots{-15, -13, 15, 0};

bool hides_something(point foot, int frame)
{
    return hides_an_obstacle(foot, crowns[std::size_t(frame)]) || hides_an_obstacle(foot, trunk)
        || hides_an_obstacle(foot, roots);
}

}

int bog_tree_at(point foot, int frames)
{
    const int trees = std::min(frames - 1, int(crowns.size()));
    const int wanted = int(looks_of(cell_at(foot)).whole(0, trees - 1));
    for (int other = 0; other < trees; ++other)
        if (const int frame = (wanted + other) % trees; !hides_something(foot, frame))
            return frame;
    return frames - 1;
}
