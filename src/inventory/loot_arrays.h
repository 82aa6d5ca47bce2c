#pragma once
// Lists of stacks, wherever they lie. Stacks that were used up count nowhere.

#include "items/loot.h"

double loot_get_units_left(const loot& stack);                           // without the one that is being eaten or thrown
double loot_fill(const loot& stack, double units);                       // returns the units that found no room on it
bool loot_holds_item(const loot& container, item_id item);               // it is a container for this item
double loot_array_get_total_of_item(const array& stacks, item_id item);  // with what containers hold
double loot_array_get_total_value(const array& stacks);
bool loot_array_item_exists(const array& stacks, item_id item);  // as a stack; the content of containers doesn't count
bool loot_array_clean_up_empty_items(array& stacks);             // true when there were any
