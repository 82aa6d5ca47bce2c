#pragma once
// What lies flat on the ground: whole pictures, and pieces of them.

#include "engine/graphics/draw.h"

#include <vector>

struct laid_picture {
    sprite_id picture;
    double frame;
    point at;
    double x_scale = 1;
    colour tint = white;
    double alpha = 1, y_scale = 1;

    void draw() const { draw_sprite(picture, frame, at, x_scale, y_scale, 0, tint, alpha); }
};

struct laid_part {
    sprite_id picture;
    double frame, left, top, width, height;
    point at;  // of its upper left corner, or of its upper right one where it is mirrored
    double x_scale = 1;
    colour tint = white;

    void draw() const { draw_sprite_part(picture, frame, left, top, width, height, at, x_scale, 1, tint); }
};

// The whole of a picture as a piece, with its origin at `place`.
inline laid_part whole_picture(sprite_id picture, double frame, point place, colour tint = white)
{
    const sprite_facts& facts = sprite_info(picture);
    return {picture, frame, 0, 0, double(facts.width), double(facts.height), nearest_pixel(place - facts.origin), 1, tint};
}

template <typename Laid> void draw_all(const std::vector<Laid>& laid)
{
    for (const Laid& one : laid)
        one.draw();
}
