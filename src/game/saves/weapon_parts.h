#pragma once
// A weapon leaves the slot with the mod that made it. The game's own attachments and rounds in it stay the player's.

#include "items/loot.h"

#include <vector>

// New stacks, from the inventory and the stash. Ask before the unknown weapons are taken out.
std::vector<loot> parts_of_unknown_weapons();

// Into the stash, else the inventory. With no room in either a stack lies in the stash's corner, over others.
void stow_parts(const std::vector<loot>& parts);
