#pragma once

#include "core/geometry.h"

class instance;

// Whether the local player sees that point: no wall between, and with the fog of war on it is near or in the field of view.
// False without a player. A wall that asks about itself names itself.
bool player_line_of_sight(point place, const instance* asking_wall = nullptr);
