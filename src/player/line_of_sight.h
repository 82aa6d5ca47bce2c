#pragma once

#include "core/geometry.h"

class instance;

// True when the local player sees that point: no wall is in between and, if the fog of war is on, the
// point is near or in the field of view. False without a player. A wall that asks about its own place
// passes itself as `asking_wall`, so that it doesn't hide it.
bool player_line_of_sight(point place, const instance* asking_wall = nullptr);
