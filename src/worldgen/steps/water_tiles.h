#pragma once
// How the water's tile set is numbered.

#include "engine/world/tiles.h"

namespace worldgen {

constexpr tile tiles_a_block = 30;  // there is one block for each look of the shore
constexpr tile natural_shore = 2 * tiles_a_block;
constexpr tile open_water = 5;  // in every block

}
