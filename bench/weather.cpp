// What the zone costs the processor at its worst: a night storm with three anomaly fields and 200 lights in view. Drawing counts
// as calls, not as pixels.

#include "core/random.h"
#include "environment/light/light.h"
#include "environment/time/time_played.h"
#include "environment/weather/forecast.h"
#include "environment/weather/weather_runtime.h"
#include "measure.h"
#include "scene.h"
#include "world/families.h"

#include <string>

int main()
{
    begin_benchmark();
    std::string field;
    // 41 rows of 61 cells, with the player in row 20 and column 30, the exact middle.
    for (int row = 0; row < 41; ++row)
        field += std::string(30, '.') + (row == 20 ? "P" : ".") + std::string(30, '.') + "\n";
    scene room(field);
    const point middle = room.place('P');
    time_increment_hours(11);
    room.step();
    weather_map_forecast& forecast = *weather_find_map(weather_current_map());
    // Filling the whole forecast alike keeps the weather from changing while the frames are timed.
    forecast.weather_type.fill(key("rain_3"));
    forecast.temperature.fill(10);
    weather_transition();
    create(kind_by_name("anomaly_fire_generator_big"), middle - point{200, 60});
    create(kind_by_name("anomaly_gas_generator_big"), middle + point{200, -60});
    create(kind_by_name("anomaly_electric_generator"), middle + point{0, 120});
    // The lights lie within 240 by 135 of the player to each side, a field of 480 by 270.
    for (int i = 0; i < 200; ++i)
        create_light("fire_barrel", middle + point{game_random().real(-240, 240), game_random().real(-135, 135)});
    room.step(2);
    // Leaves the cost of NPCs out of the figure.
    destroy_all(family::npc_parent, farewell::quiet);
    // Lets the change of weather run its course, so that the full storm is timed.
    room.step(weather_transition_frames);
    constexpr int frames = 100;
    // Each run averages 100 frames, which evens out single slow ones.
    print_figure("weather.frame", median_milliseconds([&] { room.step(frames); }) / frames, "ms");
}
