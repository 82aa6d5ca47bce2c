#include "environment/effects/blood.h"
#include "environment/light/holiday_lights.h"
#include "environment/light/light_controller.h"
#include "environment/light/static_shadows.h"
#include "environment/sound/ambience.h"
#include "environment/sound/radio_objects.h"
#include "environment/weather/weather_particles.h"
#include "world/game_folder.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {marker_below("anomaly_fire_parent"), "anomaly_fire_generator_small anomaly_fire_generator_medium anomaly_fire_generator_big"},
    {marker_below("anomaly_gas_parent"), "anomaly_gas_generator_small anomaly_gas_generator_medium anomaly_gas_generator_big"},
    {marker_row, "anomaly_electric_generator"},
    // Lights and overlays
    {{.parent = "light"}, R"(
        light_general light_torch light_enemy_torch light_extraction_point light_wall_lamp_bulb light_wall_lamp_light
        light_wraith_fire light_wraith_fire_dead light_wraith_electricity light_electric_spark light_flashbang
        light_faro_swamp light_cristallo_viola light_lampione_2 light_anomaly_electric light_square_80x80
        light_black_128x128)"},
    {{.parent = "light_natale_parent"}, "light_natale_1 light_natale_2"},
    {{.sprite = "none"}, "sound_controller particles_controller light_controller shader_controller meteo_controller"},
    {{.sprite = "none"}, "object_shadow vertex_props vertex_grass snow_draw fog_setup"},
};
// clang-format on

// Every member of "map" and "type" is read as a weather, so their "id" has to go.
void setup_weather(gamedata_table& weather)
{
    for (const char* name : {"map", "type"})
        if (record* const entries = weather.records->get(name).as_record())
            entries->erase("id");
    gamedata_weather_particle_array();
}

// clang-format off
constexpr kind_class classes[] = {
    {"light", class_of<light>},
    {"light_general", class_of<light_general>},
    {"light_torch", class_of<light_torch>},
    {"light_enemy_torch", class_of<light_enemy_torch>},
    {"light_wraith_fire", class_of<light_wraith>},
    {"light_wraith_electricity", class_of<light_wraith>},
    {"light_wraith_fire_dead", class_of<light_dying>},
    {"light_electric_spark", class_of<light_dying>},
    {"light_natale_parent", class_of<light_natale>},
    {"blood", class_of<blood>},
    {"radio_hub", class_of<radio_hub>},
    {"radio_speaker_1", class_of<radio_speaker>},
    {"radio_speaker_play_music", class_of<radio_speaker_play_music>},
    {"light_controller", class_of<light_controller>},
    {"object_shadow", class_of<object_shadow>},
    {"sound_controller", class_of<sound_controller>},
};
// clang-format on

constexpr auto no_radiation = [] { NOT_BUILT("radiation"); };
constexpr auto no_weather = [] { NOT_BUILT("the forecast"); };

// clang-format off
constexpr unbuilt_functions unbuilt[] = {
    {no_radiation, neutral::zero, "RadiationGetAmount"},
    {no_weather, neutral::zero, "WeatherGetTemperatureNowUi"},
    {no_weather, neutral::nothing, "WeatherGetIconUi WeatherGetIconUiCurrentMap"},
    {no_weather, neutral::no, "WeatherGetKitBuilt"},
};
// clang-format on

// clang-format off
constexpr gamedata_usage usages[] = {
    {.name = "weather", .loaded = setup_weather},
    {.name = "radio_music"},
};
// clang-format on

}

const game_folder& environment_folder()
{
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_culled =
            "sound_controller light_controller meteo_controller snow_draw shader_controller object_shadow vertex_props",
        .unbuilt = unbuilt,
        .usages = usages,
    };
    return folder;
}
