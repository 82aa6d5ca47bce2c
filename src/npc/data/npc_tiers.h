#pragma once

#include "npc/data/npc_fields.h"

// Draws a soldier of "Bandits", "Green Army", "Crimson Corporation", "Hunter" or "Watcher" whose tier suits the player's level,
// the map and the story. Only in a raid: elsewhere, and for another name, the game stops.
npc_key preset_assign_to_npc(std::string_view side);
