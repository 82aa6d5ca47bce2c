#pragma once
// What a stack is worth, in roubles and not rounded.

#include "items/loot.h"

double loot_get_value_per_unit(const loot& stack);
double loot_get_value(const loot& stack);

// What a trader pays for it.
double loot_get_value_sell_per_unit(const loot& stack);
double loot_get_value_sell(const loot& stack);

// What a trader wants for it.
double loot_get_value_per_unit_diff_multiplier(const loot& stack);
double loot_get_value_diff_multiplier(const loot& stack);
