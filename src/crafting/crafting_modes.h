#pragma once
// The tabs of the workbench, each known by a short text, its macro. An unknown macro is fatal.

#include "crafting/recipes.h"
#include "items/loot.h"

class ui_class;

void crafting_initialize();       // forgets all entries, as the recipes may have changed
ref<array> crafting_get_modes();  // the macros, in the order of the tabs
std::string_view crafting_mode_get_name(std::string_view macro);
std::vector<loot> crafting_mode_get_loot_array(std::string_view macro);  // the entries listed before lose their requirements
const ui_class& crafting_mode_get_ui_constructor(std::string_view macro);
void crafting_mode_execute(std::string_view macro, const loot& entry);

std::vector<loot> crafting_loot_array_from_type(crafting_type type);

// These return the stored stacks themselves: those that the player carries and, in the hub, those of the stash after them.
std::vector<loot> inventory_and_stash_get_repairable_array();
std::vector<loot> inventory_and_stash_get_moddable_array();
