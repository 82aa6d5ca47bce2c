#pragma once

#include "engine/world/instance.h"
#include "world/location.h"
#include "worldgen/steps/cells.h"

// The picture of a piece of fence. `links` says how it joins its neighbours, in the order of fences.cpp in tools/art.
int frame_of_fence(area_id area, worldgen::cell place, int links);

// Creates one cell of a fence: a frame of its tile sprite, and a low solid that blocks.
void set_wall_building(int column, int row, sprite_id fence, int frame);

inline constinit kind_ref wall_building{"wall_building"};
