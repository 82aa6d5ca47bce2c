#pragma once
// Copies what lies in the equipment slots into the local player's fields: the worn gear and the weapon in hand.

void player_init_load_items();  // called at the player's creation and whenever a slot has changed
