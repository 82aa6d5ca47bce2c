#pragma once
// Where the conductor takes the player.

#include "world/location.h"

#include <string>

std::string npc_dialogue_map_get_name(area_id map);  // its key in the language tables; "???" outside the hub and raids
bool npc_dialogue_map_is_unlocked(area_id map);
void npc_dialogue_map_go(area_id map);  // or says that it is too early
