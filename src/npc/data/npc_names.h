#pragma once
// Names for the rank and file.

#include "npc/data/npc_fields.h"

#include <string>

// The definition's name in the player's language, with "{bandit}", "{english}" and "{Watcher}" filled in.
std::string npc_generate_name(npc_key id);

std::string generation_name(bool surname);
std::string generation_name_eng(bool surname);
std::string generation_name_watcher();  // six digits
