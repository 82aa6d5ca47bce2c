#include "environment/effects/electric_arc.h"

#include "core/random.h"
#include "engine/world/camera.h"
#include "engine/world/instance.h"
#include "environment/effects/particle_registry.h"

namespace {

constinit kind_ref light_electric_spark{"light_electric_spark"};
constexpr int between_lights = 24;  // pixels along the arc, about the reach of one light

// An electric field throws an arc in nearly every frame. Beyond these numbers more of them would not be seen.
constexpr std::size_t many_sparks = 1500;
constexpr int most_lights = 64;

// Emits sparks along a jagged line, and calls `passed` with the place of each. Far from the view it does nothing.
template <typename Visit> void zigzag(point from, double length, double direction, Visit passed)
{
    const particle_system* sparks = particles_system(particle_slot::electric_spark);
    if (!sparks || !square_around(from, 2 * length).overlaps(camera_view()))
        return;
    const int burst = sparks->count() < many_sparks ? particle_amount(particle_slot::electric_spark) : 1;
    const point along = step_towards(direction, 1), aside = step_towards(direction + 90, 1);
    random_source& random = cosmetic_random();
    int offset = 0, drift = random.chance(50) ? 1 : -1;
    for (int i = 0; i < length; ++i) {
        if (i % random.whole(3, 10) == 0)
            drift = -drift;
        offset += drift;
        const point place = from + along * i + aside * offset;
        create_particle(particle_slot::electric_spark, place, burst);
        passed(place);
    }
}

}

void create_spark(point from, double length, double direction)
{
    int lights_left = most_lights - count(light_electric_spark);
    int way = 0;
    zigzag(from, length, direction, [&](point place) {
        if (way++ % between_lights == between_lights / 2 && lights_left-- > 0)
            create(light_electric_spark, place);
    });
}

void create_lightning(point from, point to)
{
    point end = to;
    zigzag(from, distance(from, to), direction(from, to), [&](point place) { end = place; });
    create(light_electric_spark, end);
}
