/*
 * Keeps a list of hourly weather and temperature for each map, in which slot 0 is the present
 * hour. weather_generate_first fills the lists, and weather_generate drops the oldest hour and
 * adds one at the end. Temperatures come from the season, blended between neighbouring phases, and
 * from the hour of the day. Snow is decided only when the weather is asked for, from the stored
 * type and the temperature. Lookups for an unknown map give fixed mild values instead of failing.
 */
#include "environment/weather/forecast.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/random.h"
#include "environment/time/time_played.h"
#include "environment/weather/weather_data.h"
#include "world/location.h"

namespace {

slot_state<weather_state> forecasts;

const key forest{"forest"}, npp{"npp"}, sun{"sun_1"}, purple_rain{"purple_rain_3"};
// Between 1 and 3 degrees rain doesn't turn to snow and the cover doesn't thaw. At 0.025 an hour,
// a full cover takes 40 hours to melt.
constexpr double snow_temperature = 1, thaw_temperature = 3, thaw_an_hour = 0.025;

struct snowfall {
    key rain, snow;
    double cover_an_hour;
};
const snowfall snowfalls[] = {
    {key("rain_1"), key("snow_1"), 0.05}, {key("rain_2"), key("snow_2"), 0.1}, {key("rain_3"), key("snow_3"), 0.15}};

// Hours outside the forecast take the nearest slot: -1 reads slot 0 and 30 reads slot 23.
std::size_t slot_of(int hours) { return static_cast<std::size_t>(std::clamp(hours, 0, forecast_hours - 1)); }

// Temperatures slide from the middle of one season to the middle of the next.
struct season_blend {
    int phase, next_phase;
    // How far the way from phase to next_phase has been covered, 0 being the middle of phase.
    double share;
};

season_blend blend_seasons()
{
    constexpr int days_a_phase = 4, first_half = 2;
    const int phases = weather_get_phase_array_length();
    // Counts one day ahead of phase_day, so phase_day 3 already belongs to the next phase as its
    // day 0.
    int phase = forecasts->phase, day = forecasts->phase_day + 1;
    if (day >= days_a_phase) {
        ++phase;
        day = 0;
    }
    if (phase >= phases)
        phase = 0;
    // The first half of a phase still belongs to the slide that began in the middle of the one
    // before. Adding phases keeps phase 0 from giving a negative index.
    if (day < first_half)
        phase = (phase - 1 + phases) % phases;
    const int next = (phase + 1) % phases;
    // Half a phase of so many days is 12 hours for each of them. With phases of 4 days, phase_day
    // 0 at 12:00 has passed 12 + 48 + 24 = 84 of 96 hours, a share of 0.875.
    const double first_hours = weather_get_phase_length(phase) * 12, total = first_hours + weather_get_phase_length(next) * 12;
    const double passed = forecasts->hour_now + (day < first_half ? first_hours + day * 24 : (day - first_half) * 24);
    return {phase, next, passed / std::max(total, 1.0)};
}

// Moves the forecast on by one entry. `hour` is the hour of the new last one. A weather lasts three or four hours.
void append_hour(weather_map_forecast& forecast, int hour)
{
    // Copying to the front is allowed while the ranges overlap. The last slot keeps its old value,
    // so the weather goes on unless a new one is chosen below.
    std::copy(forecast.weather_type.begin() + 1, forecast.weather_type.end(), forecast.weather_type.begin());
    std::copy(forecast.temperature.begin() + 1, forecast.temperature.end(), forecast.temperature.begin());
    // After three hours the chance is 75 percent, after four it is 100. The 999 of a new forecast
    // forces a choice at once.
    if (forecast.hour_since_last_change > 2 && game_random().chance((forecast.hour_since_last_change - 2) * 25 + 50)) {
        forecast.hour_since_last_change = 0;
        forecast.weather_type.back() = weather_choose_new_weather(forecast.map_id);
    }
    ++forecast.hour_since_last_change;
    forecast.temperature.back() = weather_generate_temperature(hour, forecast.map_id);
}

double temperature_now_on(key map)
{
    // Slides to the next hour's value by the minute: with 10 and 12 degrees it is 11 at half past.
    return mix(weather_get_temperature_hour(0, map), weather_get_temperature_hour(1, map), time_get_minutes() / 60.0);
}

}

weather_state::weather_state()
{
    // These are the maps that have a forecast. weather_load also starts from this list and fills
    // in only the maps found in it.
    for (const char* name : {"forest", "makeshift_camp", "industrial_area", "swamp", "mall", "city", "npp"}) {
        weather_map_forecast& forecast = map.emplace_back();
        forecast.map_id = key(name);
        forecast.weather_type.fill(forecast.map_id == npp ? purple_rain : sun);
        forecast.temperature.fill(15);
    }
}

weather_state& weather() { return *forecasts; }

// Null for a map without a forecast. The pointer leads into the vector, so it must not be kept
// across weather_load, which replaces that.
weather_map_forecast* weather_find_map(key map) { return find_in(forecasts->map, map, &weather_map_forecast::map_id); }

key weather_current_map()
{
    const auto area = get_map_now();
    return area ? key(from_map_enum_to_map_macro(*area)) : forest;
}

void weather_generate_first(int hour)
{
    // Must be set before append_hour, since the season blend behind each temperature reads it.
    forecasts->hour_now = hour;
    // As many rounds as there are slots, so the starting values are pushed out and slot 0 ends up
    // with the given hour.
    for (int ahead = 0; ahead < forecast_hours; ++ahead)
        for (weather_map_forecast& forecast : forecasts->map)
            append_hour(forecast, hour + ahead);
}

void weather_generate(int hour)
{
    forecasts->hour_now = hour;
    // The new last slot lies 23 hours ahead. At 5 that is hour 28, which needs no wrapping, as the
    // sine gives the same for 28 and 4.
    for (weather_map_forecast& forecast : forecasts->map)
        append_hour(forecast, hour + forecast_hours - 1);
}

// Coldest at 03:00, warmest at 15:00.
double weather_generate_temperature(int hour, key map)
{
    const auto [phase, next_phase, share] = blend_seasons();
    const temperature_range from = weather_get_map_temperature_phase(map, phase),
                            to = weather_get_map_temperature_phase(map, next_phase);
    // 0 at 03:00 and 1 at 15:00. At 09:00 and 21:00 it is 0.5, halfway between the minimum and the
    // maximum.
    const double warmth = (std::sin((hour - 9) / 24.0 * 360 * degrees_to_radians) + 1) / 2;
    return mix(mix(from.minimum, to.minimum, share), mix(from.maximum, to.maximum, share), warmth);
}

void weather_snow_accumulation()
{
    for (weather_map_forecast& forecast : forecasts->map) {
        double change = forecast.temperature[0] >= thaw_temperature ? -thaw_an_hour : 0;
        const key falling = weather_decide_snow(forecast.weather_type[0], forecast.temperature[0]);
        for (const snowfall& kind : snowfalls)
            if (falling == kind.snow)
                change += kind.cover_an_hour;
        // Kept within bare ground and full cover. On npp it is held at 0 whatever falls.
        forecast.snow_accumulation = forecast.map_id == npp ? 0 : std::clamp(forecast.snow_accumulation + change, 0.0, 1.0);
    }
}

key weather_get_weather_now()
{
    return map_is(area_id::prologue) ? sun : weather_get_weather_on_map_in_x_hour(weather_current_map(), 0);
}

key weather_get_weather_on_map_in_x_hour(key map, int hours)
{
    if (map == npp)
        return purple_rain;
    const weather_map_forecast* forecast = weather_find_map(map);
    if (!forecast)
        return sun;
    const std::size_t slot = slot_of(hours);
    // The present hour uses the temperature of this minute, so rain can turn to snow within the
    // hour: from 2 degrees towards 0, it does so at half past.
    return weather_decide_snow(forecast->weather_type[slot], slot == 0 ? temperature_now_on(map) : forecast->temperature[slot]);
}

key weather_decide_snow(key type, double temperature)
{
    // Types that aren't in the table pass through unchanged. rain_2 becomes snow_2 at exactly 1
    // degree and stays rain at 1.1.
    for (const snowfall& kind : snowfalls)
        if (type == kind.rain && temperature <= snow_temperature)
            return kind.snow;
    return type;
}

double weather_get_temperature_hour(int hours, key map)
{
    const weather_map_forecast* forecast = weather_find_map(map);
    return forecast ? forecast->temperature[slot_of(hours)] : 10;
}

double weather_get_temperature_now() { return temperature_now_on(weather_current_map()); }

double weather_get_snow_accumulation()
{
    const weather_map_forecast* forecast = weather_find_map(weather_current_map());
    return forecast ? forecast->snow_accumulation : 0;
}

bool weather_get_kit_built() { return forecasts->kit_built; }
// Asks for the weather after the snow decision, so the icon shows snow where the stored type is
// rain.
sprite_id weather_get_icon_ui(key map, int hours) { return weather_get_icon(weather_get_weather_on_map_in_x_hour(map, hours)); }

sprite_id weather_get_icon_ui_current_map(int hours)
{
    return weather_get_icon_pda(weather_get_weather_on_map_in_x_hour(weather_current_map(), hours));
}
