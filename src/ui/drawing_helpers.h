#pragma once
// Drawing that screens, the HUD and the world have in common.

#include "engine/graphics/draw.h"

// The sprite is a frame of 3 x 3 square cells. It is laid around the inside that is given, its middle filled at that opacity.
void draw_box(sprite_id sprite, double x, double y, double width, double height, double fill_alpha);
