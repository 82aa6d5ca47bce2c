#pragma once
// How monsters choose their prey. They see in all directions, and everybody of another faction is prey, except for the faction
// that is everybody's friend.

class instance;
class npc;

// Returns the nearest prey within the radius, else the present target, or null. A monster that has lost sight of its target for
// too long is sent back to its patrol state. The caller stores the result in `target`.
instance* find_target_for_mutant(npc& self, double radius);

// Make that search and store the result. Without a radius, the one of the definition is taken.
instance* look_for_prey(npc& self);
instance* look_for_prey(npc& self, double radius);

void mutant_target_not_in_sight(npc& self);  // one frame of following prey that is out of sight
void state_enemy_mutant_patrol(npc& self);   // one frame of wandering; prey leads to the alert state

// True when a wolf may attack. Except in the prologue it does so only with a mate nearby. Otherwise this sends it to join one, to
// flee, or to roam.
bool wolf_decidi_attaccare(npc& self);
