#pragma once
// Trees of a kind stand together. It only changes how a map looks.

#include "core/geometry.h"

// Takes any living frame of `s_tree` and returns the one that grows at the place: a tree of the same age, mostly of the kind of
// its stand.
int tree_of_stand(int frame, point place);
