#pragma once
// The hub's radio. All speakers play one broadcast: a silent master voice keeps its position, and a speaker that starts joins it
// there. Switching off only silences them.

#include "core/value.h"
#include "engine/audio/audio.h"
#include "items/item_id.h"

#include <vector>

struct radio_state {
    bool on = false;
    key track_now{"main_menu_2"};
    double volume = 0.5;
    std::vector<key> unlocked;
    bool loop_track = false;
    voice master_instance;
};
radio_state& radio_struct();

void radio_load();  // from the slot; tracks that no longer exist are dropped
void radio_save();

// The controls of the radio set.
void radio_switch(bool on);
void radio_change_volume(int steps);  // each is a tenth
void radio_skip_track();
void radio_set_loop(bool loop);
void radio_insert_cassette();
void radio_track_name_pop_up(key track);

void radio_master_sync(bool restart = false);
void radio_hub_sync();  // makes the speakers play what the state says
void radio_check_track_end();
void radio_next_track(bool choose = true);  // without `choose` the current track starts again
key radio_add_cassette();                   // uses up a cassette and returns its track, none without one
void radio_unlock_track(key track);
item_id radio_find_first_cassette_in_inventory();

// Facts about a track from the game data. An unknown track is fatal.
std::string radio_get_name(key track);
std::string radio_get_artists(key track);
asset_id radio_get_sound(key track);  // no asset when its sound isn't registered
bool radio_get_unlocked_by_default(key track);
