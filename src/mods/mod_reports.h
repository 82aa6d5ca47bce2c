#pragma once
// Functions of the game that send mods several events, or an event only under a condition.

#include "items/item_id.h"

// Call this when items have moved from one placement to another. It sends "item_acquired", "item_removed", "item_dropped" or
// "equipment_changed", as the two placements demand.
void mods_inventory_transfer(item_id item, double quantity, key before, key after);
bool mods_inventory_placement_is_player_owned(key where);

// Heals the player, up to the limit that his wounds set, and returns by how much. An amount of 0 or less is simply added.
double mods_player_heal(instance_id patient, double amount);
