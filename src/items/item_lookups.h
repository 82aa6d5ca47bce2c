#pragma once
// Tables worked out from the items: after the game data is loaded, and again after the mods have changed it.

#include "items/item_id.h"
#include "items/random_attachments.h"

#include <functional>
#include <map>
#include <vector>

void item_lookups_build_weapons();
void item_lookups_build_sorted();
void item_lookups_build_after_mods();  // mods file what they make for developers themselves
void item_lookups_outdate();           // an item was added, maybe in the middle of a game: the next question builds them again

const std::vector<key>& item_all_weapon_array();
const class_weapon_possible_mods& item_possible_mod_data(item_id weapon);
const std::vector<key>& caliber_ammo_data(key caliber);  // empty for one without ammunition

// For developers: items by the group that their category names.
const std::map<std::string, std::vector<key>, std::less<>>& item_debug_spawner_data();
void item_debug_spawner_add(item_id id, key category);  // of a mod: under any category's group
