#pragma once
// Tables that are worked out from the items after the game data was loaded, and again after the mods have changed it.

#include "items/item_id.h"
#include "items/random_attachments.h"

#include <functional>
#include <map>
#include <vector>

void item_lookups_build_weapons();
void item_lookups_build_sorted();
void item_lookups_build_after_mods();  // all but the developers' table, to which mods add their items themselves
void item_lookups_outdate();           // call it when an item was added, and the next use builds the tables again

const std::vector<key>& item_all_weapon_array();
const class_weapon_possible_mods& item_possible_mod_data(item_id weapon);
const std::vector<key>& caliber_ammo_data(key caliber);  // empty for one without ammunition

// The items that developers can create, by group. The record of an item's category names its group.
const std::map<std::string, std::vector<key>, std::less<>>& item_debug_spawner_data();
void item_debug_spawner_add(item_id id, key category);  // puts the item into that category's group
