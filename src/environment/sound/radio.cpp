/*
 * Holds the state of the radio, loads and saves it with the slot, and keeps the master voice and
 * the speakers on one track. The controls change the state first and then sync the voices. Where
 * both are synced, radio_master_sync comes before radio_hub_sync, because the speakers are given
 * the position that the master has by then. radio_check_track_end, repeated by the radio set's
 * timer, moves on to another track when the master has ended.
 */
#include "environment/sound/radio.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/random.h"
#include "environment/sound/radio_objects.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "mods/mod_assets.h"
#include "world/gamedata.h"

namespace {

slot_state<radio_state> radio;
constinit kind_ref music_speaker{"radio_speaker_play_music"};

bool track_exists(key track) { return track && gamedata("radio_music").records->has(track); }

value track_record(key track)
{
    if (!track_exists(track))
        trace_error("Radio Music \"", track, "\" not recognised");
    return gamedata("radio_music").records->get(track);
}

// The track is tested first because radio_get_sound is fatal for an unknown one; here that gives
// an empty asset instead.
asset_id current_sound() { return track_exists(radio->track_now) ? radio_get_sound(radio->track_now) : asset_id{}; }

// Speakers may be playing the track already, because the radio was off for a while or because there is no other track. The
// new master voice then joins them at their position. If it started from the beginning, it would end long after them, and
// at their end they would jump back to its position.
void join_speakers(asset_id sound)
{
    each_as<radio_speaker_play_music>(music_speaker, [&](const auto& speaker) {
        if (is_playing(speaker.track_instance) && speaker.prev_track == sound)
            set_voice_position(radio->master_instance, voice_position(speaker.track_instance));
    });
}

// Chooses another track than the current one, if there is one with a sound.
void choose_track()
{
    std::vector<key> others;
    for (const key track : radio->unlocked)
        if (!(track == radio->track_now) && track_exists(track) && sound_exists(radio_get_sound(track)))
            others.push_back(track);
    // With no other playable track the list is empty, nothing is picked and track_now stays, so
    // radio_next_track plays the same track again.
    if (const key* chosen = cosmetic_random().pick(others))
        radio->track_now = *chosen;
}

}

radio_state& radio_struct() { return *radio; }

void radio_load()
{
    const auto read = [](const char* name) { return db_read_ext("general", "radio", name); };
    *radio = {};
    const value unlocked = read("unlocked");
    // Goes through the tracks of the game data, not the stored ones, which is how tracks that no
    // longer exist drop out.
    for (const key track : gamedata("radio_music").ids)
        if (radio_get_unlocked_by_default(track) || unlocked[track].truthy())
            radio_unlock_track(track);
    if (const key stored(read("track_now").text()); track_exists(stored))
        radio->track_now = stored;
    radio->on = read("on").truthy();
    radio->volume = std::clamp(read("volume").number(radio->volume), 0.0, 1.0);
    radio->loop_track = read("loop_track").truthy();
}

void radio_save()
{
    // Tracks of a mod that is switched off stay unlocked for its return.
    const value before = deep_copy(db_read_ext("general", "radio", "unlocked"));
    // Adds to a copy of what the slot holds, or to a new record if it holds none, so entries
    // absent from the current list are written back too.
    const ref<record> unlocked = before.is_record() ? ref<record>(before.as_record()) : make_ref<record>();
    for (const key track : radio->unlocked)
        unlocked->set(track, true);
    db_open("general");
    db_write("radio", "on", radio->on);
    db_write("radio", "track_now", radio->track_now);
    db_write("radio", "volume", radio->volume);
    db_write("radio", "unlocked", unlocked);
    db_write("radio", "loop_track", radio->loop_track);
    db_close();
}

void radio_switch(bool on)
{
    radio->on = on;
    // While the radio is off radio_check_track_end does nothing, so the master may have run out;
    // this starts it again. If it is still playing, its position is kept.
    if (on)
        radio_master_sync();
    radio_hub_sync();
}

void radio_change_volume(int steps)
{
    // Rounds to whole tenths so that repeated steps gather no error: 0.5 and one step give 6 / 10
    // = 0.6. At either end further steps change nothing.
    radio->volume = std::clamp(nearest_whole(radio->volume * 10 + steps) / 10, 0.0, 1.0);
    radio_hub_sync();
}

void radio_skip_track()
{
    // Cleared before the next track starts, since the new voice takes its looping from this flag.
    radio->loop_track = false;
    radio_next_track();
    radio_track_name_pop_up(radio->track_now);
}

void radio_set_loop(bool loop)
{
    radio->loop_track = loop;
    radio_master_sync();
    radio_hub_sync();
}

void radio_insert_cassette()
{
    if (const key track = radio_add_cassette()) {
        radio->track_now = track;
        // Without choosing, as a random choice would replace the cassette's track that was just
        // set.
        radio_next_track(false);
    }
}

void radio_track_name_pop_up(key track)
{
    draw_text_with_box(language_get_string(radio_get_name(track)) + " - " + language_get_string(radio_get_artists(track)), false);
}

void radio_master_sync(bool restart)
{
    // A voice that is still playing only takes over the loop flag, so syncing again and again
    // never interrupts the broadcast.
    if (!restart && is_playing(radio->master_instance))
        return set_voice_loop(radio->master_instance, radio->loop_track);
    // The handle is emptied even if no new sound follows, so an old voice can't be taken for a
    // track that has just ended.
    stop_sound(std::exchange(radio->master_instance, {}));
    const asset_id sound = current_sound();
    if (!sound_exists(sound))
        return;
    // Played at volume 0: it only keeps the time for the speakers.
    radio->master_instance = play_sound(sound, radio_priority, radio->loop_track, 0);
    join_speakers(sound);
}

void radio_hub_sync()
{
    const asset_id sound = current_sound();
    // Without a playing master the position is 0, and speakers that have to start do so from the
    // beginning.
    const double seconds = is_playing(radio->master_instance) ? voice_position(radio->master_instance) : 0;
    each_as<radio_speaker_play_music>(music_speaker, [&](auto& speaker) { speaker.join_broadcast(sound, seconds); });
}

void radio_check_track_end()
{
    if (!radio->on)
        return;
    // Only a master that was started can have ended. An empty one falls through to
    // radio_master_sync, which starts the current track; a track without a sound is skipped.
    const bool has_ended = radio->master_instance && !is_playing(radio->master_instance) && !radio->loop_track;
    if (has_ended || !sound_exists(current_sound()))
        return radio_next_track();
    radio_master_sync();
    radio_hub_sync();  // a speaker may have ended before the master, or lost its voice to other sounds
}

void radio_next_track(bool choose)
{
    if (radio->unlocked.empty())
        return;
    if (choose)
        choose_track();
    // Forces a restart, because the master may still be playing the track before.
    radio_master_sync(true);
    radio_hub_sync();
}

key radio_add_cassette()
{
    const item_id cassette = radio_find_first_cassette_in_inventory();
    const key track = item_exists(cassette) ? item_cassette_get_radio_track_id(cassette) : key();
    // Tested before anything is removed, so a cassette with an unknown track isn't used up. Having
    // no cassette ends here too, with the same message.
    if (!track_exists(track)) {
        draw_text_with_box("No Casssette found");
        return {};
    }
    const db_batch batch;  // no write of the slot may lack both the cassette and its track
    inventory_remove_item(cassette, 1);
    radio_unlock_track(track);
    radio_save();
    draw_text_with_box("Track Unlocked");
    return track;
}

void radio_unlock_track(key track)
{
    if (!contains(radio->unlocked, track))
        radio->unlocked.push_back(track);
}

item_id radio_find_first_cassette_in_inventory()
{
    const ref<array> stacks = inventory_get_items();
    for (const value& stored : *stacks)
        if (const loot stack(stored); stack.quantity() > 0 && item_get_category(stack.item()) == "cassette")
            return stack.item();
    return no_item;
}

std::string radio_get_name(key track) { return std::string(track_record(track)["name"].text()); }
std::string radio_get_artists(key track) { return std::string(track_record(track)["artists"].text()); }
asset_id radio_get_sound(key track) { return mods_find_sound(key(track_record(track)["sound_id"].text())); }
bool radio_get_unlocked_by_default(key track) { return track_record(track)["unlocked_by_default"].truthy(); }
