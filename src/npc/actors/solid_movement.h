#pragma once
// How everything that walks meets walls. Speeds are px a frame; a wall sets the speed along its axis to 0.

#include "core/geometry.h"
#include "core/value.h"

class instance;

// Against `solid` and `solid_can_see`, sliding along them, and never out of the room.
void collision(instance& mover, double& hspd, double& vspd);
template <typename Mover> void collision(Mover& mover) { collision(mover, mover.hspd, mover.vspd); }

// For the people who stroll through the hub: against `solid` only.
void collision_guy_hub(instance& mover, double& hspd, double& vspd);

// No `solid` lies between the point and the instance. False when the instance is gone or asleep.
bool instance_line_of_sight(point from, const instance& target);
bool instance_line_of_sight(point from, instance_id target);
