#pragma once
// Materials that the player has marked as wanted, for a recipe or a quest.

#include "items/item_id.h"

bool item_is_tracked(item_id item);
