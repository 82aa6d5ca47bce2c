#pragma once
// What mods may know of the roaming groups, as records made afresh for each call, and the groups that they add.

#include "ai/roaming/state.h"

// {group_id, template, members: those awake, members_alive, x, y, state, in_combat}
value ai_roaming_mod_group_info(const ai::roaming_group& group);
ref<array> ai_roaming_mod_groups();  // the living ones

// {roaming_on, preset, character, character_detail, arrival_rhythm, raid_seconds, groups_alive, arrivals_left}; none outside a
// raid
value ai_roaming_mod_raid_info();

// Without a place it comes in at an edge. Gives the group's record; none when it can't be made, or the place is off the map.
value ai_roaming_mod_spawn_group(std::string_view template_name, std::optional<point> place = {});
