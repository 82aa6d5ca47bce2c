#pragma once
// Boulders, which stop people in wild land. Broken concrete lies in the same groups.

#include "thicket_plants.h"

struct boulder {
    double x, foot, width, height;  // x: its left end
    int form;                       // its outline; there are a few that take turns
};

// Places for a group whose members lean on each other, those behind first. It fills a low canvas; bushes join it in a deep one.
std::vector<boulder> group_of_boulders(const canvas& c, int variant);

// Such a group under moss, with a plant at its foot.
void draw_outcrop(canvas& c, int variant, thicket plant);
// The same in the grass and flowers of a glade.
void draw_outcrop_in_a_glade(canvas& c, int variant);
