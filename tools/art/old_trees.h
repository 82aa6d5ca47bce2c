#pragma once
// What one remembers of the dense wood: single trees above the others, and what grows at its rim.

#include "canvas.h"

namespace old_trees {

constexpr int middle = 40, foot = 118;  // of a canvas of 80 x 120

// Six mighty trees, among them a blue spruce and a golden larch, four dead silver ones, a bank of mist, a fallen giant and two
// groves of birches.
void draw(canvas& c, int frame);

// Eight things that stand or hang before the front of a cliff, on a canvas of the size of a wood plant.
void draw_before_rock(canvas& c, int which);

}
