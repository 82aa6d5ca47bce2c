#pragma once
// Walking and running, as fast as stamina and load allow.

#include "core/geometry.h"

class player;

point held_direction();  // of the four movement actions; each part is -1, 0 or 1

void player_movement(player& self, double speed_multiplier, bool may_move, bool may_run);
void player_stand_still(player& self);  // no speed, and the idle sprite

// Lets a player who stands inside a wall nudge the body out: Ctrl with W, A, S or D, or a push of the left stick.
void player_unstick(player& self);

bool player_is_overloaded(const player& self);  // never in the bunker
double player_walk_factor(const player& self);  // the share of the walking speed that the load leaves: from 1 down to 0
