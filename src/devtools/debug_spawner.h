#pragma once
// The item spawner of debug mode: a screen that gives the player any item. It shows one category at a time, on pages
// of 22 x 15 cells.

#include "items/loot.h"

#include <array>
#include <span>
#include <string_view>
#include <vector>

constexpr std::array<std::string_view, 10> debug_spawner_array{
    "weapon", "ammo", "attachment", "medication", "consumable", "generic", "equipment", "book", "module", "container"};

// Makes one stack for each item and gives it a place and a `page`. It begins a new page when an item doesn't fit, and never
// goes back to fill an earlier one. Items without a sprite or larger than a page are left out and logged.
std::vector<loot> debug_spawner_pack(std::span<const key> items);

void debug_spawner_initialize();  // packs all categories; called for each room, because mods may have added items
void debug_spawner_open();
bool debug_spawner_is_open();
int debug_spawner_page_count(std::string_view category);  // at least 1
void ui_debug_spawner_populate(std::string_view category, int page);
