#pragma once

#include "core/geometry.h"
#include "worldgen/steps/cells.h"

class map_generator;

// Is a cell paved? The yards of the power plant have slabs where other maps have gravel, and those of the works end along joints.
bool has_slabs(const map_generator& map, worldgen::cell c);

// Roads, rails and parking spaces are drawn over the ground.
bool lies_on_a_way(const map_generator& map, point place);
