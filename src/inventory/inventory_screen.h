#pragma once
// The stored inventory and its screen while that is open. The screen shows the inventory's own records.

#include "items/loot.h"

#include <optional>
#include <vector>

void inventory_screen_show(const loot& stack);    // a new one, where it lies
void inventory_screen_forget(const loot& stack);  // used up

// The player's stacks as the screen has them, without those laid out for sale; nothing when no such screen is open.
std::optional<std::vector<loot>> inventory_screen_get_items();
std::vector<loot> inventory_screen_get_all_items();  // of both sides

// Makes what the screen shows the inventory; in the hub the slot is saved soon after.
void inventory_screen_store();
void inventory_write_to_db();  // the same for callbacks of screens: otherwise it does nothing

void autoclose_inventory();  // the player was hit: closes the open screen, if the setting says so
