/*
 * Drives the bunker's radio the way a player does, with its device, cassettes, switch and skip,
 * and checks the voice that a speaker object is playing. The radio's state lives in one shared
 * struct and is saved to the database, from which it is read again on entering the hub. To avoid
 * waiting through whole tracks, the tests move the playing voice close to its end.
 */
#include "engine/world/rooms.h"
#include "environment/sound/radio.h"
#include "environment/sound/radio_objects.h"
#include "foundation/save_database.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "player/interact/hub_devices.h"
#include "world/gamedata.h"
#include "zone.h"

namespace {

// Asked anew at each use, since a new track brings a new voice.
voice on_the_air() { return first_as<radio_speaker_play_music>(kind_by_name("radio_speaker_play_music"))->track_instance; }

item_id any_cassette()
{
    // Skips cassettes whose track is unlocked by default, as playing one would change nothing that
    // the test could see.
    for (const key id : item_ids())
        if (item_get_category(id) == "cassette" && !radio_get_unlocked_by_default(item_cassette_get_radio_track_id(id)))
            return id;
    return no_item;
}

}

TEST_CASE_FIXTURE(zone, "the radio plays a cassette, goes on to the next track, and is still on at the next visit")
{
    const item_id cassette = any_cassette();
    const key track = item_cassette_get_radio_track_id(cassette);
    use_hub_device(*local_player(), enum_p_int::radio_on);
    inventory_add_item(cassette, 1);
    use_hub_device(*local_player(), enum_p_int::radio_cassette);
    CHECK_FALSE(inventory_item_exists(cassette));
    CHECK(db_read_ext("general", "radio", "unlocked")[track].truthy());  // whatever happens to the program next
    const voice playing = on_the_air();
    CHECK(voice_sound(playing) == radio_get_sound(track));
    radio_switch(false);
    radio_change_volume(9);
    radio_switch(true);
    // The same voice means that the track went on, and was not started a second time.
    CHECK(on_the_air() == playing);
    set_voice_position(radio_struct().master_instance, sound_length(radio_get_sound(track)) - 1);
    REQUIRE(until([&] { return !(radio_struct().track_now == track); }));
    CHECK(is_playing(on_the_air()));

    radio_save();
    go_to_room(hub_room);
    step(20);
    CHECK(radio_struct().on);
    // The change by 9 was capped at full volume.
    CHECK(radio_struct().volume == 1);
    CHECK(radio_struct().unlocked.size() == 2);
    CHECK(is_playing(on_the_air()));
}

TEST_CASE_FIXTURE(zone, "a track that is gone, or has no sound, doesn't silence the radio")
{
    // Written before the hub is entered, because the radio reads its saved state there.
    db_write_ext("general", "radio", "on", true);
    db_write_ext("general", "radio", "track_now", "of_a_mod");
    go_to_room(hub_room);
    step(20);
    CHECK(voice_sound(on_the_air()) == radio_get_sound(key("main_menu_2")));

    // An empty record: the track exists and can be unlocked, but has no sound to play.
    gamedata("radio_music").records->set("mute", make_ref<record>());
    radio_unlock_track(key("mute"));
    radio_struct().track_now = key("mute");
    radio_next_track(false);
    step(20);
    CHECK(is_playing(on_the_air()));
}

TEST_CASE_FIXTURE(zone, "a radio that is switched on, or skipped, in the middle of its only track begins it anew at its end")
{
    const double length = sound_length(voice_sound(on_the_air()));
    // Moves the track to 2 seconds before its end on every speaker, so that none of them is left
    // behind.
    each_as<radio_speaker_play_music>(kind_by_name("radio_speaker_play_music"),
        [&](const auto& speaker) { set_voice_position(speaker.track_instance, length - 2); });
    radio_switch(true);
    SUBCASE("switched on") {}
    SUBCASE("skipped") { radio_skip_track(); }
    REQUIRE(until([] { return !is_playing(on_the_air()); }));
    step(30);
    REQUIRE(is_playing(on_the_air()));
    // Half a second after the end, a position below 1 shows that the track began anew.
    CHECK(voice_position(on_the_air()) < 1);

    stop_sound(on_the_air());  // other sounds took its voice
    step(30);
    CHECK(is_playing(on_the_air()));
}
