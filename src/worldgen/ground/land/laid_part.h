#pragma once
// A piece of a picture that lies flat on the ground.

#include "engine/graphics/draw.h"

#include <cmath>

struct laid_part {
    sprite_id picture;
    double frame, left, top, width, height;
    point at;  // of its upper left corner, or of its upper right one where it is mirrored
    double x_scale = 1;
    colour tint = white;

    void draw() const { draw_sprite_part(picture, frame, left, top, width, height, at.x, at.y, x_scale, 1, tint); }
};

// The whole of a picture, with its origin at `place`.
inline laid_part whole_picture(sprite_id picture, double frame, point place, colour tint = white)
{
    const sprite_facts& facts = sprite_info(picture);
    return {picture, frame, 0, 0, double(facts.width), double(facts.height),
        {std::round(place.x - facts.origin.x), std::round(place.y - facts.origin.y)}, 1, tint};
}
