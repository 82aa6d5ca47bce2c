#pragma once
// Brings loot lists of older saves up to the form of today, and takes out what the game data no longer knows.

#include "core/value.h"

#include <string_view>

// `kind` is "player inventory", "player stash" or "trader inventory"; any other leaves the list alone. Changes it in place.
// Returns true when it has taken out something that the game doesn't know.
bool loot_array_update_to_mv32(array& list, std::string_view kind);
