/*
 * Answers what the painters of dead land ask: whether a place has room, where a hazard's middle
 * is, whether it lasts, and what is near enough to the view to draw. The stamp lets them keep
 * their land until a lasting hazard is added or ends.
 */
#include "environment/hazards/hazard_land.h"

#include "environment/hazards/anomaly_emitters.h"
#include "worldgen/ground/shallow_water.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

bool hazard_land_has_room(point place)
{
    constexpr point ends[] = {{0, 0}, {-26, 0}, {26, 0}, {0, -22}, {0, 18}, {-16, -14}, {16, -14}};
    const map_generator* map = raid_map();
    if (!map)
        return true;
    // One blocked or wet point is enough to refuse the place, so a piece does not spill over walls
    // or water.
    for (const point end : ends)
        if (const worldgen::cell there = worldgen::cell_at(place + end); !map->is_walkable(there) || map->is_water(there))
            return false;
    return true;
}

bool is_dry_hazard_land(point place)
{
    constexpr point ends[] = {{0, 0}, {-30, 0}, {30, 0}, {0, -20}, {0, 20}, {-20, -14}, {20, -14}, {-20, 14}, {20, 14}};
    return hazard_land_has_room(place) && std::ranges::none_of(ends, [&](point end) { return is_shallow_water(place + end); });
}

point middle_of_hazard(const instance& patch)
{
    const rectangle box = patch.bounding_box();
    return patch.sprite() ? point{box.left + box.right, box.top + box.bottom} * 0.5 : patch.position();
}

// A life timer with 0 left still counts as limited; just a negative value means that the hazard
// lasts.
bool hazard_lasts(const instance& patch) { return patch.timer_left(anomaly_emitter::timer_life) < 0; }

// The sum of their ids, which are never used again.
std::uint64_t stamp_of_lasting_hazards(kind_id kind)
{
    std::uint64_t sum = 0;
    for (const instance& patch : each(kind, who::asleep_too))
        if (hazard_lasts(patch))
            sum += patch.id().id;
    return sum;
}

rectangle around_view(sprite_id picture, double beyond)
{
    const point reach = sprite_info(picture).origin + point{beyond, beyond};
    const rectangle view = visible_area();
    // An origin of (32, 24) with 16 beyond widens the view by 48 px at each side and 40 px above
    // and below.
    return {view.left - reach.x, view.top - reach.y, view.right + reach.x, view.bottom + reach.y};
}
