#pragma once
// Things that happen once in a story.

#include <array>

constexpr int story_action_count = 17;
std::array<bool, story_action_count>& story_actions_done();

// Places in that list, which saves know by number.
constexpr int story_forest_trader_killed = 1, story_crystal_scientist_met = 5, story_junk_trader_killed = 11,
              story_spy_mutilated = 15;
