#pragma once
// Quests as a slot stores them. What is read may come from an older version
// or a damaged file, so bad values are replaced or dropped.

#include "quests/quest_state.h"

value to_value(const class_quest_state& slot);
class_quest_state quest_state_from_value(const value& stored);

value to_value(const quest_def& quest);
std::optional<quest_def> daily_quest_from_value(const value& stored, int index);  // none for what is no record

value to_value(const std::vector<key>& ids);
value to_value(const quest_reward_list& entries);
value to_value(const std::vector<class_next_quest>& follow_ups);
