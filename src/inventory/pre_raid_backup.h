#pragma once
// A raid is played with a copy. The slot keeps what a death can't take, so that also leaving the game in mid-raid costs just
// that.

#include "core/value.h"
#include "items/item_id.h"

// On departure, before the inventory's database is switched, and on the way back, before it is switched again. Money and health
// are those of the raid either way.
void inventory_handle_pre_raid_backup(bool going, bool survived = true);

// For a deal on a raid that outlasts a death. What was received comes back unless it is at risk; what was handed over, and has
// left the inventory already, doesn't come back.
void inventory_backup_add_item(item_id item, double received);
void inventory_backup_remove_item(item_id item, double handed_over);

void loot_array_remove_gambled_items(array& stacks);  // what a death costs under the slot's difficulty
