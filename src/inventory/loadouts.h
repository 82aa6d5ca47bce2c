#pragma once
// The equipment that a new game can begin with. Each loadout is a record of the game data, {name, description, starting_money,
// items: [{id, stack}]}. An unknown id stops the game.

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

// Returns a stack for each item of the loadout, in order, without unknown items and attachments that come mounted. The stacks
// have no place yet.
std::vector<loot> loadout_make_stacks(key id);

// Returns the same stacks laid out on a grid of that many cells, for a preview. Those without room are left out.
ref<array> loadout_generate_loot(key id, int width, int height);
