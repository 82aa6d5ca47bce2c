#pragma once
// What grows man-high and higher in a thicket: shrubs on several stems, as crisp and lit as trees. Below them lie the cushions
// of open glades, which are hardly higher than the grass.

#include "thicket_plants.h"

constexpr int shrub_sizes = 6;

// A shrub that stands on `foot`, of the kind that grows where that thicket does. Size 0 is the highest, some 55 px, and blossoms
// or bears berries.
void draw_shrub(canvas& c, thicket where, spot foot, int size);

// Low cushions that fill a piece of ground, with flowers of one colour. The last kind is heather for withered land.
constexpr int kinds_of_cushion = 4;
void draw_cushions(canvas& c, int left, int top, int right, int bottom, int kind);
