#pragma once
// Uses one unit of a stack, from a quick slot or from a screen.

#include "items/loot.h"

#include <functional>

// Uses medicine, food, an injector or, outside the hub, a grenade: takes the unit off its stack, starts
// its effect and tells mods. In the hub the effect is saved once it is done. False, with nothing taken,
// for any other item and while the player's hands are busy.
// `begun` runs once the use has started, while the unit still counts as carried.
bool player_use_item(const loot& stack, const std::function<void()>& begun = {});

void inventory_use_quick_slot(key placement);
