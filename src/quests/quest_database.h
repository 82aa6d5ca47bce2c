#pragma once
// Every quest that there is: the fixed ones and those of mods, which all slots share, and the slot's eight daily ones.

#include "quests/quest_records.h"

#include <array>
#include <deque>

constexpr int daily_quest_count = 8;
std::string daily_quest_id(int index);
bool is_daily_quest_id(std::string_view id);

void init_quest();  // back to the game's own quests and pools, without what mods did to them

quest_def* quest_definition(std::string_view id);  // null for an unknown quest
const std::deque<quest_def>& quest_database();     // without the daily ones
quest_def* quest_add(quest_def quest);             // null when the id is taken, or reserved for a daily quest
std::array<std::optional<quest_def>, daily_quest_count>& daily_quests();

std::shared_ptr<quest_reward_list> quest_reward_pool(std::string_view name);  // null for an unknown pool

// NPC ids, by "bandit", "hunter", "green_army" or "crimson". Any other name is taken for the id of a single NPC.
std::vector<key> quest_kill_array(std::string_view name);

// For the migrations of old saves.
// Finds the list by the label that a daily quest has for its targets. None for the label of a single kind of NPC.
value quest_get_kill_list(std::string_view label);
value quest_get_next(std::string_view id);  // list of {id, npc_id}; none for an unknown quest
