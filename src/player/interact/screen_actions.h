#pragma once
// Opens the local player's screens. Each function puts its screen on top
// and sets the player's state. It returns true when it did.

#include "core/value.h"

bool player_action_open_chest(instance_id container);
bool player_action_open_inventory();
bool player_action_open_stash();
bool player_action_open_trader(instance_id trader);
bool player_action_open_pda();
bool player_action_open_minimap();
bool player_action_talk_to_npc();      // with speaker_nearest()
bool player_action_teleport_to_npc();  // the hub's quick-move menu
bool player_action_open_sleep_screen();
bool player_action_open_crafting();

bool player_action_quick_slot();  // true when the key of one was pressed, whether or not it held anything
