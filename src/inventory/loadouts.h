#pragma once
// What a new game can begin with: records of the game data, {name, description, starting_money, items: [{id, stack}]}. An id that
// there is not stops the game.

#include "items/loot.h"

#include <vector>

std::string loadout_get_description(key id);  // the key of a text, or a mod's own words
double loadout_get_starting_money(key id);
int loadout_get_item_count(key id);
item_id loadout_get_item_id(key id, int index);
double loadout_get_item_stack(key id, int index);

// Some attachments come mounted instead of loose.
bool loadout_item_is_suppressed(item_id item);
void loadout_loot_attach_mods(const loot& stack);

// Its items in order, ready to be laid somewhere.
std::vector<loot> loadout_make_stacks(key id);

// Laid out on a grid of so many cells, to be looked at.
ref<array> loadout_generate_loot(key id, int width, int height);
