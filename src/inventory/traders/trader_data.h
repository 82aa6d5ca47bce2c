#pragma once
// The game data's traders and their pages. An unknown id, alias or index is fatal.

#include "engine/graphics/sprites.h"
#include "items/item_id.h"

#include <string>

key trader_get_faction(key trader);
double trader_get_money(key trader);  // to begin with; the shared money where the data says "{shared}"
bool trader_shares_money(key trader);

ref<array> trader_get_item_array(key trader);
int trader_item_get_count(key trader);
item_id trader_item_get_id(key trader, int index);
double trader_item_get_quantity(key trader, int index);
double trader_item_get_chance(key trader, int index);      // percent
double trader_item_get_level(key trader, int index);       // the reputation that a buyer needs
std::string trader_item_get_quest(key trader, int index);  // has to be complete before it is sold; empty for none

int trader_pages_get_count();
key trader_pages_get_alias(int index);
key trader_pages_default_alias();
value trader_pages_get_title(key alias);
value trader_pages_get_image(key alias);
sprite_id trader_pages_get_sprite(key alias);

key item_get_trader_page(item_id item);  // none for a weapon or an attachment of a type that no page shows
