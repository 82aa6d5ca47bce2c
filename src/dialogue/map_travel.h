#pragma once
// Where the conductor takes the player. Maps by their numbers, see game/location.h.

#include <string>

std::string npc_dialogue_map_get_name(int map);            // its key in the language tables; "???" outside the hub and raids
bool npc_dialogue_map_is_unlocked(int map);
void npc_dialogue_map_go(int map);                         // or says that it is too early
