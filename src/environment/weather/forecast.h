#pragma once
// The weather of every map for the next 24 hours, and the season. Maps go by their keys, such as "forest"; the hub and the
// prologue lie in the forest.

#include "core/value.h"
#include "engine/graphics/sprites.h"

#include <array>
#include <vector>

constexpr int forecast_hours = 24;

struct weather_map_forecast {
    key map_id;
    int hour_since_last_change = 999;
    std::array<key, forecast_hours> weather_type;  // from this hour on. Snow is stored as rain
    std::array<double, forecast_hours> temperature{};
    double snow_accumulation = 0;  // 0 to 1
};

struct weather_state {
    weather_state();  // that of a new game

    bool kit_built = false;
    double temperature_average = 0;
    int hour_now = 0, last_generated_hour = -99;
    int phase = 0, phase_day = 0;  // the season
    bool new_day = false;
    key weather_before;
    std::vector<weather_map_forecast> map;
};
weather_state& weather();
weather_map_forecast* weather_find_map(key map);
key weather_current_map();

void weather_load();
void weather_save();
void weather_build_kit();  // the weather station is installed, and saved

void weather_generate_first(int hour);  // the whole forecast
void weather_generate(int hour);        // that hour has begun: the forecast moves on by one
double weather_generate_temperature(int hour, key map);
void weather_snow_accumulation();  // an hour of snowfall and thaw on every map

key weather_get_weather_now();
key weather_get_weather_on_map_in_x_hour(key map, int hours);
key weather_decide_snow(key type, double temperature);
double weather_get_temperature_hour(int hours, key map);
double weather_get_temperature_now();
double weather_get_snow_accumulation();  // of the current map
bool weather_get_kit_built();
sprite_id weather_get_icon_ui(key map, int hours);
sprite_id weather_get_icon_ui_current_map(int hours);
