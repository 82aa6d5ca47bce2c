#pragma once

#include "core/geometry.h"

// Is there water at a place of the raid through which one can wade, such as a pool of the swamp or the power plant?
bool is_shallow_water(point place);
