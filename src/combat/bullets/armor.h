#pragma once
// The effect of armour on a bullet, for NPCs and for the player alike.

#include "core/geometry.h"
#include "items/item_id.h"

// Returns the chance that a bullet gets through, from 0 to 1. Durability runs from 0 to 100; armour at 0 stops nothing.
double armor_pass_chance(double penetration, double armor_class, double durability);
// The share of its damage that a bullet keeps when it gets through.
inline double armor_passed_share(double pass_chance) { return pass_chance / 2 + 0.5; }
double armor_wear_factor(item_id armor);  // 1 or more; the loss of durability is multiplied by it

// The Horizon armours absorb some bullets completely. The boss's one also turns a share of their damage into health.
bool horizon_armor_absorb_bullet(item_id armor);  // rolls for one bullet
double horizon_armor_healing(item_id armor, double damage);
void horizon_armor_absorbed(point wearer);  // shows a flash
