#pragma once
// Using one unit of a stack, from a quick slot or from a screen.

#include "items/loot.h"

#include <functional>

// Medicine, food, injectors and, outside the hub, grenades: takes the unit off its stack, starts what the item does, tells mods
// and, once it has worked, saves in the hub. False, with nothing taken, for anything else and while the player's hands are busy.
// `begun` runs once the use has started, while the unit still counts as carried.
bool player_use_item(const loot& stack, const std::function<void()>& begun = {});

void inventory_use_quick_slot(key placement);
