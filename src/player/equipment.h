#pragma once
// What the local player wears and holds.

void player_init_load_items();             // as the inventory has it: when he appears, and after its screen
