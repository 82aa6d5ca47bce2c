#pragma once
// Boulders that have come out of the ground of wild land, where towns have heaps of rubble.

#include "canvas.h"

constexpr int forms_of_outcrop = 12;
constexpr int idol = -1;  // an old stone figure instead, for narrow canvases

// Fills the canvas. `growth` has crept onto its top and along its foot.
void draw_rock_of_wild_land(canvas& c, int form, const ramp& growth, bool has_crystals);
