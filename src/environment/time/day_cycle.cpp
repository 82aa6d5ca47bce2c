/*
 * Turns the hour into a phase of the day, and the phase into darkness and the strength of the low
 * sun's colour.
 */
#include "environment/time/day_cycle.h"

#include "engine/world/instance.h"
#include "environment/time/time_played.h"

#include <algorithm>

namespace {

constexpr double begin_of(day_phase phase) { return ciclo_time[static_cast<std::size_t>(phase)]; }

day_phase day_phase_at(double hours)
{
    using enum day_phase;
    // Latest phase first, so the first match is right. At 3 o'clock none matches, and it is still
    // night.
    for (const day_phase phase : {night, dusk, day, dawn})
        if (hours >= begin_of(phase))
            return phase;
    return night;
}

}

day_phase ciclo_now() { return day_phase_at(time_get_hours()); }

double darkness_at(double hours)
{
    using enum day_phase;
    switch (day_phase_at(hours)) {
    // At 7:30, halfway from 6 to 9, darkness is 0.5.
    case dawn: return map_value(hours, begin_of(dawn), begin_of(day), 1, 0);
    case day: return 0;
    case dusk: return map_value(hours, begin_of(dusk), begin_of(night), 0, 1);
    case night: break;
    }
    return 1;
}

double lowness_of_sun(double hours)
{
    constexpr double soon = 6;
    const double darkness = darkness_at(hours);
    // Rises fast, then fades: at 18:30 darkness is 1/6, giving 1 * 5/6, about 0.83.
    return std::min(1.0, soon * darkness) * (1 - darkness);
}

bool room_has_day_and_night()
{
    static constinit kind_ref light_controller{"light_controller"};
    return exists(light_controller);
}
