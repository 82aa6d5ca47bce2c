#pragma once
// The trigger of NPCs outside the behaviour-tree AI, and how they tell each other of enemies.

class npc;

// What the AI's trigger shares with theirs.
constexpr double spread_from_off_screen = 2.5;     // a factor, for shots at a player who can't see the shooter
double npc_aim_spread(const npc& self);            // degrees
bool npc_fire_one_shot(npc& self, double spread);  // false when a mod's handler of the shot has destroyed the NPC

void enemy_shoot(npc& self);  // one frame of wanting to fire along `weapon_pointing_direction`

void enemy_alert_near_enemy(npc& self);  // allies nearby turn on its target
void bullet_near(npc& self);             // a stranger's bullet that passes gives its shooter away

bool animation_end(npc& self);  // true once in each run, in the frame before the animation starts over
