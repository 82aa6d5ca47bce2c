#pragma once
// Whom a monster hunts. It has no cone of view and keeps no standings: whatever is of another faction is prey.

class instance;
class npc;

// The nearest prey within the radius, or the target that it has; null for nobody. Giving a target up sends the monster back to
// its patrol state. The caller stores the answer in `target`.
instance* find_target_for_mutant(npc& self, double radius);

// That search, with the answer stored. Without a radius it is the definition's.
instance* look_for_prey(npc& self);
instance* look_for_prey(npc& self, double radius);

void mutant_target_not_in_sight(npc& self);  // one frame of following prey that is out of sight
void state_enemy_mutant_patrol(npc& self);   // one frame of wandering; prey leads to the alert state

// A wolf attacks only with a mate nearby. Otherwise it is sent to join one, or to flee, and the answer is false.
bool wolf_decidi_attaccare(npc& self);
