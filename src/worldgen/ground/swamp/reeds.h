#pragma once

#include "core/geometry.h"

// The frame of the swamp's reeds, which go from a few blades to a tall clump at the water.
int reeds_at(point foot, int frames);
