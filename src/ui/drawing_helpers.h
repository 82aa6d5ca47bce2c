#pragma once
// Drawing that screens, the HUD and the world have in common.

#include "engine/graphics/draw.h"

// Draws a frame around the given rectangle. The sprite consists of 3 x 3 square cells: corners, edges, and a middle that fills
// the rectangle with the opacity `fill_alpha`.
void draw_box(sprite_id sprite, double x, double y, double width, double height, double fill_alpha);
