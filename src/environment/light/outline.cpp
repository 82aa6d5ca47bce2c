#include "environment/light/outline.h"

outline_scope::outline_scope(double thickness, colour tint, sprite_id sprite, double frame, double accuracy, double tolerance)
{
    const page_place picture = sprite_place(sprite, frame);
    set_uniform("size", {picture.texel_width, picture.texel_height});
    set_uniform("thick", {thickness});
    set_uniform("oColor", {red(tint) / 255.0, green(tint) / 255.0, blue(tint) / 255.0});
    set_uniform("accuracy", {accuracy});
    set_uniform("tol", {tolerance});
    set_uniform("uvs", {picture.part.left, picture.part.top, picture.part.right, picture.part.bottom});
}
