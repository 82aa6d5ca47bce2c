#pragma once
// What all roads share: pieces of 96 px that run on into their neighbours.

#include "canvas.h"

#include <functional>

constexpr int piece_of_road = 96;
enum : unsigned { go_right = 1, go_up = 2, go_left = 4, go_down = 8 };

// Distance from the middle of the road.
double from_middle(double x, double y, unsigned ways);

// All ways through a tile; `draw` gets them, and a number for each of several straight ones.
canvas draw_ways(const std::function<canvas(unsigned ways, int variant)>& draw);
