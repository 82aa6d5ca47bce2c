/*
 * Compares the clock with the last generated hour in every frame and lives through each hour
 * between them, midnight included. The forecast moves first; then particles, colours, radiation
 * and wind are brought into line with it, and clock and weather are saved together. What the
 * weather has done to this room is kept in `applied`, so that it can be taken back later. On
 * creation the saved state is loaded and shown without a transition.
 */
#include "environment/weather/weather_runtime.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "environment/light/colour_parameters.h"
#include "environment/time/time_played.h"
#include "environment/weather/emission.h"
#include "environment/weather/forecast.h"
#include "environment/weather/weather_particles.h"
#include "environment/weather/wetness.h"
#include "foundation/save_files.h"
#include "mods/mod_events.h"
#include "player/local_player.h"
#include "worldgen/map_generator.h"

namespace {

struct applied_weather {
    double radiation = 0;  // that the weather has added to the ground's own
    weather_wind wind;
};
room_state<applied_weather> applied;
constinit kind_ref vertex_grass{"vertex_grass"};

// Factors for the picture in one weather. The default of 1 throughout is the neutral look, used in
// a bunker and for weathers that aren't in the table.
struct grading {
    std::string_view weather;
    double saturation = 1, brightness = 1, light = 1, highlights = 1, lowlights = 1, red = 1, green = 1, blue = 1;
};
// clang-format off
constexpr grading gradings[] = {
    {"sun_1",         1.05, 1.04, 1.1,  1.1,  1,    1.04, 1.04, 1.04},
    {"cloud_1",       1,    1,    0.98, 1,    1.2,  0.98, 0.98, 1.08},
    {"rain_1",        0.8,  0.98, 0.98, 0.95, 1.25, 0.94, 0.94, 1.1},
    {"rain_2",        0.7,  0.98, 0.95, 0.85, 1.4,  0.85, 0.85, 1.2},
    {"rain_3",        0.6,  0.96, 0.95, 0.85, 1.4,  0.8,  0.8,  1.25},
    {"purple_rain_3", 0.6,  0.96, 0.95, 0.85, 1.4,  0.8,  0.8,  1.25},
    {"rad_rain_1",    0.96, 1,    0.98, 1,    1,    1,    1.1,  1},
    {"rad_rain_2",    0.96, 1,    0.98, 1,    1,    1,    1.16, 1},
    {"rad_rain_3",    0.96, 1,    0.98, 1,    1,    1,    1.25, 1},
    {"fog_1",         0.75, 1,    1.08, 0.9,  1,    0.97, 0.97, 1.1},
    {"fog_2",         0.55, 1.04, 1.1,  0.8,  1,    0.9,  0.9,  1.08},
    {"snow_1",        0.8,  1.02, 1.05, 1.1,  1,    1,    1,    1.2},
    {"snow_2",        0.8,  1.02, 1.05, 1.1,  1,    1,    1,    1.2},
    {"snow_3",        0.8,  1.02, 1.05, 1.1,  1,    1,    1,    1.2},
};
// clang-format on

grading grading_now()
{
    const auto* found = find_in(gradings, weather_get_weather_now().view(), &grading::weather);
    return found && !is_inside_bunker() ? *found : grading{};
}

void report_change_from(key previous)
{
    if (const key now = weather_get_weather_now(); now != previous)
        mods_perform_event("weather_changed", previous, now);
}

void pass_midnight(weather_state& state)
{
    constexpr int seasons = 4;
    state.new_day = true;
    // The day counts from 0. In a season of 3 days it goes 0, 1, 2, and the third midnight starts
    // the next season; after season 3 comes season 0.
    if (++state.phase_day >= weather_get_phase_length(state.phase)) {
        state.phase_day = 0;
        state.phase = (state.phase + 1) % seasons;
    }
}

void begin_hour(int hour)
{
    // The old weather has to be read before the forecast moves, or mods would never hear of a
    // change. Midnight also comes first, so that hour 0 is generated with the new day's season.
    const key previous = weather_get_weather_now();
    if (hour == 0)
        pass_midnight(weather());
    weather_generate(hour);
    report_change_from(previous);
    weather_snow_accumulation();
}

void catch_up_with_clock()
{
    const int hour = time_get_hours(), last = weather().last_generated_hour;
    if (hour == last)
        return;
    weather().weather_before = weather_get_weather_now();
    // The sum works across midnight: from 22 to 1 it gives (1 - 22 + 24) % 24 = 3, and the loop
    // begins hours 23, 0 and 1. A negative last hour means that none was generated yet, so only
    // the clock's hour is taken over.
    const int hours = last < 0 ? 0 : (hour - last + 24) % 24;
    for (int passed = 1; passed <= hours; ++passed)
        begin_hour((last + passed) % 24);
    // Fresh records hold zeros, which weather_particles_begin_hour then takes as the amounts
    // before. This has to come ahead of that call.
    if (hours > 1)  // after a sleep the weather comes in from nothing
        gamedata_weather_particle_array();
    weather_particles_begin_hour();
    weather_transition(weather_transition_frames);
    weather_assign_wind_values();
    weather().last_generated_hour = hour;
    const db_batch batch;  // with the clock, or a game that breaks off would live through this hour, and its midnight, again
    save_time();
    weather_save();
}

// No time passes between two rooms. In slots of earlier versions the forecast can be hours ahead of the clock, and catching up
// would take it through most of a day.
void stay_with_clock()
{
    int& last = weather().last_generated_hour;
    // With the clock at 10 and the forecast at 12 the gap reads as 22 hours, so the forecast is
    // set back to 10. A gap of one hour is left for catch_up_with_clock.
    if (last >= 0 && (time_get_hours() - last + 24) % 24 > 1)
        last = time_get_hours();
}

void make_first_forecast()
{
    // Taking the present hour as generated keeps the first step from generating it a second time.
    weather().last_generated_hour = time_get_hours();
    weather_generate_first(time_get_hours());
    weather_save();
    db_write_ext("general", "weather", "force_first_generation", false);
}

}

void weather_transition(int frames)
{
    // The frames apply to the colours alone. Particles follow the transition started by
    // weather_particles_begin_hour, and radiation changes at once.
    weather_add_particle();
    weather_shader(frames);
    weather_set_radiation();
}

void weather_shader(int frames)
{
    if (is_in_hub())
        frames = 1;
    const grading look = grading_now();
    pp_colour_change_rgb(look.red, look.green, look.blue, frames);
    pp_colour_change(pp::light, look.light, frames);
    pp_colour_change(pp::highlights, look.highlights, frames);
    pp_colour_change(pp::lowlights, look.lowlights, frames);
    pp_colour_change(pp::saturation, look.saturation, frames);
    pp_colour_change(pp::brightness, look.brightness, frames);
    for (const pp always_at_rest : {pp::dark, pp::highlights_threshold, pp::lowlights_threshold})
        pp_colour_change(always_at_rest, {}, frames);
}

void weather_set_radiation()
{
    map_generator* map = raid_map();
    const double wanted = weather_get_amount_radiation(weather_get_weather_now());
    if (!map || wanted == applied->radiation)
        return;
    grid<float>& cells = map->grid_radiation;
    // Only the difference is added, which leaves the ground's own radiation intact: from 2 to 5
    // each cell gains 3, and a later weather without radiation takes 5 away again.
    cells.add(0, 0, cells.columns(), cell_of(map->map_height, 8), static_cast<float>(wanted - applied->radiation));
    applied->radiation = wanted;
}

double weather_radiation_now() { return applied->radiation; }

void weather_force_radiation_rain()
{
    constexpr std::string_view aftermath[] = {"rad_rain_3", "rad_rain_3", "rad_rain_2", "rad_rain_1"};
    constexpr int transition_frames = 500;
    if (is_in_hub())
        return;
    const key previous = weather_get_weather_now();
    weather_map_forecast* forecast = weather_find_map(weather_current_map());
    // Replaces the first four entries of the map's forecast, strongest rain first. The power plant
    // keeps its own forecast, but the steps below still run there.
    if (forecast && !map_is(area_id::power_plant))
        std::ranges::transform(aftermath, forecast->weather_type.begin(), [](std::string_view type) { return key(type); });
    weather_save();
    report_change_from(previous);
    weather_transition(transition_frames);
}

void weather_assign_wind_values()
{
    // Grass that is asleep counts too. Without grass the wind set in on_create stays.
    if (exists(vertex_grass, who::asleep_too))
        applied->wind = weather_get_wind(weather_choose_wind(weather_get_weather_now()));
}

const weather_wind& weather_get_wind_now() { return applied->wind; }

void meteo_controller::on_create()
{
    weather_load();
    stay_with_clock();
    // The records must exist before weather_transition, which sets goals only in records it finds.
    gamedata_weather_particle_array();
    if (db_read_ext("general", "weather", "force_first_generation", true).truthy())
        make_first_forecast();
    applied->wind = weather_get_wind(0);
    weather_transition();
}

void meteo_controller::on_timer(int number)
{
    if (number == timer_emission_step)
        emission_next_state();
    else if (number == timer_emission_roll)
        emission_roll();
}

void meteo_controller::on_step()
{
    if (player_any_exists())
        ++emission().emission_timer_now;
    // The order lets a new hour act in the same frame: the goals are set first, then the amounts
    // move, and the ground looks at the new goals to see whether it rains.
    catch_up_with_clock();
    weather_particle_array_controller();
    let_ground_soak_or_dry();
}
