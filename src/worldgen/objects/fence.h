#pragma once

#include "engine/world/instance.h"
#include "world/location.h"
#include "worldgen/steps/cells.h"

#include <optional>

constexpr int cells_of_a_stretch = 8;  // whose pictures follow one another

// The picture of a piece of fence which joins those neighbours. None for a piece that would stand alone.
std::optional<int> frame_of_fence(area_id area, worldgen::cell place, const worldgen::neighbours& joined);

// Creates one cell of a fence: a frame of its tile sprite, and a low solid that blocks.
void set_wall_building(worldgen::cell place, sprite_id fence, int frame);

inline constinit kind_ref wall_building{"wall_building"};
