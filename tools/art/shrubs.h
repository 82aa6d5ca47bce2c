#pragma once
// What grows man-high and higher in a thicket: shrubs on several stems, as crisp and lit as trees; and the tussocks of open
// glades, in which things have sunk.

#include "thicket_plants.h"

constexpr int shrub_sizes = 6;

// A shrub that stands on `foot`, of the kind that grows where that thicket does. Size 0 is the highest, some 55 px. It is in full
// blossom or red with berries, and so is a low one, for places where a high one would hide something.
constexpr int low_in_blossom = 4;
void draw_shrub(canvas& c, thicket where, spot foot, int size);

// The last kind is for withered land.
constexpr int kinds_of_meadow = 4;
const ramp& blades_of_meadow(int kind);
const ramp& blades_of_any_meadow();  // between grass and straw, for what stands in both

// Blades that fan out from one foot. They end at uneven heights, and the outer ones start a little higher, so that a tussock has
// no edge on the ground.
void draw_tussock(canvas& c, spot foot, double width, double height, const ramp& blades, double light);

// The grass before what stands in a glade: low, with a taller tuft at one end.
void draw_grass_before(canvas& c, const ramp& blades);
