#include "environment/weather/weather_particles.h"

#include "core/log.h"

void gamedata_weather_particle_array() { NOT_BUILT("particles of the weather"); }
