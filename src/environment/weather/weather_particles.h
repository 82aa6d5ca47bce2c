#pragma once

void gamedata_weather_particle_array();  // what falls in each weather, from the game data
