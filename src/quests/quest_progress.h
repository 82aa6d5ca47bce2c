#pragma once
// Counts what the player does for the objectives of held quests. Interactions and the story's
// events fulfil their objectives directly (quest_state.h).

#include "engine/world/kinds.h"
#include "world/location.h"

void quest_count_kill(key npc_id);                  // by the player, on a raid
void quest_count_contract(int slot, kind_id dead);  // a target that the map generator picked for that place of the log

struct raid_outcome {
    area_id area;
    double xp, value_made;
};
void quest_count_survival(const raid_outcome& raid);

// Counts what is carried and stashed anew, then sees which quests are ready and tells the player. The controller does it
// every two seconds, and in the frame after an objective was fulfilled.
void quest_items_recount();
