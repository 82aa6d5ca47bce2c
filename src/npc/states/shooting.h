#pragma once
// How NPCs outside the behaviour-tree AI fire, and how they tell each other of enemies.

class npc;

// The behaviour-tree AI uses these three as well.
constexpr double spread_from_off_screen = 2.5;     // a factor on the spread, when the player can't see the shooter
double npc_aim_spread(const npc& self);            // degrees
bool npc_fire_one_shot(npc& self, double spread);  // false when a mod's handler of the shot has destroyed the NPC

void enemy_shoot(npc& self);  // called in every frame in which it wants to fire the way it aims

void enemy_alert_near_enemy(npc& self);  // allies nearby turn on its target
void bullet_near(npc& self);  // without an enemy, it targets whoever fired a bullet that passes, unless he is of its faction

bool animation_end(npc& self);  // true once in each run, in the frame before the animation starts over
