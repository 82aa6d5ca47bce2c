#pragma once
// The attachments on one weapon: a record that leads from each position to an item id, "no_item" where there is none. Stacks and
// people each own theirs; saves hold it as it stands.

#include "items/item_id.h"

ref<record> loot_mod_cont_create();  // with every position, all empty
void loot_mod_cont_clear(record& mods);
void loot_mod_cont_copy_from_default(record& mods, item_id weapon);  // the attachments of a new weapon
void loot_mod_cont_copy_to(const record& from, record& to);
ref<record> loot_mod_cont_duplicate(const record& mods);

void loot_mod_cont_set(record& mods, key position, item_id attachment);
void loot_mod_cont_delete(record& mods, key position);
// Returns "no_item" also without a container, and for an attachment that the game data no longer know.
key loot_mod_cont_get(const ref<record>& mods, key position);
bool loot_mod_cont_exists(const ref<record>& mods, key position);

double loot_mod_cont_get_value(const ref<record>& mods);  // price
