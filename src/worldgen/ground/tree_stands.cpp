#include "worldgen/ground/tree_stands.h"

#include "worldgen/ground/blight.h"

#include <array>

using namespace worldgen;

namespace {

// The frames of `s_tree`: eight old trees, then young ones, of which every four have the same order of kinds.
constexpr int old_trees = 8, order = 4;
struct kind_of_tree {
    std::array<int, 3> old;
    std::array<int, 2> young;  // places in the order
};
constexpr kind_of_tree spruces{{0, 1, 2}, {0, 3}}, pines{{3, 4, 4}, {2, 2}}, broadleaves{{5, 6, 7}, {1, 1}};

const kind_of_tree* kind_in(stand where)
{
    switch (where) {
    case stand::spruces: return &spruces;
    case stand::pines: return &pines;
    case stand::broadleaves: return &broadleaves;
    case stand::mixed: break;
    }
    return nullptr;
}

}

int tree_of_stand(int frame, point place)
{
    const kind_of_tree* kind = kind_in(stand_at(place));
    const bool is_a_stranger = frame % 7 == 3;
    if (!kind || is_a_stranger)
        return frame;
    if (frame < old_trees)
        return kind->old[std::size_t(frame) % kind->old.size()];
    return frame - frame % order + kind->young[std::size_t(frame) % kind->young.size()];
}
