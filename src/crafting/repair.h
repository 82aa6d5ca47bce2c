#pragma once
// Mending weapons and armour at the workbench, for scrap.

#include "crafting/recipes.h"
#include "items/loot.h"

bool crafting_can_repair(const loot& gear);
crafting_requirements craft_get_repair_cost(const loot& gear);  // grows with its value and its damage

void crafting_repair(const loot& entry);  // a refusal tells the player why, and takes nothing
void loot_action_repair_from_crafting(const loot& gear);
