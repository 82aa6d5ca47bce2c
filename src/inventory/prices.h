#pragma once
// What a stack is worth, in roubles and not rounded.

#include "items/loot.h"

double loot_get_value_per_unit(const loot& stack);
double loot_get_value(const loot& stack);
