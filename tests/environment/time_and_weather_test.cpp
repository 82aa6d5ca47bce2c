/*
 * Moves the game's clock by hours and days and checks what hangs on it: restocks, forecast,
 * temperature, radiation, precipitation, dusk and dawn, and emissions. The clock and the weather
 * are written to the database when the player leaves and read again in the next room, so many
 * tests save, change rooms and compare both sides. Long spans are jumped with the time functions,
 * followed by a step wherever the game has to react. Drawing is off in the long runs and has to be
 * switched on again at their end.
 */
#include "engine/audio/audio.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "engine/world/scenery.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/post_processing.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "environment/weather/emission.h"
#include "environment/weather/weather_particles.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/menu/pause.h"
#include "game/saves/hub_savers.h"
#include "mods/mod_events.h"
#include "player/player.h"
#include "player/sleep.h"
#include "world/raid_tally.h"
#include "zone.h"

#include <deque>

namespace {

// Leaves a mark that a restock wipes out; true when the last one is gone.
bool was_restocked()
{
    // Each call also sets the mark again, so a call whose result is ignored is a reset, and two
    // calls in a row can't report the same restock twice.
    const bool gone = db_read_ext("general", "Module preso", "slot_0").is_undefined();
    db_write_ext("general", "Module preso", "slot_0", true);
    return gone;
}

void enter_hub_again(running_game& game)
{
    // The hub takes its time from the database, so the clock has to be saved before the change of
    // rooms.
    save_time();
    go_to_room(hub_room);
    game.step(5);
}

std::vector<shader_controller::pass> passes() { return first_as<shader_controller>(kind_by_name("shader_controller"))->passes(); }
std::size_t pass_count() { return passes().size(); }

}

TEST_CASE_FIXTURE(zone, "ten days: the clock keeps time, goods come once a day, and the forecast comes true")
{
    int days = 0, restocks = 0;
    mods_listen("day_changed", [&](arguments) { ++days; });
    set_drawing(false);
    was_restocked();
    const calendar_date start = time_get_date();
    std::deque<key> foretold;
    for (int hour = 0; hour < 240; ++hour) {
        // Ten frames are 3 seconds, so both runs of steps and the jump of 3594 seconds make
        // exactly one hour, and 240 rounds make the ten days that are checked at the end.
        step(10);  // three seconds
        time_increment_seconds(3600 - 6);
        step(10);
        const weather_map_forecast& swamp = *weather_find_map(key("swamp"));
        // The last entry is the hour that has just come into the forecast. Once the queue is as
        // long as the forecast, its front was foretold for the present hour. Popping it keeps the
        // queue one short, so the comparison is made again in each later hour.
        foretold.push_back(swamp.weather_type.back());
        if (foretold.size() == forecast_hours) {
            REQUIRE(swamp.weather_type.front() == foretold.front());
            foretold.pop_front();
        }
        // At 3 o'clock, entry 0 is the dead of night and entry 12 is 15 o'clock.
        if (time_get_hours() == 3)
            CHECK(swamp.temperature[0] < swamp.temperature[12]);
        restocks += was_restocked();
    }
    CHECK(unix_time_of(time_get_date()) - unix_time_of(start) == 10 * 86400);
    CHECK(days == 10);
    CHECK(restocks == 10);
    CHECK(weather().phase == 2);

    game_pause();
    const auto paused_at = unix_time_of(time_get_date());
    step(100);
    CHECK(unix_time_of(time_get_date()) == paused_at);
    game_unpause();
    const weather_state before = weather();
    // The forecast is read back from the database here and must be the one from before, not a
    // newly rolled one.
    enter_hub_again(*this);
    CHECK(weather().map[3].weather_type == before.map[3].weather_type);
    CHECK(weather().phase_day == before.phase_day);
    // The listener holds a reference to the local day counter and may not outlive it.
    mods_forget_listeners();
    set_drawing(true);
}

TEST_CASE_FIXTURE(zone, "a restock comes whenever 07:00 is passed, and after a raid it is made up for")
{
    // From 10:00 this leads to 06:30 on the next day, and the 23:45 hours below to 06:15 on the
    // day after. The hour grows smaller, and 07:00 is still passed in between.
    time_increment_minutes(20 * 60 + 30);
    REQUIRE(time_get_hours() == 6);
    was_restocked();
    time_increment_minutes(23 * 60 + 45);
    CHECK(was_restocked());

    go_on_raid();
    time_increment_hours(1);
    CHECK(was_restocked());
    // 07:00 passed during the raid. Besides the restock itself, a flag is left that asks for
    // another one in the hub.
    CHECK(db_read_ext("general", "restock", "force").truthy());
    enter_hub_again(*this);
    // The check during the raid set the mark again, so this is a second restock, and it has to
    // clear the flag.
    CHECK(was_restocked());
    CHECK_FALSE(db_read_ext("general", "restock", "force").truthy());
}

TEST_CASE_FIXTURE(zone, "ten days of raids and sleep: clock and forecast carry over, and no weather leaves radiation behind")
{
    set_drawing(false);
    const auto now = [] { return unix_time_of(time_get_date()); };
    const auto weather_radiation = [] { return weather_get_amount_radiation(weather_get_weather_now()); };
    for (int day = 0; day < 10; ++day) {
        CAPTURE(day);
        if (day % 2)
            set_weather("rad_rain_2");
        // The raid reads the weather from the database; without saving, the rain set above would
        // be lost on the way.
        weather_save();
        const auto left_at = now();
        // Entry 23 is the weather 23 hours from now; its hour of the day is kept, to come back to
        // it after the raid.
        const key foretold = weather_find_map(key("swamp"))->weather_type[23];
        const int foretold_hour = (time_get_hours() + 23) % 24;
        was_restocked();

        go_on_raid();
        CHECK(now() - left_at < 30);
        const point corner{4, 4};  // has no radiation of its own
        // The corner holds the present weather's share and nothing else, so a remainder from an
        // earlier day would show.
        CHECK(radiation_at(corner) == doctest::Approx(weather_radiation()));
        if (day % 3 == 0)
            weather_force_radiation_rain();
        time_increment_hours(3);
        step();
        CHECK(radiation_at(corner) == doctest::Approx(weather_radiation()));
        CHECK_FALSE(was_restocked());

        const auto returned_at = now();
        enter_hub_again(*this);
        CHECK(now() - returned_at < 3);
        // Leaving at 10, the forecast is for 9 o'clock. The raid ends at 13, and (9 - 13 + 24) %
        // 24 = 20 hours lead to the foretold hour on the next day.
        time_increment_hours((foretold_hour - time_get_hours() + 24) % 24);
        step();
        CHECK(weather_find_map(key("swamp"))->weather_type[0] == foretold);
        // Goes on to the next full hour, which makes the round a whole day and ends it at the hour
        // it began. 07:00 lies in the hours since the raid, hence the restock.
        time_increment_minutes(60 - time_get_minutes());
        step();
        CHECK(was_restocked());
    }
    // The game begins on day 1, and ten rounds follow.
    CHECK(time_get_days() == 11);
    set_drawing(true);
}

TEST_CASE_FIXTURE(zone, "a game that broke off in the bunker goes on with the same forecast")
{
    const auto swamp = [] { return weather_find_map(key("swamp"))->temperature; };
    const auto resume = [this] {
        start_again();  // without the farewell that would save the clock
        enter_menu();
        REQUIRE(saveslot_resume());
        REQUIRE(reach(hub_room));
        step(20);
    };
    // Stops in the last hour of the day, so that the sleep below leads past midnight.
    time_increment_hours(23 - time_get_hours());
    local_player()->wound = 30;
    step(2);
    // Saved before the sleep, not after. The healed wound and the new forecast have to survive by
    // what the sleep itself saves.
    save_hub_state();
    player_sleep(60);
    REQUIRE(until([] { return !player_is_falling_asleep(); }));
    const auto foretold = swamp();
    const int day = weather().phase_day;
    resume();
    CHECK(swamp() == foretold);
    CHECK(local_player()->wound < 30);
    time_increment_hours(1);
    step(2);
    CHECK(weather().phase_day == day);  // midnight doesn't come a second time
}

TEST_CASE("dusk and dawn take three hours")
{
    // Darkness changes evenly between 6 and 9 and between 18 and 21 o'clock; 7.5 and 19.5 are the
    // middles, hence 0.5.
    for (const auto& [hours, darkness] : {std::pair{4.0, 1.0}, {7.5, 0.5}, {12.0, 0.0}, {19.5, 0.5}, {23.0, 1.0}})
        CHECK(darkness_at(hours) == doctest::Approx(darkness));
}

TEST_CASE_FIXTURE(zone, "a slot with an old clock, and with a weather that no longer exists, loads")
{
    set_weather("frogs");
    weather_save();
    db_open("general");
    // Without this section, only the day in the old one is left to load. It has to be taken over
    // and then deleted, and the hour falls back to 10.
    db_section_delete("Game time played");
    db_write("Time", "Day", 17);
    db_close();
    // Not through enter_hub_again, which would save the present clock and so write the deleted
    // section anew.
    go_to_room(hub_room);
    step(5);
    CHECK(time_get_days() == 17);
    CHECK(time_get_hours() == 10);
    CHECK(db_read_ext("general", "Time", "Day").is_undefined());
    // A weather type that is unknown gives way to sunshine instead of stopping the load.
    CHECK(weather_get_weather_now().view() == "sun_1");
}

TEST_CASE_FIXTURE(zone, "rain is seen and heard, falls as snow in the cold, and leaves no radiation behind")
{
    go_on_raid();
    const point place = local_player()->position();
    set_weather("sun_1");
    // The ground's own radiation, measured while the sun adds nothing.
    const double own = radiation_at(place);
    // The order goes down, to none and up again. Each weather has to take off what the one before
    // it added before adding its own.
    for (const char* type : {"rad_rain_3", "rad_rain_1", "rain_2", "rad_rain_2"}) {
        // Fills every hour of the forecast, so the jump of 5 hours lands in this weather wherever
        // it ends.
        weather_find_map(key("forest"))->weather_type.fill(key(type));
        time_increment_hours(5);
        step();
        CHECK(radiation_at(place) == doctest::Approx(own + weather_get_amount_radiation(key(type))));
    }

    for (const auto& [type, sound] : {std::pair{"rain_2", "snd_rain_medium"}, {"rain_3", "snd_rain_heavy"}}) {
        set_weather(type);
        step(weather_transition_frames);
        CHECK(is_playing(sound_by_name(sound)));
    }
    CHECK(particles_system(particle_slot::rain_drop)->count() > 100);
    CHECK(particles_system(particle_slot::rad_rain_drop)->count() == 0);
    settings_set("fog rain", false);
    step(60);
    CHECK(particles_system(particle_slot::rain_drop)->count() == 0);

    // The second argument is the temperature. At 0 degrees the same rain_1 is reported as snow_1,
    // while the hour made 8 degrees warm stays rain.
    set_weather("rain_1", 0);
    weather_find_map(key("forest"))->temperature[6] = 8;
    CHECK(weather_get_weather_now().view() == "snow_1");
    CHECK(weather_get_weather_on_map_in_x_hour(key("forest"), 6).view() == "rain_1");
    time_increment_hours(3);
    step();
    // Three hours of light snow, 0.05 an hour.
    CHECK(weather_get_snow_accumulation() == doctest::Approx(0.15));
    CHECK(radiation_at(place) == doctest::Approx(own));

    CHECK(pass_count() > 0);
    settings_set("colour overlay", false);
    // Radiation brings a pass of its own, so it has to go as well before the list can be empty.
    raid_map()->grid_radiation.clear();
    step(5);
    CHECK(pass_count() == 0);
}

TEST_CASE_FIXTURE(zone, "a radioactive storm kills no forest")
{
    const auto living_trees = [this](const char* type) {
        // Set and saved before the raid, since the trees are made while the raid loads, with this
        // weather already in force.
        weather_find_map(key("forest"))->weather_type.fill(key(type));
        weather_save();
        go_on_raid();
        REQUIRE(weather_get_weather_now().view() == type);
        const kind_id tree = kind_by_name("tree");
        int count = 0;
        // Trees are kept in two forms, as scenery and as instances that may be asleep, and both
        // are counted. A scenery slot can be empty, so it is checked before its kind is read.
        for (int number = 0; number < scenery_count(); ++number)
            count += scenery(number) && scenery(number)->kind == tree;
        for (const instance& standing : each(tree, who::asleep_too))
            count += standing.kind() == tree;
        return count;
    };
    const int usual = living_trees("sun_1");
    CHECK(usual > 100);
    enter_hub_again(*this);
    CHECK(living_trees("rad_rain_3") == usual);
}

TEST_CASE_FIXTURE(zone, "snow fills the view of somebody who runs, and of somebody who comes out of a house")
{
    go_on_raid();
    set_drawing(false);
    destroy_all(family::solid, farewell::quiet);
    player& who = *local_player();
    // Starts at half the map's height; the runs of 200 frames at 1.2 px cover 240 px and come in
    // opposite pairs, so the player ends where he began.
    const point start{who.x(), raid_map_height() / 2};
    const auto flakes_low_in_view = [] {
        // Counts only in the lower half of the view. Flakes that start at the top reach it last,
        // so a gap would show there first.
        rectangle lower = camera_view();
        lower.top = lower.centre().y;
        return std::ranges::count_if(
            particles_system(particle_slot::snow_drop)->particles(), [&](const particle_system::particle& flake) {
                return lower.contains({flake.x, flake.y});
            });
    };
    const auto go = [&](point pace, int frames) {
        for (int frame = 0; frame < frames; ++frame) {
            who.set_position(who.position() + pace);
            step();
        }
    };
    who.set_position(start);
    set_weather("snow_3", -5);
    go({}, weather_transition_frames + 600);
    const auto usual = double(flakes_low_in_view());
    REQUIRE(usual > 100);
    for (const point pace : {point{0, 1.2}, {0, -1.2}, {1.2, 0}, {-1.2, 0}}) {
        CAPTURE(pace.x);
        CAPTURE(pace.y);
        go(pace, 200);
        CHECK(double(flakes_low_in_view()) == doctest::Approx(usual).epsilon(0.3));
    }
    who.set_position({start.x, raid_map_height() + 100});
    camera_jump_to_player();
    go({}, 600);
    who.set_position(start);
    camera_jump_to_player();
    // Five frames are too few for flakes to fall through the view, so the snow has to be spread
    // over it at once.
    go({}, 5);
    CHECK(double(flakes_low_in_view()) == doctest::Approx(usual).epsilon(0.3));
    set_weather("sun_1");
    go({}, weather_transition_frames + 600);
    CHECK(particles_system(particle_slot::snow_drop)->count() == 0);
    set_drawing(true);
}

TEST_CASE_FIXTURE(zone, "an emission flashes no more than three times a second, as more can give players a seizure")
{
    go_on_raid();
    set_drawing(false);
    REQUIRE(emission_start());
    std::vector<int> flashes;  // the frames after which the view grew darker again
    double brightness = 0;
    bool grows_brighter = false;
    // Compares with < because the states follow one another in order, with the calm after the
    // storm's own.
    for (int frame = 0; emission().state_emission_now < emission_state_calm; ++frame) {
        step();
        // Stores the new brightness and hands back that of the frame before.
        const double before = std::exchange(brightness, emission_tint_now().brightness);
        if (grows_brighter && brightness < before)
            flashes.push_back(frame);
        // An unchanged brightness keeps the direction, so a peak that is held for several frames
        // counts as one flash.
        if (brightness != before)
            grows_brighter = brightness > before;
    }
    REQUIRE(flashes.size() > 3);
    for (std::size_t i = 3; i < flashes.size(); ++i)
        CHECK(flashes[i] - flashes[i - 3] >= frames_a_second);
    set_drawing(true);
}

TEST_CASE_FIXTURE(zone, "an emission from warning to aftermath")
{
    bool outdoors = true;
    SUBCASE("outdoors") {}
    SUBCASE("under a roof") { outdoors = false; }
    go_on_raid();
    set_drawing(false);
    set_weather("sun_1");
    player& who = *local_player();
    const point place = who.position();
    // Measured outdoors before the player moves, as the last radiation check looks at this place
    // in both subcases.
    const double own = radiation_at(place);
    if (!outdoors)
        who.set_position({place.x, raid_map_height() + 100});
    destroy_all(family::solid, farewell::quiet);
    // On the left the wall shields the player. Moved to his right later, it no longer does, so the
    // waves that are felt come from the last part of the storm.
    instance& wall = create(family::solid, {who.bounding_box().left - 18, who.y() - 8});  // the waves come from the left
    // The next emission is more than 13 hours away by itself, so the one below comes from the
    // call.
    CHECK(first(kind_by_name("meteo_controller"))->timer_left(meteo_controller::timer_emission_roll) > 13 * 3600);
    REQUIRE(emission_start());
    step(2);
    // A second start is refused while one is running.
    CHECK_FALSE(emission_start());

    int frames = 0, waves_felt = 0;
    bool has_paused = false;
    while (emission().is_emission_now) {
        if (!has_paused && exists(kind_by_name("emission_hitbox"))) {
            // Pauses once, when the first wave exists. The 200 paused frames aren't added to the
            // count, which would otherwise miss the expected length.
            has_paused = true;
            game_pause();
            step(200);
            game_unpause();
            CHECK(particles_system(particle_slot::emission_front)->count() > 0);  // or the wave would hit unseen
        }
        // Restored before each step, so hp below 60 means more than 40 lost in this one frame,
        // which tells a wave from the lesser harm of the storm.
        who.hp = who.hp_max = 100;
        who.wound = who.radiation_accumulata = 0;
        step();
        if (++frames == 11700)  // the last quarter of the storm
            wall.set_x(who.bounding_box().right + 2);
        waves_felt += who.hp < 60;
        if (emission().state_emission_now == emission_state_streaks) {
            REQUIRE((emission_tint_now().brightness < 0 && emission_tint_now().green < 1));  // a dark purple
            REQUIRE((std::ranges::count(passes(), "shd_night_vision", &shader_controller::pass::shader) > 0) == outdoors);
        }
    }
    // About 14754 frames, with a leeway of some 15.
    CHECK(frames == doctest::Approx(245.9 * 60).epsilon(0.001));
    CHECK(emission().emission_make_npc_die == outdoors);
    // One wave can be felt in more than one frame, hence a range outdoors; under a roof the count
    // has to be exactly 0.
    CHECK(waves_felt >= (outdoors ? 2 : 0));
    CHECK(waves_felt <= (outdoors ? 5 : 0));
    CHECK((raid_tally_now().last_damage_source == "emission") == outdoors);
    CHECK(weather_get_weather_now().view() == "rad_rain_3");
    // The storm leaves its own weather behind, and the ground outdoors carries that weather's
    // share on top, also when the player sat indoors.
    CHECK(radiation_at(place) == doctest::Approx(own + weather_get_amount_radiation(key("rad_rain_3"))));
    // Created after the storm is over: the flag that it leaves set has to kill newcomers too, and
    // only if the player was outdoors.
    const instance_id latecomer = create(kind_by_name("enemy_zombie"), place + point{200, 0});
    step(10);
    CHECK(is_gone(latecomer) == outdoors);
    set_drawing(true);
}
