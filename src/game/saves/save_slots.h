#pragma once
// The three games that a player can keep, each a file that the database group "shared" points at while its slot is selected.

#include "core/value.h"
#include "foundation/game_databases.h"

#include <functional>
#include <optional>
#include <string>

// `data_store` is the record that screens share: "loadout" and "play_prologue" are read from it, and "most_recent_save" goes
// into it.
void save_slots_start_up(ref<record> data_store = nullptr);

int slot_selected();
void saveslot_assign(const value& slot);  // whole numbers 1 to 3; anything else changes nothing
void aggiorna_save_slot(int slot);        // points the group at the slot's file
void clear_save_slot();

// Loads the selected slot while no game runs: in the main menu, and when a mod's room begins. A slot without a game that can be
// read is sealed, so that nothing is written into it.
void saveslot_open_selected();

void saveslot_new();                    // a new game in the selected slot, then the hub
bool saveslot_load(const value& slot);  // true when the game goes to the hub; else the slot before stays selected
bool saveslot_resume();                 // the slot that was saved last
void saveslot_reload();                 // migrates and repairs a slot that was just loaded
void saveslot_delete_cloud();           // the cloud copies of all three

// The facts about the slots that the menu shows. They are read from the files, without
// a change to the selected slot or its content in memory.
void mm_init_slot_metadata();
void mm_clear_slot_metadata();  // for the pause menu: no play times, and the slot being played is the newest
std::optional<int> most_recent_save();
double seconds_played_in_all_slots();
std::string saveslot_get_time(int slot);  // "2H 5M"; empty for a slot without a file
