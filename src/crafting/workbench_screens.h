#pragma once
// Fills the grids of the two screens of the workbench, "crafting.ui" and "modding.ui". A grid grows downwards until all fits.

#include "items/loot.h"

loot ui_crafting_selection();  // the entry that was clicked; none after a change of tab
void ui_crafting_populate(std::string_view mode);
void ui_crafting_requirements_populate(const loot& entry);  // selects the entry and shows its materials

void crafting_go_to_modding(const loot& weapon);
void ui_modding_populate(key position);  // lists the attachments for that place of the weapon on the screen
