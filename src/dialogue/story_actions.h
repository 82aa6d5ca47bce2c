#pragma once
// Things that happen once in a story.

#include <array>

constexpr int story_action_count = 17;
std::array<bool, story_action_count>& story_actions_done();
