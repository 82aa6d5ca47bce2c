#pragma once
// Arms the player of a scene and puts up targets, for tests, benchmarks and the tables of balance.

#include "items/loot.h"
#include "npc/actors/npc.h"

// A new, fully loaded weapon in place of what the slot held. Without `ammo` it has its usual ammunition.
loot arm_player(item_id weapon, int slot = 1, item_id ammo = no_item);
loot dress_player(item_id armor);
void empty_inventory();

constexpr double target_hp = 100000;
npc& put_target(point place, item_id armor = no_item);  // stands still and never fights back
inline double damage_taken(const npc& target) { return target_hp - target.hp; }
