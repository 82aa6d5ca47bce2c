#pragma once
// The stash in the hub: numbered pages, which the slot holds as sections "chest_0", "chest_1" and on of the database "chest".
// Each page may have an icon, which then also names it.

#include "engine/graphics/sprites.h"
#include "items/loot.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Visits every page that is stored, whether or not the player has unlocked it.
void for_each_stash_page(const std::function<void(const ref<array>& stacks, std::string_view section)>& visit);

constexpr int most_stash_pages = 64;  // all kits and shelves of the game make 14; mods may hand out more
int stash_get_unlocked();
void increase_storage_slot(int pages);
ref<array> stash_get_page(int page);                 // the stored list itself; a new one for a page that was never used
void stash_set_page(int page, ref<array> stacks);    // the slot is saved soon after
std::vector<ref<array>> stash_get_unlocked_pages();  // those that were ever used

// Puts a stack into the first page with room for it, and onto the screen if that shows this page. False when the stash is full.
bool stash_put(const loot& stack);
void stash_squeeze_in(const loot& stack);  // for a full stash: lays it over others in the corner of the first page

double stash_get_total_of_item(item_id item);  // with what containers hold
bool stash_item_exists(item_id item);
double stash_get_total_value();

// Icons by their number; 0 is none.
constexpr int stash_sprite_count = 13;
int stash_get_sprite_index(int page);
void stash_sprite_set(int page, int picture);
sprite_id stash_get_sprite_database(int picture);
std::string_view stash_get_name(int picture);
std::string stash_get_title(int page);  // as the player reads it
void stash_sprite_sync();               // gives screens the list of icons by page
