#pragma once
// What the player carries.

#include "items/loot.h"

bool inventory_check_for_space(item_id item, double quantity = 1);
bool inventory_add_item(item_id item, double quantity, double durability = 100);      // without room it lands at his feet
bool inventory_and_stash_remove_item(item_id item, double quantity);       // the stash only in the hub; true when all went
void inventory_check_weight();

// Screens that show the stack take it away: it is used up.
void inventory_screen_forget(const loot& stack);

// Puts a weapon's rounds back; false, and a message, when there is no room for them.
bool loot_action_unload_now(const loot& weapon, bool quiet = false);
