#pragma once
// What armour does to a bullet, on NPCs and on the player alike.

#include "core/geometry.h"
#include "items/item_id.h"

// From 0 to 1. Durability runs from 0 to 100; ruined armour stops nothing.
double armor_pass_chance(double penetration, double armor_class, double durability);
inline double armor_passed_share(double pass_chance) { return pass_chance / 2 + 0.5; }  // of the damage
double armor_wear_factor(item_id armor);                                                // 1 and more

// The Horizon armours swallow some bullets whole; the boss's turns a share of their damage into health.
bool horizon_armor_absorb_bullet(item_id armor);  // rolls for one bullet
double horizon_armor_healing(item_id armor, double damage);
void horizon_armor_absorbed(point wearer);  // shows it
