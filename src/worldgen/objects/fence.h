#pragma once

#include "engine/world/instance.h"

// Creates one cell of a fence: a frame of its tile sprite, and a low solid that blocks.
void set_wall_building(int column, int row, sprite_id fence, int frame);

inline constinit kind_ref wall_building{"wall_building"};
