#pragma once
// What the local player wears and holds.

void player_init_load_items();  // from the inventory, at the player's creation and whenever a slot has changed
