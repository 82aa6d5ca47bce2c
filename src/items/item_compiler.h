#pragma once

#include "items/item_definitions.h"

// Fills the definition from its record. Returns what the record lacks, "" when it is whole.
std::string compile_item(item_definition& item);

// Mods may store any number. Compiled ones stay within this, so that products of a few stay finite and times fit an int.
constexpr double largest_item_amount = 1e8;
