#pragma once
// Keeps the stored inventory and an open inventory screen the same. The screen shows the inventory's own records.

#include "items/loot.h"

#include <optional>
#include <vector>

void inventory_screen_show(const loot& stack);    // adds a new stack to the screen, at its place
void inventory_screen_forget(const loot& stack);  // removes a stack that was used up

// The player's stacks as the screen has them, without those laid out for sale; nothing when no such screen is open.
std::optional<std::vector<loot>> inventory_screen_get_items();
std::vector<loot> inventory_screen_get_all_items();  // of both sides

// Stores the stacks on the screen as the inventory. In the hub the slot is saved soon after.
void inventory_screen_store();
void inventory_write_to_db();  // does the same, but only while a screen's callback runs

void autoclose_inventory();  // called when the player was hit: closes the open screen, if he chose that in the settings
