#pragma once
// Broken stone that stops people: boulders in wild land, and the same forms as chunks of what people built.

#include "thicket_plants.h"

struct boulder {
    double x, foot, width, height;  // x: its left end
    int form = 0;                   // one of `boulder_forms`
};
constexpr int boulder_forms = 4;

// Its top lies in the light, its right side in the shade.
void draw_boulder(canvas& c, const boulder& b, const ramp& colours);

// Places for a group that leans on each other and fills the canvas from its upper edge down, those behind first.
std::vector<boulder> group_of_boulders(const canvas& c, int variant);

// Such a group under moss, with a plant at their foot. They fill the canvas from its upper edge down.
void draw_outcrop(canvas& c, int variant, thicket plant);
// The same in the grass and flowers of a glade.
void draw_outcrop_in_a_glade(canvas& c, int variant);
