#pragma once
// What a player can do with a stack.

#include "items/loot.h"

// Puts a weapon's rounds back; false, and a message, when there is no room for them.
bool loot_action_unload_now(const loot& weapon, bool quiet = false);
