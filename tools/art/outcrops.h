#pragma once
// Boulders that have come out of the ground of wild land, where towns have heaps of rubble.

#include "boulders.h"

constexpr int forms_of_outcrop = 12;
constexpr int idol = -1;  // an old stone figure instead, for narrow canvases

// Both fill the canvas.
void draw_rock(canvas& c, int form, const rock_surface& surface);
// `growth` has crept onto its top and along its foot.
void draw_rock_of_wild_land(canvas& c, int form, const ramp& growth, bool has_crystals);
