#pragma once
// Events that happen only once in a story. The saved game stores which ones have happened.

#include <array>

constexpr int story_action_count = 17;
std::array<bool, story_action_count>& story_actions_done();
void save_unique_action();  // the list, into the slot
void load_unique_action();

// The index of each event in that list. Saved games use these numbers.
enum story_action : int {
    story_forest_trader_met = 0,
    story_forest_trader_killed = 1,
    story_gate_guards_passed = 2,
    story_first_extraction = 3,
    story_gate_guards_surprised = 4,
    story_crystal_scientist_met = 5,
    story_sewer_stranger_met = 7,
    story_crimson_leader_met = 8,
    story_junk_trader_met = 10,
    story_junk_trader_killed = 11,
    story_crimson_bunker_offered = 12,
    story_crimson_bunker_taken = 13,
    story_port_discussed = 14,
    story_spy_mutilated = 15,
    story_spy_reported = 16,
};
