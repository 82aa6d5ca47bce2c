#pragma once
// The frames of `s_floor_petals`: rings below trees, then drifts in the open, from the largest to the smallest.

namespace fallen_petals {

constexpr int below_trees = 2, drifts = 3;

}
