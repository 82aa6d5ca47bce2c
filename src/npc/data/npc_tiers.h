#pragma once

#include "npc/data/npc_fields.h"

// Returns the definition of a soldier of "Bandits", "Green Army", "Crimson Corporation", "Hunter" or "Watcher". The tier is
// drawn to suit the player's level, the map and the story. Outside a raid, or for another name, the game stops.
npc_key preset_assign_to_npc(std::string_view side);
