/*
 * Registers the environment with the game: its kinds of objects, the classes that run them, the
 * functions that screens may call and the game data it uses. These are constant tables, which
 * environment_folder hands out together. They are tied by spelling alone: light_torch stands in
 * the kinds, in the classes and in the list of what is never culled, so a renamed kind must be
 * changed in all three. One row may hold several names, parted by spaces. The one step that
 * changes data is setup_weather, the hook of the weather usage.
 */
#include "environment/effects/blood.h"
#include "environment/effects/emitting_props.h"
#include "environment/hazards/anomaly_emitters.h"
#include "environment/hazards/anomaly_fields.h"
#include "environment/hazards/markers.h"
#include "environment/hazards/radiation.h"
#include "environment/light/fog_of_war.h"
#include "environment/light/holiday_lights.h"
#include "environment/light/light_controller.h"
#include "environment/light/post_processing.h"
#include "environment/light/static_shadows.h"
#include "environment/sound/ambience.h"
#include "environment/sound/radio_objects.h"
#include "environment/weather/emission.h"
#include "environment/weather/forecast.h"
#include "environment/weather/weather_particles.h"
#include "environment/weather/weather_runtime.h"
#include "world/game_folder.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {marker_below("anomaly_fire_parent"), "anomaly_fire_generator_small anomaly_fire_generator_medium anomaly_fire_generator_big"},
    {marker_below("anomaly_gas_parent"), "anomaly_gas_generator_small anomaly_gas_generator_medium anomaly_gas_generator_big"},
    {marker_row, "anomaly_electric_generator make_solid_visible"},
    // Lights and overlays
    {{.parent = "light"}, R"(
        light_general light_torch light_enemy_torch light_extraction_point light_wall_lamp_bulb light_wall_lamp_light
        light_wraith_fire light_wraith_fire_dead light_wraith_electricity light_electric_spark light_flashbang
        light_faro_swamp light_cristallo_viola light_lampione_2 light_anomaly_electric light_square_80x80
        light_black_128x128 light_ceiling_lamp light_mounted)"},
    {{.parent = "light_natale_parent"}, "light_natale_1 light_natale_2"},
    {{.sprite = "none"}, "sound_controller particles_controller light_controller shader_controller meteo_controller"},
    {{.sprite = "none"}, "object_shadow vertex_props vertex_grass snow_draw fog_setup"},
};
// clang-format on

// Every member of "map" and "type" is read as a weather, so their "id" has to go.
void setup_weather(gamedata_table& weather)
{
    // An entry that isn't a record gives null and is passed over. The records are changed in
    // place: a "map" with the members "id", "a" and "b" keeps "a" and "b", so whatever walks
    // through it later meets two weathers instead of three.
    for (const char* name : {"map", "type"})
        if (record* const entries = weather.records->get(name).as_record())
            entries->erase("id");
    // Called after the loop, so whatever it reads of the two records is already free of their ids.
    // Keep this order when another step is added that goes through the weathers.
    gamedata_weather_particle_array();
}

// clang-format off
constexpr kind_class classes[] = {
    {"light", class_of<light>},
    {"light_general", class_of<light_general>},
    {"light_torch", class_of<light_torch>},
    {"light_enemy_torch", class_of<light_enemy_torch>},
    {"light_mounted", class_of<light_mounted>},
    {"light_wraith_fire light_wraith_electricity", class_of<light_wraith>},
    {"light_wraith_fire_dead light_electric_spark", class_of<light_dying>},
    {"light_natale_parent", class_of<light_natale>},
    {"blood", class_of<blood>},
    {"radio_hub", class_of<radio_hub>},
    {"radio_speaker_1", class_of<radio_speaker>},
    {"radio_speaker_play_music", class_of<radio_speaker_play_music>},
    {"light_controller", class_of<light_controller>},
    {"object_shadow", class_of<object_shadow>},
    {"sound_controller", class_of<sound_controller>},
    {"particles_controller", class_of<particles_controller>},
    {"shader_controller", class_of<shader_controller>},
    {"meteo_controller", class_of<meteo_controller>},
    {"emission_hitbox", class_of<emission_hitbox>},
    {"fog_setup", class_of<fog_setup>},
    {"make_solid_visible", class_of<make_solid_visible>},
    {"barrel_acciaio_fire", class_of<burning_barrel>},
    {"elicottero_distrutto", class_of<wrecked_helicopter>},
    {"flies_1", class_of<fly_swarm>},
    {"wall_lamp_2", class_of<wall_lamp>},
    {"lampione_2", class_of<street_lamp>},
    {"anomaly_fire", class_of<anomaly_fire>},
    {"anomaly_gas", class_of<anomaly_gas>},
    {"anomaly_electric", class_of<anomaly_electric>},
    {"anomaly_fire_parent", class_of<fire_field>},
    {"anomaly_gas_parent", class_of<gas_field>},
    {"anomaly_electric_generator", class_of<electric_field>},
    {"tree_special", class_of<tree_special>},
    {"spawner_weather_station", class_of<weather_station_spawner>},
    {"rad_25 rad_50 rad_75 rad_100 rad_125 rad_150 rad_175 rad_200", class_of<radiation_source>},
    {R"(
        spawner_anomaly_fire_small spawner_anomaly_fire_medium spawner_anomaly_fire_big
        spawner_anomaly_gas_small spawner_anomaly_gas_medium spawner_anomaly_gas_big
        spawner_anomaly_fire_small_chance spawner_anomaly_fire_medium_chance spawner_anomaly_fire_big_chance
        spawner_anomaly_gas_small_chance spawner_anomaly_gas_medium_chance spawner_anomaly_gas_big_chance)", class_of<anomaly_spawner>},
};
// clang-format on

// clang-format off
constexpr ui_exposed_function screen_function_rows[] = {
    {"RadiationGetAmount", call<radiation_get_amount>},
    {"WeatherGetTemperatureNowUi", call<weather_get_temperature_now>},
    {"WeatherGetKitBuilt", call<weather_get_kit_built>},
    {"WeatherGetIconUi", [](const value&, arguments given) {
        // The arguments have to be converted first, hence a lambda: the one at 0 is text and
        // becomes a key, the one at 1 is a whole number. field_value then wraps the result for the
        // screen.
        return field_value(weather_get_icon_ui(key(argument(given, 0).text()), argument(given, 1).whole())); }},
    {"WeatherGetIconUiCurrentMap", [](const value&, arguments given) {
        // No key comes first here, so the whole number that the function above takes at 1 is at 0.
        return field_value(weather_get_icon_ui_current_map(argument(given, 0).whole())); }},
};
// clang-format on
constexpr function_table (*screen_functions[])() = {[] { return function_table(screen_function_rows); }};

// clang-format off
constexpr gamedata_usage usages[] = {
    {.name = "weather", .loaded = setup_weather},
    {.name = "radio_music"},
};
// clang-format on

}

// Gives the same folder at each call, by a reference that stays valid. A new kind, class, screen
// function or usage goes into its table above and needs no change here, unless the kind must not
// be culled: then its name joins never_culled as well.
const game_folder& environment_folder()
{
    // Static, because the reference that is returned must outlive the call. The two literals of
    // never_culled are joined into one string, and the space that opens the second keeps the names
    // apart: without it vertex_props and particles_controller would run together into
    // vertex_propsparticles_controller, and neither would be found.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_culled =
            "sound_controller light_controller meteo_controller snow_draw shader_controller object_shadow vertex_props"
            " particles_controller fog_setup emission_hitbox light_general light_torch light_enemy_torch light_mounted",
        .screen_functions = screen_functions,
        .usages = usages,
    };
    return folder;
}
