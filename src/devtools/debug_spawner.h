#pragma once
// The screen that hands out any item in debug mode: a category at a time, on pages of 22 x 15 cells.

#include "items/loot.h"

#include <array>
#include <span>
#include <string_view>
#include <vector>

constexpr std::array<std::string_view, 10> debug_spawner_array{
    "weapon", "ammo", "attachment", "medication", "consumable", "generic", "equipment", "book", "module", "container"};

// One stack for each item, with its place and its `page`. A page that was left is not filled up later. An item without a sprite,
// or larger than a page, is left out with a log line.
std::vector<loot> debug_spawner_pack(std::span<const key> items);

void debug_spawner_initialize();  // packs every category; for each room anew, as mods may have added items
void debug_spawner_open();
bool debug_spawner_is_open();
int debug_spawner_page_count(std::string_view category);  // at least 1
void ui_debug_spawner_populate(std::string_view category, int page);
