#pragma once
// What people have left behind in grass: tractors, carts, boats, tubs. It stands where other land has wrecked cargo boxes, and
// each thing has an outline of its own.

#include "canvas.h"

// Things for a picture of 48 x 32 px and for one of 28 x 24 px. Six of each stand in green grass, and the next ones in straw.
void draw_large_lost_thing(canvas& c, int number);
void draw_small_lost_thing(canvas& c, int number);
