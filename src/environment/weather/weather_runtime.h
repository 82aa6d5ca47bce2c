#pragma once
// Carries out the forecast in a room. Each new hour changes rain and snow, the wind, the colours and the radiation.

#include "engine/world/instance.h"
#include "environment/weather/weather_data.h"

constexpr int weather_transition_frames = 1000;  // at a new hour

// Particles, colours and radiation follow the present weather, the colours over so many frames.
void weather_transition(int frames = 1);
void weather_shader(int frames = 1);
void weather_set_radiation();         // outdoors there is the ground's own radiation and that of the weather
double weather_radiation_now();       // what the present weather has added to every outdoor cell
void weather_force_radiation_rain();  // the rain that follows an emission

// Draws a wind of the present weather for the grass, which calls this when it is created. Without grass, the wind is
// always the first one of the data.
void weather_assign_wind_values();
const weather_wind& weather_get_wind_now();

class meteo_controller : public instance {
public:
    enum timer : int { timer_emission_step = 1, timer_emission_roll = 2 };

    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
};
