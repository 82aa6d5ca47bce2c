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

double item_get_resale_share(item_id item);  // of what traders would give for anything else of that value
// Not what can't be sold, and no quest item while a quest in the log asks for it.
bool item_can_be_traded(item_id item);
