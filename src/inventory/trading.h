#pragma once

#include "items/loot.h"

class npc;

key trader_pages_default_alias();  // the page that a trade begins on
void ui_trader_populate(npc& trader, key page);

bool ui_is_trading();                    // a trade screen is open
key item_get_trader_page(item_id item);  // alias of the page that shows it
void loot_set_from_trader(const loot& stack, double min_level, key page);
