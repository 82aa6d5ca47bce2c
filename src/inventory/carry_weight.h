#pragma once
// The weight that the player carries, and its limit.

#include "core/geometry.h"
#include "items/loot.h"

constexpr double overweight_margin = 5;  // kg above the limit that can still be dragged along

double inventory_weight_in_bag(const loot& stack);  // of the whole stack; the content of a container weighs nothing
double inventory_calculate_max_weight(item_id backpack);

// Updates the local player's weight and its limit, from the open inventory screen or else from the stored inventory.
void inventory_check_weight();

// The colour that marks a stack by its weight or value, from green (light, valuable) to red (heavy, worthless).
enum class item_overlay { weight, value };
colour item_overlay_get_color(const loot& stack, item_overlay kind);
