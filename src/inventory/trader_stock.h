#pragma once
// What traders sell, and what they can pay.

#include "core/value.h"

double trader_get_money(key trader);
ref<array> trader_unpack_to_loot_array(key trader, bool single_page, bool restock);  // a fresh stock

double trader_money_all();                      // of the hub's traders together
void gamedata_trader_calculate_shared_money();  // from the slot, or the full amount
