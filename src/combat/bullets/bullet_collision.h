#pragma once
// What a bullet meets on its way, and what the meeting does.

#include "combat/bullets/bullet.h"

class npc;
class player;

// Moves the bullet by its velocity, or to its first contact, where it hands it to one of the three hits.
void bullet_check_for_collisions(bullet& self);
bool bullet_can_collide_with_npc(const bullet& self, const npc& other);
bool bullet_can_collide_with_player(const bullet& self, const player& other);

// The bullet lies at the contact. Each ends it, unless a skill lets it fly on through an NPC.
void bullet_hit_solid(bullet& self, const instance& wall);
void bullet_hit_npc(bullet& self, npc& victim);
void bullet_hit_player(bullet& self, player& victim, bool regular);

// What is left of a glancing bullet's damage at that distance.
double bullet_glanced_damage(const bullet& self, double distance);

void enemy_hit_apply_skills(npc& victim);
void enemy_killed_apply_skills();
