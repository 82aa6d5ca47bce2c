#pragma once
// A raid is played with a copy. The slot keeps what a death can't take, so that also leaving the game in mid-raid costs just
// that.

#include "core/value.h"

// On departure, before the inventory's database is switched, and on the way back, before it is switched again. Money and health
// are those of the raid either way.
void inventory_handle_pre_raid_backup(bool going, bool survived = true);

void loot_array_remove_gambled_items(array& stacks);  // what a death costs under the slot's difficulty
