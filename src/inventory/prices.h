#pragma once
// The value of a stack. All prices are in roubles and not rounded.

#include "items/loot.h"

double loot_get_value_per_unit(const loot& stack);
double loot_get_value(const loot& stack);

// The price that a trader pays for it.
double loot_get_value_sell_per_unit(const loot& stack);
double loot_get_value_sell(const loot& stack);

// The price that a trader asks for it.
double loot_get_value_per_unit_diff_multiplier(const loot& stack);
double loot_get_value_diff_multiplier(const loot& stack);

double item_get_resale_share(item_id item);  // the share of the usual price that traders pay: less than 1 for backpacks
// False for an item that can't be sold, and for a quest item while a quest in the log asks for it.
bool item_can_be_traded(item_id item);
