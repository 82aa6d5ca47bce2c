#pragma once
// Chooses how the things on a cell look. It depends only on the map's seed and the cell, so every frame draws the same.

#include "core/random.h"
#include "engine/graphics/sprites.h"
#include "world/seeds.h"
#include "worldgen/steps/cells.h"

inline random_source looks_of(worldgen::cell c) { return random_source(map_seed() + std::uint32_t(c.row << 16 | c.column)); }

inline double any_frame(sprite_id picture, random_source& looks)
{
    return double(looks.whole(0, sprite_info(picture).frames - 1));
}

// An x_scale that mirrors every other picture.
inline double either_way(random_source& looks) { return looks.chance(50) ? -1 : 1; }
