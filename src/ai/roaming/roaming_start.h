#pragma once
// The map generator calls these functions while it populates a raid.

#include "ai/roaming/state.h"
#include "world/location.h"

void ai_roaming_reset();           // no groups, no exits; the configuration is read anew
bool ai_roaming_has_spawn_data();  // without it the generator draws the groups from its own table

std::string_view ai_roaming_map_name(area_id area);  // its key in the roaming file
// Returns the template of each group that is there at the start. This also draws
// what kind of raid it is, and plans the later arrivals.
ai::name_list ai_roaming_choose_initial_groups(std::string_view map_key);

void ai_roaming_bind_roster();  // the members take the slots that their NPCs have got
void ai_roaming_add_exit(point at);
