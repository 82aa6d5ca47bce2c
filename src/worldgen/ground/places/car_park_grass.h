#pragma once
// The grass that has come up on car parks, out of the mall's pictures.

#include "engine/graphics/draw.h"
#include "worldgen/ground/wild/carpet_pictures.h"

#include <array>

namespace car_park_grass {

constexpr int first_frame = carpet_pictures::frame_of(carpet_pictures::mall, glade_land::glade);  // of `s_floor_carpet`
constexpr int living_herbs = 12;                                                                  // come first in `s_floor_herbs`

constexpr colour shaded = rgb(158, 166, 164);

// From the lowest one up: the dark foot and the lit rim, which show only at the edge, and the grass itself.
struct layer {
    point shift;
    colour tint;
    bool is_edge;
};
constexpr std::array<layer, 3> layers{
    {{{1, 3}, rgb(74, 74, 80), true}, {{-1, -1}, rgb(206, 212, 190), true}, {{0, 1}, shaded, false}}};

}
