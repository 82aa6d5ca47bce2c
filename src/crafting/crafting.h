#pragma once

#include "items/loot.h"

void lista_craft();          // the recipes
void crafting_initialize();  // the ways to craft

// A recipe is the stack that it makes; one without lists of materials is always met.
bool crafting_meet_requirements(const loot& recipe, bool tell_player);
bool crafting_meet_requirements_only_modules(const loot& recipe);

void ui_crafting_requirements_populate(const loot& recipe);
void crafting_go_to_modding(const loot& weapon);
void ui_modding_populate(const loot& weapon, key position);
