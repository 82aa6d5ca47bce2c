/*
 * Steps a running game on a raid and asks the audio engine which ambient voices are sounding. A
 * fixture moves the player between a spot outdoors and one below the map, where interiors lie, and
 * steps the game after each move so that the sounds can follow. The tests set weather and hour
 * first, then wait for a sound or its absence.
 */
#include "engine/audio/audio.h"
#include "engine/world/frame.h"
#include "environment/sound/sound_tables.h"
#include "environment/weather/emission.h"
#include "zone.h"

namespace {

struct listener : zone {
    listener()
    {
        go_on_raid();
        set_drawing(false);
        place_ = local_player()->position();
    }
    ~listener() { set_drawing(true); }

    void go_indoors() { stand({place_.x, raid_map_height() + 100}); }
    void go_outdoors() { stand(place_); }

private:
    void stand(point place)
    {
        local_player()->set_position(place);
        step(2);
    }
    point place_;
};

bool a_bird_sings()
{
    return std::ranges::any_of(numbered_sounds("snd_songbird", 7), [](asset_id song) { return is_playing(song); });
}

}

TEST_CASE_FIXTURE(listener, "birds sing by day and in dry weather")
{
    const struct {
        int hour;
        const char* weather;
        bool sing;
    } rows[] = {{10, "rain_1", false}, {12, "snow_1", false}, {23, "sun_1", false}, {16, "sun_1", true}};
    for (const auto& row : rows) {
        CAPTURE(row.hour);
        set_weather(row.weather);
        // The clock only moves forward: from 23 to 16 o'clock this gives (16 - 23 + 24) % 24 = 17
        // hours.
        time_increment_hours((row.hour - time_get_hours() + 24) % 24);
        step(weather_transition_frames);
        CHECK(until(a_bird_sings, 3600) == row.sing);
    }
    // The last row leaves a sunny afternoon with a bird singing, so silence now is due to the
    // house alone.
    go_indoors();
    CHECK_FALSE(a_bird_sings());
}

TEST_CASE_FIXTURE(listener, "an emission silences the birds but no shots, and is not heard in a house")
{
    const asset_id rumble = sound_by_name("snd_rumble_long"), sweep = sound_by_name("snd_sweep_long_1");
    set_weather("sun_1");
    step(weather_transition_frames);
    REQUIRE(emission_start());
    step(240);
    // Either sound ends the wait, so the next check proves it was the rumble.
    REQUIRE(until([=] { return a_bird_sings() || is_playing(rumble); }, 2000));
    CHECK_FALSE(a_bird_sings());
    go_indoors();
    CHECK_FALSE(is_playing(rumble));
    go_outdoors();
    CHECK(is_playing(rumble));

    REQUIRE(until([=] { return is_playing(sweep); }, 4000));
    CHECK(play_sound(sound_by_name("snd_ak_101")));  // the storm leaves voices for shots
    go_indoors();
    CHECK_FALSE(is_playing(sweep));
    go_outdoors();
    CHECK(is_playing(sweep));  // or the shock wave would come without a warning
}
