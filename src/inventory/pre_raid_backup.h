#pragma once
// A raid is played with a copy of the inventory. Meanwhile the slot only holds what a death can't take, so leaving the game in
// mid-raid costs the same as dying. After a death the player has what the slot held at departure, and rewards of quests that he
// turned in on the raid. It doesn't matter what he sold, scrapped, handed in or used up there.

#include "core/value.h"
#include "items/item_id.h"

// Call it on departure and on the way back, each time before the inventory's database is switched. Money and health are those
// of the raid, even after a death.
void inventory_handle_pre_raid_backup(bool going, bool survived = true);

// Adds the reward of a quest that was turned in on a raid to the slot, because the quest stays turned in after a death as well.
// An item that a death can take is not added.
void inventory_backup_add_item(item_id item, double received);

void loot_array_remove_gambled_items(array& stacks);  // those that a death takes at the slot's difficulty
