#pragma once
// A coloured contour around the opaque pixels of what is drawn while the scope lives.
//
//     const outline_scope outline(2, black, gun);
//     draw_sprite(gun, 0, place);

#include "engine/graphics/shaders.h"
#include "engine/graphics/sprites.h"

class outline_scope {
public:
    // The thickness counts texels.
    outline_scope(double thickness, colour tint, sprite_id sprite, double frame = 0, double accuracy = 16, double tolerance = 0);

private:
    shader_scope shader_{"shd_outline"};
};
