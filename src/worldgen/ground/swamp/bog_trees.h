#pragma once

#include "core/geometry.h"

// The last frame of `s_tree_swamp` is a stump. No tree begins as one: only `bog_tree_at` chooses it.
constexpr int bog_stumps = 1;

// The frame of a tree in the swamp: its own, or the next one that leaves in view what stops people. Where every crown would hide
// that, only a stump is left.
int bog_tree_at(point foot, int own, int frames);
