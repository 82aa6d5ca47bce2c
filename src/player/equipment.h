#pragma once
// Copies what lies in the equipment slots into the local player's fields: the worn gear and the weapon in hand.

// Called at the player's creation, when the inventory screen closes, and when something else takes an equipped item away.
void player_init_load_items();
