#pragma once
// A picture that lies flat on the soil. Whatever puts some together keeps them until other cells come into view.

#include "engine/graphics/draw.h"

struct growth {
    sprite_id picture;
    double frame;
    point at;
    double x_scale = 1;
    colour tint = white;
};
