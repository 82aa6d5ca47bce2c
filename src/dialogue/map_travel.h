#pragma once
// The maps to which the conductor of the train takes the player.

#include "world/location.h"

#include <string>

std::string npc_dialogue_map_get_name(area_id map);  // a language key; "???" outside the hub and raids
bool story_has_opened(area_id map);
bool npc_dialogue_map_is_unlocked(area_id map);  // always true in debug mode
bool can_go_to_map();                            // tells the player when something that he carries holds him back
void npc_dialogue_map_go(area_id map);           // starts the raid, or tells the player why he can't go there
