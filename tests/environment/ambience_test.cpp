#include "engine/audio/audio.h"
#include "engine/world/frame.h"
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

}

TEST_CASE_FIXTURE(listener, "an emission is not heard in a house")
{
    const asset_id rumble = sound_by_name("snd_rumble_long");
    REQUIRE(emission_start());
    REQUIRE(until([=] { return is_playing(rumble); }, 2000));
    go_indoors();
    CHECK_FALSE(is_playing(rumble));
    go_outdoors();
    CHECK(is_playing(rumble));
}
