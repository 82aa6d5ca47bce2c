#include "worldgen/ground/swamp/bog_trees.h"

#include "engine/space/collision.h"
#include "world/families.h"

#include <algorithm>
#include <array>

namespace {

// What a frame of `s_tree_swamp` covers, whichever way it is mirrored: its leaves without the moss that hangs from them, and its
// trunk down to the roots. One sees through both, and between twin stems.
struct tree_shape {
    rectangle leaves;
    double half_trunk;
};
constexpr std::array<tree_shape, 8> tree_shapes{
    {{{-28, -74, 28, -46}, 5}, {{-28, -74, 28, -40}, 5}, {{-23, -74, 23, -30}, 4}, {{-27, -74, 27, -41}, 5},
        {{-28, -74, 28, -44}, 5}, {{-29, -62, 29, -41}, 0}, {{-29, -74, 29, -44}, 7}, {{-28, -66, 28, -32}, 6}}};

double common_area(const rectangle& one, const rectangle& other)
{
    const double wide = std::min(one.right, other.right) - std::max(one.left, other.left),
                 high = std::min(one.bottom, other.bottom) - std::max(one.top, other.top);
    return std::max(wide, 0.0) * std::max(high, 0.0);
}

// Would more than half of a rock, a hut or whatever else stops people lie behind the tree?
bool hides_something(point foot, const tree_shape& tree)
{
    constexpr double most = 0.5, roots_from = -12;
    const rectangle& leaves = tree.leaves;
    const rectangle trunk{-tree.half_trunk, leaves.bottom, tree.half_trunk, roots_from};
    static hit_list solids;
    hits_in_rectangle({foot.x + leaves.left, foot.y + leaves.top, foot.x + leaves.right, foot.y + roots_from}, family::solid,
        solids, {.seen = who::asleep_too});
    return std::ranges::any_of(solids, [&](const hit& one) {
        const rectangle box = one.object->bounding_box(),
                        seen_from_foot{box.left - foot.x, box.top - foot.y, box.right - foot.x, box.bottom - foot.y};
        const double hidden = common_area(leaves, seen_from_foot) + common_area(trunk, seen_from_foot);
        return one.object->kind() != family::solid && hidden > most * box.width() * box.height();
    });
}

}

int bog_trees_among(int frames)
{
    constexpr int own_trees = int(tree_shapes.size()), stumps = 1;
    return frames == own_trees + stumps ? own_trees : frames;
}

int bog_tree_at(point foot, int own, int frames)
{
    const int trees = bog_trees_among(frames);
    if (trees == frames)  // a mod's picture, whose shapes nobody knows
        return own;
    for (int other = 0; other < trees; ++other)
        if (const int frame = (own + other) % trees; !hides_something(foot, tree_shapes[std::size_t(frame)]))
            return frame;
    return frames - 1;
}
