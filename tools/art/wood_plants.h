#pragma once
// The trees of the dense wood on top of the rock. They stand in front of each other, so their boughs reach down to the ground,
// and their feet lie in the dark or in the mist. There are eight sizes of each kind, the smallest first, and eight small plants
// and outcrops for the edge of the wood.

#include "canvas.h"

enum class wood_plant { broad_fir, slim_fir, leafy_tree, withered_fir, misty_fir, small_plant, outcrop, before_rock };

constexpr int wood_plant_sizes = 8;
constexpr int wood_plant_width = 48, wood_plant_height = 80, wood_plant_middle = 24, wood_plant_foot = 78;  // of the canvas

// Bright, since each tree is darkened by its place.
void draw_wood_plant(canvas& c, wood_plant kind, int size);
