#pragma once
// The game's own recipes. Their order is the order on the workbench's screen.

#include "crafting/recipes.h"

void add_built_in_recipes(std::vector<crafting_recipe>& table);
void add_chemical_recipes(std::vector<crafting_recipe>& table);  // learnt from the quest "chemical_document"
