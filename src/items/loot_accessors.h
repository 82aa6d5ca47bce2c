#pragma once
// Facts about stacks, for screens. A value that depends on the item alone has a getter for the item instead:
//     item_ammo_get_pen(stack.item())
// Screens call them by the names in items/screen_functions.cpp.

#include "items/loot.h"

constexpr const char* unknown_text = "???";  // what screens show without a stack
std::string loot_get_name(const loot& stack);
key loot_get_category(const loot& stack);
double loot_get_weight(const loot& stack);  // of one unit, where it lies

bool loot_is_traders(const loot& stack);

int loot_weapon_get_magazine(const loot& weapon, bool with_mods = false);
// With the weapon's wear taken into account.
double loot_weapon_get_worn_damage(const loot& weapon);
double loot_weapon_get_worn_accuracy(const loot& weapon);
std::string loot_weapon_get_fire_mode_name(const loot& weapon);  // "600 rpm"
bool loot_weapon_can_fire(const loot& weapon);
std::string loot_mod_get_weapon_string(const loot& attachment);  // the weapons that it fits
double loot_med_get_duration(const loot& medicine);              // frames, with the player's skill and perk
double loot_grenade_get_reach(const loot& grenade);              // px, thrown by this player

// The effect of a meal or a medicine is multiplied by this. It is above 1 for food that the player cooked, and below 1 for
// medicine that a skill lets him finish early.
double loot_get_share_gained(const loot& stack);
