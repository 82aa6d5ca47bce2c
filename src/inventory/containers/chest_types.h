#pragma once
// The types of containers: what each holds and how it behaves. They are the records of the game data's usage "chests". Every
// getter stops the game for an unknown type.

#include "engine/graphics/sprites.h"
#include "items/item_id.h"

#include <array>

struct gamedata_table;

inline constexpr std::array<std::string_view, 5> chest_rarities{"common", "uncommon", "rare", "epic", "legendary"};

void chest_types_load(gamedata_table& chests);  // fills in what a record lacks, and the shared lists of items
// Does the same for a type that the current mod wrote, and replaces the name of its sprite by the
// sprite. False for an unknown type.
bool chest_resolve_entry(key type);
ref<record> chest_new_type();                         // every field at its start value
void chest_store_type(key type, ref<record> fields);  // adds it, or replaces it whole
record* chest_find_type(key type);                    // null for an unknown one
bool chest_type_exists(key type);
bool chest_is_items_preset(std::string_view name);  // true for the name of a shared list of items

std::string chest_get_name(key type);  // a key of the language tables
sprite_id chest_get_sprite(key type);
asset_id chest_get_open_sound(key type);

ref<array> chest_get_item_array(key type);           // rows of {item, rarity}; the stored list itself
ref<array> chest_get_special_items_array(key type);  // rows of {item, chance}
double chest_get_chance_uncommon(key type);          // percent
double chest_get_chance_rare(key type);
double chest_get_chance_epic(key type);
double chest_get_chance_legendary(key type);
double chest_get_item_count_min(key type);  // for what the hub's modules produce, it grows with their levels
double chest_get_item_count_max(key type);

bool chest_is_drop(key type);        // a body, with the weapon of the dead
bool chest_is_from_enemy(key type);  // crows may come
bool chest_get_always_max_durability(key type);
bool chest_get_always_seen(key type);  // otherwise the player has to search for all but weapons, armour and backpacks
bool chest_get_decay_items(key type);
bool chest_get_destroy_when_empty(key type);
