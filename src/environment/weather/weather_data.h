#pragma once
// The game data of the weather: its types, winds and seasons, and the climate of each map. Missing data count as fair weather,
// but without the seasons the game can't run.

#include "core/value.h"
#include "engine/graphics/sprites.h"
#include "environment/effects/particle_registry.h"

#include <cstdint>
#include <vector>

// Drops are heard and splashes wet the ground. No bird sings while there are drops or snow.
enum class falling : std::uint8_t { drop, splash, snow, fog };

struct weather_particle_entry {
    particle_slot slot;
    falling way;
    double amount = 0, chance = 0;  // particles a burst; bursts in a hundred frames
};

struct weather_wind {
    int index = 0;
    double speed = 0, offset = 0, pattern = 0, incline = 0;
};

struct temperature_range {
    double minimum = 0, maximum = 0;
};

bool weather_type_exists(key type);
std::vector<key> weather_types();
std::vector<weather_particle_entry> weather_get_particle_array(key type);  // without those of unknown names
double weather_get_darkness(key type);
double weather_get_amount_radiation(key type);
int weather_choose_wind(key type);  // one of its winds, by index
weather_wind weather_get_wind(int index);
sprite_id weather_get_icon(key type);
sprite_id weather_get_icon_pda(key type);

key weather_choose_new_weather(key map);  // from the map's pool
temperature_range weather_get_map_temperature_phase(key map, int phase);
int weather_get_phase_array_length();
double weather_get_phase_length(int phase);  // days
