#pragma once
// The foot of the power plant's walls, where ash, blocks and crystals lie.

#include "canvas.h"

#include <vector>

struct foot_heap {
    int x;  // of its middle
    double half_width, high;
};

// The wall stands in cool shade between the heaps, as high as `highest`, and ends unevenly in the ground.
void settle(canvas& c, int highest, const std::vector<foot_heap>& heaps);
