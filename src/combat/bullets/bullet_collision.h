#pragma once
// Finds what a bullet hits on its way, and carries out the hit.

#include "combat/bullets/bullet.h"

class npc;
class player;

// Moves the bullet by its velocity. If something is in the way, the bullet stops there, and one of the
// three functions `bullet_hit_...` is called.
void bullet_check_for_collisions(bullet& self);
bool bullet_can_collide_with_npc(const bullet& self, const npc& other);
bool bullet_can_collide_with_player(const bullet& self, const player& other);

// The bullet lies at the contact when these are called. They destroy it, unless a skill lets it fly on through an NPC.
void bullet_hit_solid(bullet& self, const instance& wall);
void bullet_hit_npc(bullet& self, npc& victim);
void bullet_hit_player(bullet& self, player& victim, bool regular);

// Returns the damage that a glancing bullet still does at that distance.
double bullet_glanced_damage(const bullet& self, double distance);

void enemy_hit_apply_skills(npc& victim);
void enemy_killed_apply_skills();
