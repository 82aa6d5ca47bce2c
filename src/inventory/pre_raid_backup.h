#pragma once
// A raid is played with a copy. The slot keeps what a death can't take, so that also leaving the game in mid-raid costs just
// that. A death gives back exactly what was kept at departure, whatever was sold, scrapped, handed in or used up since.

#include "core/value.h"
#include "items/item_id.h"

// On departure, before the inventory's database is switched, and on the way back, before it is switched again. Money and health
// are those of the raid either way.
void inventory_handle_pre_raid_backup(bool going, bool survived = true);

// The reward of a quest that was turned in on a raid outlasts a death, as the quest stays turned in, unless it is at risk.
void inventory_backup_add_item(item_id item, double received);

void loot_array_remove_gambled_items(array& stacks);  // what a death costs under the slot's difficulty
