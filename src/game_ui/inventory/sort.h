#pragma once
// Sorts the stacks in a grid of the open inventory screen.

#include "inventory/placements.h"

// The property by which the stacks are sorted, the largest first. Screens name it by number, so the order must stay.
enum class sort_mode : int { random, value, weight, category, size, durability, quantity };

// Merges stacks of the same item and lays all out anew. If they don't fit in that order, it merges nothing and begins with the
// largest ones. If that doesn't work either, it changes nothing, tells the player and returns false.
bool ui_inventory_sort(sort_mode mode, key grid = placement::grid);
