#pragma once
// The weight that the player carries, and its limit.

#include "core/geometry.h"
#include "items/loot.h"

constexpr double overweight_margin = 5;  // kg above the limit that can still be dragged along

double inventory_weight_in_bag(const loot& stack);  // of all of it; what a container holds weighs nothing
double inventory_calculate_max_weight(item_id backpack);

// Works out both for the local player, as an open inventory screen has it or else as it is stored.
void inventory_check_weight();

// For a stack, from green for light or dear to red for heavy or worthless.
enum class item_overlay { weight, value };
colour item_overlay_get_color(const loot& stack, item_overlay kind);
