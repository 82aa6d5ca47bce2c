#pragma once
// Which picture a wreck, heap of rubble or dead tree shows, once its look is known (`scenery_looks.h`).

#include "core/geometry.h"
#include "engine/graphics/sprites.h"

// The frame of scattered scenery whose picture begins at a place, if it is one of `variants` when it is whole. Neighbours share
// their look and what grows over them, so that heaps, brambles, reeds and calm stretches take turns.
int frame_of_scenery_at(point left_foot, sprite_id sprite, int variant, int variants);

// The frame of `s_tree_dead` that shows high grass in a meadow, in place of a living tree that would have `frame`. Before fire,
// gas and rocks, it is a stump.
int frame_of_high_grass(point foot, int frame, int variants);
