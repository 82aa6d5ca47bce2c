#pragma once
// Using one unit of a stack, from a quick slot or from a screen.

#include "items/loot.h"

// Medicine, food, injectors and, outside the hub, grenades: starts what the item does, tells mods, takes the unit off the stack
// and saves in the hub. False, with nothing taken, for anything else and while the player's hands are busy.
bool player_use_item(const loot& stack);

void inventory_use_quick_slot(key placement);
