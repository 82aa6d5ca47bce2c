#pragma once
// Where the conductor takes the player.

#include "world/location.h"

#include <string>

std::string npc_dialogue_map_get_name(area_id map);  // its key in the language tables; "???" outside the hub and raids
bool story_has_opened(area_id map);
bool npc_dialogue_map_is_unlocked(area_id map);  // in debug mode all are
bool can_go_to_map();                            // says so when something holds the player back
void npc_dialogue_map_go(area_id map);           // or says that it is too early
