#pragma once
// Tidies a grid of the open inventory screen.

#include "inventory/placements.h"

// Screens know them by number. The largest key comes first.
enum class sort_mode : int { random, value, weight, category, size, durability, quantity };

// Joins part stacks and lays all out anew; when they don't fit in that order, the largest go first. False, with a message and
// nothing changed, when they don't fit that way either.
bool ui_inventory_sort(sort_mode mode, key grid = placement::grid);
