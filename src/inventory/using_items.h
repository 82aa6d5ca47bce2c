#pragma once
// The actions "Use" and "Consume" of a stack's menu (inventory/loot_actions.h).

#include "items/loot.h"

void loot_action_use_now(const loot& stack);
void loot_action_consume_now(const loot& food);

bool repair_fits_armor(item_id kit, item_id armor);
