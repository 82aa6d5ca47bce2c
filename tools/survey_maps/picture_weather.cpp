// picture_weather FOLDER [WORD [MAP SEED [KIND]]]
// Pictures of one place at every hour and in every weather, with lamps, beside anomalies and during an emission. Only those whose
// name holds WORD are taken. The place lies beside the first instance of KIND, a burning barrel by default. Run it in content/.

#include "combat/weapons/weapon_lights.h"
#include "core/files.h"
#include "engine/graphics/surfaces.h"
#include "engine/world/frame.h"
#include "environment/hazards/radiation.h"
#include "environment/time/time_played.h"
#include "environment/weather/emission.h"
#include "environment/weather/forecast.h"
#include "environment/weather/weather_runtime.h"
#include "gunnery.h"
#include "inventory/inventory.h"
#include "items/mod_container.h"
#include "player/camera.h"
#include "player/equipment.h"
#include "player/loadout.h"
#include "player/player.h"
#include "survey.h"
#include "world/families.h"

#include <cstdio>
#include <cstdlib>

namespace {

// Ten frames more than the weather takes to change, so that no picture shows it halfway.
constexpr int frames_to_settle = weather_transition_frames + 10;
// Offsets from the landmark to the player, and from the player to the point he aims at. He stands
// 90 to the left of the landmark and aims further left, away from it.
constexpr point beside_landmark{-90, -14}, ahead{-110, 10};

void wear(item_id headset)
{
    inventory_add_item(headset, 1, 100, placement::headset);
    player_init_load_items();
    player_action_toggle_headset();
}

// The parts go into the rifle's own record of mods before laser and torch are toggled, as there
// would be nothing to switch on otherwise.
void take_rifle_with_torch_and_laser()
{
    const ref<record> mods = arm_player("akm").mods();
    loot_mod_cont_set(*mods, key("handguard"), "mod_ak74_handguard_2_b");
    loot_mod_cont_set(*mods, key("att_1"), "mod_laser_rosso");
    loot_mod_cont_set(*mods, key("att_2"), "mod_torch_1");
    player_action_toggle_laser();
    player_action_toggle_torch();
}

void put_ahead(const char* kind)
{
    // A little beyond the point aimed at and in the same direction: 1.2 times (-110, 10) is (-132,
    // 12) from the player.
    const point place = local_player()->position() + ahead * 1.2;
    create(kind_by_name(kind), place);
}

// One picture, which also gives the file its name. prepare is a plain function pointer, so the
// lambdas in the table must not capture anything.
struct shot {
    const char* name;
    double hour;
    const char* weather = "sun_1";
    void (*prepare)() = nullptr;
    // State 0 means no emission. The frames are counted from the moment the state is reached, not
    // from the start of the emission.
    int emission_state = 0, frames_into_state = 0;
    double snow_cover = 0;
};

// clang-format off
constexpr shot shots[] = {
    {"hour_dawn", 7}, {"hour_noon", 12}, {"hour_dusk", 19.5}, {"hour_late_dusk", 20.4}, {"hour_night", 23},
    {"hour_night_storm", 23, "rain_3"},
    {"sky_rain", 12, "rain_3"}, {"sky_rain_dusk", 19.5, "rain_2"}, {"sky_fog", 12, "fog_2"}, {"sky_fog_dawn", 7.5, "fog_1"},
    {"sky_snow", 12, "snow_3"}, {"sky_snow_lying", 12, "snow_1", nullptr, 0, 0, 0.4},
    {"sky_snow_deep", 12, "snow_3", nullptr, 0, 0, 1},
    {"sky_fallout", 12, "rad_rain_3"},
    {"lamp_head", 23, "sun_1", [] { wear("headset_lamp1"); }},
    {"lamp_pumpkin", 23, "sun_1", [] { wear("headset_pumpkin"); }},
    {"lamp_head_fog", 23, "fog_2", [] { wear("headset_lamp1"); }},
    {"lamp_rifle", 23, "rain_1", take_rifle_with_torch_and_laser},
    {"lamp_night_vision_1", 23, "sun_1", [] { wear("headset_nv_1"); }},
    {"lamp_night_vision_3", 23, "rain_2", [] { wear("headset_nv_3"); }},
    {"danger_fire", 12, "cloud_1", [] { put_ahead("anomaly_fire_generator_medium"); }},
    {"danger_fire_night", 23, "cloud_1", [] { put_ahead("anomaly_fire_generator_medium"); }},
    {"danger_gas", 12, "cloud_1", [] { put_ahead("anomaly_gas_generator_medium"); }},
    {"danger_gas_night", 23, "cloud_1", [] { put_ahead("anomaly_gas_generator_medium"); }},
    {"danger_electric_night", 23, "cloud_1", [] { put_ahead("anomaly_electric_generator"); }},
    {"danger_radiation", 12, "cloud_1", [] { set_radiation_disk(local_player()->position(), 600, 1); }},
    {"emission_crows", 12, "sun_1", nullptr, emission_state_crows, 1100}, {"emission_flash", 12, "sun_1", nullptr, 3, 200},
    {"emission_storm", 12, "sun_1", nullptr, emission_state_storm, 200},
    {"emission_wave", 12, "sun_1", nullptr, emission_state_waves, 25},
};
// clang-format on

void set_hour_and_weather(double hour, key type)
{
    constexpr double frost = -5, mild = 15, hours_to_settle = 0.1;
    weather_map_forecast& forecast = *weather_find_map(weather_current_map());
    // The whole forecast is filled with one weather, so it doesn't matter which entry the clock
    // falls on. Snow also needs frost; all other weather gets mild air.
    forecast.weather_type.fill(type);
    forecast.temperature.fill(type.view().starts_with("snow") ? frost : mild);
    // The clock only runs forward, to 0.1 hours before the wanted time. Adding 24 keeps the
    // difference from going negative: from 10 to 7 o'clock it is 7 - 0.1 - 10 + 24 = 20.9 hours,
    // which ends at 6.9 on the next day.
    time_increment_hours(std::fmod(hour - hours_to_settle - time_get_hours_fraction() + 24, 24));
    weather_transition();
}

// The player stays unharmed.
void wait(map_survey& game, int frames)
{
    for (int frame = 0; frame < frames; ++frame) {
        player& who = *local_player();
        // Mended before each step, so the harm from fire, gas or an emission can't add up over
        // hundreds of frames.
        who.hp = who.hp_max;
        who.wound = who.radiation_accumulata = 0;
        game.step();
    }
}

void stand_beside(map_survey& game, kind_id landmark)
{
    player& who = *local_player();
    // People and the train would get into the picture or disturb the player, so they go before any
    // further step.
    destroy_all(family::npc_parent, farewell::quiet);
    destroy_all(kind_by_name("train"), farewell::quiet);
    who.state = player_state::move;
    who.visible = true;
    // Without such a landmark on the map the player stays where he came in.
    if (const instance* found = first(landmark, who::asleep_too))
        who.set_position(found->position() + beside_landmark);
    camera_set_mode(camera_mode::player);
    camera_jump_to_player();
    game.step(2);
    put_target(who.position() + point{-90, 20});  // shows how well people are seen
    game.aim_at(who.position() + ahead);
}

// Takes one picture in a game of its own, so nothing is left over from the one before. place holds
// what follows WORD: nothing, or MAP, SEED and KIND. A map without a seed is ignored, and forest
// with seed 7 is used.
void take(const shot& wanted, std::span<char*> place, const std::string& folder)
{
    map_survey game(display_mode::headless);
    // Nothing is drawn while the map is built and the weather settles; drawing comes back just
    // before the screenshot.
    set_drawing(false);
    set_window_fullscreen(false);
    set_window_size(960, 540);
    // Has to come before leaving, because the map takes its snow from the save slot.
    game.cover_with_snow(wanted.snow_cover);
    game.leave_for(place.size() > 1 ? area_id(std::atoi(place[0])) : area_id::forest, place.size() > 1 ? std::atoi(place[1]) : 7);
    game.go_in();
    stand_beside(game, kind_by_name(place.size() > 2 ? place[2] : "barrel_acciaio_fire"));
    set_hour_and_weather(wanted.hour, key(wanted.weather));
    // Runs once the player stands in place, since some of these put things relative to him, and
    // before the wait, so that lamps and anomalies settle along with the weather.
    if (wanted.prepare)
        wanted.prepare();
    wait(game, frames_to_settle);
    // Steps frame by frame until the state is reached or passed. If the emission doesn't start,
    // this wait is skipped.
    if (wanted.emission_state && emission_start())
        while (emission().state_emission_now < wanted.emission_state)
            wait(game, 1);
    wait(game, wanted.frames_into_state);
    set_drawing(true);
    // Frames with drawing on, so that the surface holds a current picture when it is saved.
    wait(game, 2);
    save_screenshot(folder + "/" + wanted.name + ".png");
}

}

int main(int count, char** given)
{
    if (count < 2) {
        std::puts("picture_weather FOLDER [WORD [MAP SEED [KIND]]]");
        return 2;
    }
    create_folder(given[1]);
    // An empty WORD is found in every name, so "" takes all pictures and still lets MAP and SEED
    // follow. min() keeps the span valid when they are left out: with only FOLDER given, count is
    // 2 and the span runs from given + 2 to given + 2.
    for (const shot& wanted : shots)
        if (count < 3 || std::string_view(wanted.name).find(given[2]) != std::string_view::npos)
            take(wanted, {given + std::min(count, 3), given + count}, given[1]);
}
