#pragma once
// What the plants of a map would hide from the player, so that they make way for it.

#include "core/geometry.h"

// Would the crown of a tree that stands there hide fire or gas?
bool hides_a_hazard(point foot);

// Would a crown, given from the middle of the foot, hide a rock, rubble or whatever else stops people? Overlapped in part, one
// still sees them, and woods get their depth from it.
bool hides_an_obstacle(point foot, const rectangle& crown);

// Would a clump of high grass hide fire, gas, rocks or rubble?
bool high_grass_hides(point foot);
