#pragma once
// Brings loot lists of older saves up to the form of today.

#include "core/value.h"

#include <string_view>

// `kind` is "player inventory", "player stash" or "trader inventory". Changes the list in place.
void loot_array_update_to_mv32(array& list, std::string_view kind);
