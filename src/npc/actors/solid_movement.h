#pragma once
// How everything that walks meets walls. Speeds are px a frame; a wall sets the speed along its axis to 0.

#include "core/geometry.h"
#include "core/value.h"

class instance;

// Moves an instance by its speed. It is stopped by `solid` and `solid_can_see`, slides along them, and never leaves the room.
void collision(instance& mover, double& hspd, double& vspd);
template <typename Mover> void collision(Mover& mover) { collision(mover, mover.hspd, mover.vspd); }

// Does the same for people who stroll through the hub. Only `solid` stops them, and not the edge of the room.
void collision_guy_hub(instance& mover, double& hspd, double& vspd);

// True when no `solid` lies between the point and the instance. False when the instance is gone or asleep.
bool instance_line_of_sight(point from, const instance& target);
bool instance_line_of_sight(point from, instance_id target);
