#pragma once
// Tells mods about the roaming groups, and lets them add groups. The records are made anew for each call.

#include "ai/roaming/state.h"

// Returns {group_id, template, members: those awake, members_alive, x, y, state, in_combat}.
value ai_roaming_mod_group_info(const ai::roaming_group& group);
ref<array> ai_roaming_mod_groups();  // the living ones

// Returns {roaming_on, preset, character, character_detail, arrival_rhythm, raid_seconds, groups_alive, arrivals_left}, and
// undefined outside a raid.
value ai_roaming_mod_raid_info();

// Creates a group, at an edge of the map when no place is given. Returns its record, or
// undefined when it can't be made or the place is off the map.
value ai_roaming_mod_spawn_group(std::string_view template_name, std::optional<point> place = {});
