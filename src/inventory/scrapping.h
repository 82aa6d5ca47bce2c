#pragma once
// Takes a whole stack apart for one of six kinds of scrap.

#include "items/loot.h"

bool scrapping_is_possible_here();  // in the hub, and anywhere with a forge of level 3
bool item_can_be_scrapped(item_id item);

// The kinds are "none", "material", "food", "ammo", "med", "weapon" and "armor"; any other is fatal.
item_id scrap_get_item(key kind);
double scrap_get_quantity(key kind, const loot& stack);

void loot_action_scrap(const loot& stack);      // asks first for weapons, armour and attachments
void loot_action_scrap_now(const loot& stack);  // a weapon's rounds are kept, its attachments are not
