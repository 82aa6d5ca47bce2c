#pragma once
// Making things. An entry of the workbench is a stack with requirements: a new one for what a recipe makes, or the player's own
// for a repair. The requirements are kept beside the stack, so that none of them is ever saved with it.

#include "crafting/recipes.h"
#include "items/loot.h"

void loot_add_crafting_data(const loot& entry, crafting_requirements needs);
const crafting_requirements* loot_get_crafting_data(const loot& entry);  // null without any; valid until the next change
void crafting_forget_entries();
std::vector<loot> loot_get_crafting_requirement_items(const loot& entry);  // new stacks, one for each material

// An entry without requirements meets them if that is allowed, and is fatal otherwise.
bool crafting_meet_requirements(const loot& entry, bool allow_missing, bool show_messages);
bool crafting_meet_requirements_only_modules(const loot& entry, bool allow_missing);

// A kit is made only for the level at which its module stands. True refuses.
bool crafting_check_already_installed_module(const loot& entry);
bool crafting_check_level2_module(const loot& entry);

void crafting_craft(const loot& entry);  // a refusal tells the player why, and takes nothing
void crafting_remove_raw_materials(const loot& entry);
