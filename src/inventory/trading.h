#pragma once

#include "items/loot.h"

bool ui_is_trading();                    // a trade screen is open
key item_get_trader_page(item_id item);  // alias of the page that shows it
void loot_set_from_trader(const loot& stack, double min_level, key page);
