#pragma once

#include "core/geometry.h"

// The frame of a tree in the swamp: one that doesn't hide what stops people. Where every crown would, only a stump is left.
int bog_tree_at(point foot, int frames);
