#pragma once
// When a mod is gone, its weapons are removed from the slot. The attachments and rounds in them that the game still knows are
// kept for the player.

#include "items/loot.h"

#include <vector>

// Returns these parts as new stacks, from the weapons in inventory and stash. Call it before the unknown weapons are removed.
std::vector<loot> parts_of_unknown_weapons();

// Puts the parts into the stash, or into the inventory when it is full. With no room
// in either a stack lies in the stash's corner, over others.
void stow_parts(const std::vector<loot>& parts);
