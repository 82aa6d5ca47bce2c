#pragma once
// The rules of the workbench. An entry on its screen is a new stack for the product of a recipe, or the player's own stack for a
// repair or for modding. The first two have requirements. These are kept apart from the stack, so they are never saved with it.

#include "crafting/recipes.h"
#include "items/loot.h"

void loot_add_crafting_data(const loot& entry, crafting_requirements needs);
const crafting_requirements* loot_get_crafting_data(const loot& entry);  // null without any; valid until the next change
void crafting_forget_entries();
std::vector<loot> loot_get_crafting_requirement_items(const loot& entry);  // new stacks, one for each material

// True when the player has everything that the entry requires, and for every entry in debug mode. Otherwise an entry without
// requirements is fatal unless `allow_missing` is true.
bool crafting_meet_requirements(const loot& entry, bool allow_missing, bool show_messages);
bool crafting_meet_requirements_only_modules(const loot& entry, bool allow_missing);

// A kit upgrades a module from a certain level. These return true when the kit is refused: the first because the module is
// above that level, the second because it isn't at that level. For the second, a module that isn't installed has level 0.
bool crafting_check_already_installed_module(const loot& entry);
bool crafting_check_level2_module(const loot& entry);

void crafting_craft(const loot& entry);  // a refusal tells the player why, and takes nothing
void crafting_remove_raw_materials(const loot& entry);
