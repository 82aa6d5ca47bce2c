#pragma once

#include "items/item_definitions.h"

// Fills the definition from its record. Returns what the record lacks, "" when it is whole.
std::string compile_item(item_definition& item);

// Mods may store any number. Those of compiled items stay within this limit, so that the product of a few is
// finite and a time fits an int.
constexpr double largest_item_amount = 1e8;
