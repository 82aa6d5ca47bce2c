#pragma once
// Changes of the game that mods hear of through several events, or only under a condition.

#include "items/item_id.h"

// Reports the move of a quantity from one placement to another as what it means: acquired, removed, dropped, equipment changed.
void mods_inventory_transfer(item_id item, double quantity, key before, key after);
bool mods_inventory_placement_is_player_owned(key where);

// Heals up to what the wounds allow, and returns how much that was. An amount of 0 or less is added as it is.
double mods_player_heal(instance_id patient, double amount);
