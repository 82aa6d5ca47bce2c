// The forecast in the slot. What is missing or damaged there keeps the value of a new game.

#include "environment/weather/forecast.h"
#include "environment/weather/weather_data.h"
#include "foundation/save_database.h"

#include <algorithm>

namespace {

// Serves both arrays of a forecast, the keys of the weather and the numbers of the temperature.
template <typename List> value list_of(const List& elements)
{
    return make_ref<array>(value_list(elements.begin(), elements.end()));
}

// The names must match those in read_forecast and weather_load, or the values fall back to those
// of a new game.
value stored_form(const weather_map_forecast& forecast)
{
    return ref<record>(new record{{"map_id", forecast.map_id}, {"hour_since_last_change", forecast.hour_since_last_change},
        {"weather_type", list_of(forecast.weather_type)}, {"temperature", list_of(forecast.temperature)},
        {"snow_accumulation", forecast.snow_accumulation}});
}

void read_forecast(const value& stored, weather_map_forecast& forecast)
{
    // The object comes fresh from the constructor, so its own value is the fallback: a missing
    // count stays at 999 and brings new weather with the next hour.
    forecast.hour_since_last_change = std::clamp(stored["hour_since_last_change"].whole(forecast.hour_since_last_change), 0, 999);
    // Each hour falls back by itself, so a list that is too short keeps 15 degrees in the rest.
    for (std::size_t hour = 0; hour < forecast_hours; ++hour)
        forecast.temperature[hour] = stored["temperature"].at(hour).number(forecast.temperature[hour]);
    if (forecast.map_id.view() == "npp")
        return;  // its weather never changes
    forecast.snow_accumulation = std::clamp(stored["snow_accumulation"].number(), 0.0, 1.0);
    // A type that the weather data doesn't know is passed over, and that hour stays sunny.
    for (std::size_t hour = 0; hour < forecast_hours; ++hour)
        if (const key type(stored["weather_type"].at(hour).text()); weather_type_exists(type))
            forecast.weather_type[hour] = type;
}

}

void weather_load()
{
    const value stored = db_read_ext("general", "weather", "data");
    weather_state& state = weather();
    // Everything goes back to a new game first. The reads below use these values as fallbacks, and
    // nothing of an earlier load is left over.
    state = {};
    state.kit_built = stored["kit_built"].truthy();
    state.temperature_average = stored["temperature_average"].number();
    state.hour_now = std::clamp(stored["hour_now"].whole(), 0, 23);
    // The lower limit is -99 and not 0, so that the starting value survives being saved and
    // loaded.
    state.last_generated_hour = std::clamp(stored["last_generated_hour"].whole(state.last_generated_hour), -99, 23);
    state.phase = std::clamp(stored["phase"].whole(), 0, 3);
    state.phase_day = std::clamp(stored["phase_day"].whole(), 0, 9999);
    state.new_day = stored["new_day"].truthy();
    if (stored["weather_before"].is_text())
        state.weather_before = key(stored["weather_before"].text());
    // Maps are matched by their id and not by position. An unknown id is skipped, a map missing in
    // the slot keeps its starting forecast, and of two entries for one map the later wins.
    if (array* maps = stored["map"].as_array())
        for (const value& map : *maps)
            if (weather_map_forecast* forecast = weather_find_map(key(map["map_id"].text())))
                read_forecast(map, *forecast);
}

void weather_save()
{
    const weather_state& state = weather();
    const auto maps = make_ref<array>();
    for (const weather_map_forecast& forecast : state.map)
        maps->push(stored_form(forecast));
    // The whole state goes into one record, written in a single call under the key that
    // weather_load reads.
    const ref<record> stored(new record{{"kit_built", state.kit_built}, {"temperature_average", state.temperature_average},
        {"hour_now", state.hour_now}, {"last_generated_hour", state.last_generated_hour}, {"phase", state.phase},
        {"phase_day", state.phase_day}, {"new_day", state.new_day}, {"map", maps}});
    // Left out while it is empty. The load takes it only if it is text, so it comes back empty.
    if (state.weather_before)
        stored->set("weather_before", state.weather_before);
    db_write_ext("general", "weather", "data", stored);
}

void weather_build_kit()
{
    weather().kit_built = true;
    // Stores the whole weather state and not just the flag, so the station is in the slot without
    // waiting for another save.
    weather_save();
}
