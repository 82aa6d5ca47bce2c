#pragma once
// How NPCs outside the behaviour-tree AI find their way.

#include "core/geometry.h"

class npc;

// Call it in every frame: every `path_timer_reset` calls it finds a new way to `move_point` and starts on it.
void enemy_path(npc& self);
bool enemy_has_arrived(const npc& self, double radius);  // also true when the search just made found no way there

// Starts on a way to `move_point` at once. False, and the NPC stands, when there is none.
bool enemy_start_path(npc& self, double speed);

void enemy_choose_idle_or_move(npc& self, double restlessness = 1);  // by chance stops, or sets `hspd` and `vspd` for a stroll
void enemy_wander(npc& self, double restlessness = 1);           // does that and takes a step, but not into walls, fire or gas
void enemy_choose_move_pos(npc& self, point centre, int range);  // sets `move_point` between half the range and all of it away

void enemy_crow_check_if_escape(npc& self);  // a crow that sees anybody flies away
point place_in_the_sky(point above);         // the place to which a crow flies away from there

double random_direction();  // whole degrees
