#pragma once
// Ground that is one picture larger than a view, cut into a frame for each cell.

#include "engine/graphics/draw.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <cmath>

// The frames form a square of cells that repeats over the map, so slabs, drifts and tracks may be larger than a cell.
inline double frame_of_pattern(sprite_id picture, worldgen::cell c)
{
    const int side = std::max(1, int(std::sqrt(sprite_info(picture).frames)));
    return double(c.row % side * side + c.column % side);
}

// The same for a pattern that is a single picture, or one in each frame. The part must not lie across a seam.
inline void draw_part_of_pattern(sprite_id picture, double frame, point at, point size, colour tint = white, double alpha = 1)
{
    const double width = sprite_info(picture).width, height = sprite_info(picture).height;
    draw_sprite_part(picture, frame, at.x - std::floor(at.x / width) * width, at.y - std::floor(at.y / height) * height, size.x,
        size.y, at, 1, 1, tint, alpha);
}

inline void draw_patterned(sprite_id picture, worldgen::cell c, point shift = {}, colour tint = white)
{
    const point at = c.corner() + shift;
    draw_sprite(picture, frame_of_pattern(picture, c), at, 1, 1, 0, tint);
}
