#include "environment/weather/wetness.h"

#include "core/lifetime.h"
#include "environment/weather/weather_particles.h"
#include "foundation/settings.h"

#include <algorithm>
#include <optional>

namespace {

room_state<std::optional<double>> wetness;  // none before the first frame

}

bool is_raining()
{
    return std::ranges::any_of(weather_particle(),
        [](const weather_particle_record& record) { return record.way == falling::splash && record.amount_now > 0; });
}

void let_ground_soak_or_dry()
{
    constexpr double soaking = 1.0 / 900, drying = 1.0 / 3600;  // a frame
    const bool rains = is_raining();
    if (!*wetness)  // whoever comes into the rain finds the ground wet
        *wetness = rains;
    **wetness = std::clamp(**wetness + (rains ? soaking : -drying), 0.0, 1.0);
}

double wetness_of_ground() { return settings_get(setting::fog_rain) ? wetness->value_or(0) : 0; }
