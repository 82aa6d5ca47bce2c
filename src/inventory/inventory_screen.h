#pragma once
// The inventory screen while it is open. It shows the inventory's own records, but where they lie is only written back by
// inventory_write_to_db().

#include "items/loot.h"

#include <optional>
#include <vector>

void inventory_screen_show(const loot& stack);             // a new one, where it lies
void inventory_screen_forget(const loot& stack);           // used up

// The player's stacks as the screen has them, without what he is selling; nothing when no such screen is open.
std::optional<std::vector<loot>> inventory_screen_get_items();

// Makes what the screen shows the inventory. For callbacks of screens: otherwise it does nothing.
void inventory_write_to_db();

void autoclose_inventory();                                // the player was hit: closes what he is looking at, if he wants that
