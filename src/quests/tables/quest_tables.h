#pragma once
// The game's own quests and the pools that their rewards come from. A quest's words stand in the language tables as
// `quest.ID.name`, `quest.ID.text` and, for an objective with a line of its own, `quest.ID.objective_N`, counted from 1.

#include "core/text_map.h"
#include "quests/quest_records.h"

using quest_reward_database = text_map<std::shared_ptr<quest_reward_list>>;
quest_reward_database reward_pools();

std::vector<quest_def> story_quests(const quest_reward_database& pools);
std::vector<quest_def> green_army_quests(const quest_reward_database& pools);
std::vector<quest_def> crimson_quests(const quest_reward_database& pools);
std::vector<quest_def> side_quests(const quest_reward_database& pools);
