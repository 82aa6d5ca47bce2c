/*
 * Looks up the weather's game data anew at each call and turns the entries into typed values. The
 * lookups chain through weather_data and type_record, so a weather or field that isn't there ends
 * in an empty value and a default; phase_array alone reports an error. A wind takes two steps:
 * weather_choose_wind draws an index from the weather's own list, and weather_get_wind finds that
 * index in the list shared by all weathers.
 */
#include "environment/weather/weather_data.h"

#include "core/find.h"
#include "core/log.h"
#include "core/random.h"
#include "world/gamedata.h"

namespace {

// clang-format off
constexpr struct falling_row {
    std::string_view name;
    particle_slot slot;
    falling way;
} what_falls[] = {
    {"particle_rain_drop", particle_slot::rain_drop, falling::drop},
    {"particle_rain_splash", particle_slot::rain_splash, falling::splash},
    {"particle_rad_rain_drop", particle_slot::rad_rain_drop, falling::drop},
    {"particle_rad_rain_splash", particle_slot::rad_rain_splash, falling::splash},
    {"particle_purple_rain_drop", particle_slot::purple_rain_drop, falling::drop},
    {"particle_purple_rain_splash", particle_slot::purple_rain_splash, falling::splash},
    {"particle_snow_drop", particle_slot::snow_drop, falling::snow},
    {"particle_fog", particle_slot::fog, falling::fog},
    {"particle_rad_fog", particle_slot::rad_fog, falling::fog},
};
// clang-format on

value weather_data(std::string_view part) { return gamedata("weather").records->get(part); }
// A null key gives an empty value without a lookup, so the getters below need no check of their
// own.
value type_record(key type) { return type ? weather_data("type")[type] : value(); }

value phase_array()
{
    value phases = weather_data("phase");
    if (!phases.is_array() || phases.size() == 0)
        trace_error("Weather file has not .phase data");
    return phases;
}

}

bool weather_type_exists(key type) { return type_record(type).is_record(); }

std::vector<key> weather_types()
{
    std::vector<key> types;
    if (const record* all = weather_data("type").as_record())
        for (const auto& [type, content] : all->members())
            types.push_back(type);
    return types;
}

std::vector<weather_particle_entry> weather_get_particle_array(key type)
{
    std::vector<weather_particle_entry> entries;
    if (array* listed = type_record(type)["particle"].as_array())
        for (const value& entry : *listed) {
            const std::string_view name = entry["particle_type"].text();
            // The table ties a name to both its slot and its way of falling, so a slot has the
            // same way in every weather. An unknown name is left out and reported once: if two
            // weathers share it, only the first is named in the log.
            if (const auto* row = find_in(what_falls, name, &falling_row::name))
                entries.push_back({row->slot, row->way, entry["particle_amount"].number(), entry["particle_chance"].number()});
            else if (first_time("what falls " + std::string(name)))
                trace("Warning! The weather \"", type, "\" has an unknown particle_type, \"", name, "\"");
        }
    return entries;
}

double weather_get_darkness(key type) { return type_record(type)["darkness"].number(); }
double weather_get_amount_radiation(key type) { return type_record(type)["amount_radiation"].number(); }

int weather_choose_wind(key type)
{
    array* winds = type_record(type)["wind"].as_array();
    // Drawn from cosmetic_random, while the choice of a weather below draws from game_random.
    // Without a list the index is 0.
    const value* chosen = winds ? cosmetic_random().pick(winds->items) : nullptr;
    return chosen ? chosen->whole() : 0;
}

weather_wind weather_get_wind(int index)
{
    const value wind = weather_data("wind").at(static_cast<std::size_t>(index));
    return {index, wind["speed"].number(), wind["offset"].number(), wind["pattern"].number(), wind["incline"].number()};
}

sprite_id weather_get_icon(key type) { return sprite_by_name(join_text({"s_weather_", type})); }
sprite_id weather_get_icon_pda(key type) { return sprite_by_name(join_text({"s_weather_pda_", type})); }

key weather_choose_new_weather(key map)
{
    // This map has one fixed weather, whatever its pool says.
    if (map.view() == "npp")
        return key("purple_rain_3");
    array* pool = weather_data("map")[map]["pool"].as_array();
    // Each chance is a weight against the others in the pool: with 30 and 10, the first comes up
    // three times in four.
    const value* chosen =
        pool ? game_random().pick_weighted(pool->items, [](const value& entry) { return entry["chance"].whole(); }) : nullptr;
    return key(chosen ? (*chosen)["id"].text("sun_1") : "sun_1");
}

temperature_range weather_get_map_temperature_phase(key map, int phase)
{
    constexpr double mild = 15;
    // Each bound falls back by itself: a range that holds only a 3 becomes 3 to 15, and a missing
    // one 15 to 15.
    const value range = weather_data("map")[map]["temperature_phase"].at(static_cast<std::size_t>(phase));
    return {range.at(0).number(mild), range.at(1).number(mild)};
}

int weather_get_phase_array_length() { return static_cast<int>(phase_array().size()); }
double weather_get_phase_length(int phase) { return phase_array().at(static_cast<std::size_t>(phase))["length_days"].number(); }
