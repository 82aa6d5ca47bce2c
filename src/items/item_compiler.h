#pragma once

#include "items/item_definitions.h"

// Fills the definition from its record. Returns what the record lacks, "" when it is whole.
std::string compile_item(item_definition& item);
