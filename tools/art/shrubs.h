#pragma once
// What grows man-high and higher in a thicket: shrubs on several stems, as crisp and lit as trees; and the tall grass of
// open glades, in which things have sunk.

#include "thicket_plants.h"

constexpr int shrub_sizes = 6;

// A shrub that stands on `foot`, of the kind that grows where that thicket does. Size 0 is the highest, some 55 px, and in full
// blossom or red with berries.
void draw_shrub(canvas& c, thicket where, spot foot, int size);

// A row of grass up to `height`, with flowers of one colour. The last kind is for withered land. Only what stands
// in front has a dark foot, or a meadow of many rows would be striped.
constexpr int kinds_of_meadow = 4;
void draw_tall_grass(canvas& c, double left, double right, int foot, double height, int kind, bool is_in_front);
const ramp& blades_of_meadow(int kind);
void draw_flower(canvas& c, int x, int y, int kind);
