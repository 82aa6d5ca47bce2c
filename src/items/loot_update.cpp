#include "items/loot_update.h"

#include "core/log.h"

void loot_array_update_to_mv32(array&, std::string_view) { NOT_BUILT("loot update"); }
