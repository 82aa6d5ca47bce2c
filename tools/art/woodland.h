#pragma once
// The dense wood on top of the rock, seen from above and a little from the front: tree tops that hide each other's feet.

#include "canvas.h"

constexpr int woodland_period = 192;  // in pixels; the wood repeats without a seam

// What one sees of the wood at one place, and how far the tree there reaches from it.
struct treetop {
    rgba colour = clear;
    int left = 0, up = 0, right = 0;
};
// In a dying wood every third tree is brown.
const treetop& treetop_at(int x, int y, bool dying = false);
