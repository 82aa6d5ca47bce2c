#pragma once
// Each copies one piece of the live game into the slot: on leaving for a raid, on pausing, after a raid, on a new level.
// They write the file when something changed, but not on a raid.

void save_exp();
void save_player_status();  // vitals and money; the place too while in the hub
void save_skill_and_base();
void save_stat();  // always counts as a change
void save_time();
void save_unique_action();

// All of them and what other areas keep for the slot, in one write.
void save_hub_state();

void load_unique_action();
