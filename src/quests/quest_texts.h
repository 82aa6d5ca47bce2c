#pragma once
// Quests in words, in the player's language. For an unknown quest each gives a placeholder.

#include "quests/quest_state.h"

std::string quest_get_name(std::string_view id);
std::string quest_get_description(std::string_view id);

// A line for each objective. With a place of the log they show their progress.
std::string quest_get_objective_text(std::string_view id, const class_quest_state* slot = nullptr);
std::string quest_get_full_text(std::string_view id, const class_quest_state* slot = nullptr);

std::string quest_build_rewards_text(std::string_view id);  // before skills and difficulty
std::string quest_get_giver_name(const class_quest_state& slot);
