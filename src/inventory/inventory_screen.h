#pragma once
// The inventory screen while it is open. It shows the inventory's own records, but where they lie is only written back by
// inventory_write_to_db().

#include "items/loot.h"

#include <optional>
#include <vector>

bool ui_is_in_stash();  // the other side of the screen is the stash

void inventory_screen_show(const loot& stack);    // a new one, where it lies
void inventory_screen_forget(const loot& stack);  // used up

// The player's stacks as the screen has them, without those laid out for sale; nothing when no such screen is open.
std::optional<std::vector<loot>> inventory_screen_get_items();

// Makes what the screen shows the inventory. For callbacks of screens: otherwise it does nothing.
void inventory_write_to_db();

void autoclose_inventory();  // the player was hit: closes the open screen, if the setting says so
