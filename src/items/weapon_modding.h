#pragma once
// Mounting attachments on a weapon and taking them off, out of the player's inventory and back into it. A refusal changes
// nothing and tells the player why.

#include "items/loot.h"

bool loot_weapon_mod_add(const loot& weapon, const loot& attachment, key position);
bool loot_weapon_mod_remove(const loot& weapon, key position);
void loot_weapon_mod_attach(const loot& weapon, item_id attachment, key position);  // without any test or exchange

// True when that place can take an attachment now, or still holds one. Muzzle devices and handguards need a barrel, and some
// places need a handguard.
bool loot_weapon_get_position_moddable(const loot& weapon, key position);
