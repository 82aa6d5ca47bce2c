#pragma once
// What people have left behind in grass: tractors, carts, boats, tubs. It stands where other land has wrecked cargo boxes, and
// each thing has an outline of its own.

#include "canvas.h"

namespace lost_things {

// Eleven things for a picture of 48 x 32 px, and as many for one of 28 x 24 px.
void draw_large(canvas& c, int number);
void draw_small(canvas& c, int number);

}
