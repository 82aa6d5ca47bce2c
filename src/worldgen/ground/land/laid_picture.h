#pragma once
// A picture that lies flat on the ground.

#include "engine/graphics/draw.h"

struct laid_picture {
    sprite_id picture;
    double frame;
    point at;
    double x_scale = 1;
    colour tint = white;
    double alpha = 1, y_scale = 1;

    void draw() const { draw_sprite(picture, frame, at.x, at.y, x_scale, y_scale, 0, tint, alpha); }
};
