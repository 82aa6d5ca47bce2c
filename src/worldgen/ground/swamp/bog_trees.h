#pragma once

#include "core/geometry.h"

// How many frames of `s_tree_swamp` a tree can begin with. The last one of the game's own picture is a stump, which only
// `bog_tree_at` chooses; a mod's picture has nothing but trees.
int bog_trees_among(int frames);

// The frame of a tree in the swamp: its own, or the next one that leaves in view what stops people. Where every crown would hide
// that, only a stump is left.
int bog_tree_at(point foot, int own, int frames);
