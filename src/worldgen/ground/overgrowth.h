#pragma once
// Where wrecks, rubble and dead trees have gone back to nature. It only changes how a map looks.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"

// How many looks a sprite has: whole, under living green and under withered grass, each with as many frames; otherwise 1.
int looks_of_scenery(sprite_id sprite);

// The look of scattered scenery whose picture begins at a place, counted from 0. Neighbours share it, so that heaps, groves of
// dead trees and calm stretches take turns. Whatever stands on paving, even in part, is whole.
int look_of_scenery_at(point left_foot, sprite_id sprite);
