/*
 * Picks which third of a scenery sprite's frames fits the ground it stands on. look_of_scenery_at
 * doesn't ask whether the sprite has looks at all, so its answer fits only those for which
 * looks_of_scenery returns 3.
 */
#include "worldgen/ground/overgrowth.h"

#include "world/location.h"
#include "worldgen/ground/blight.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

enum look { whole, living_green, withered_grass, looks };

bool lies_on_paving(point place) { return is_paved(floor_kind_at(place)) || is_road_at(place); }

}

int looks_of_scenery(sprite_id sprite)
{
    static const std::array<sprite_id, 13> overgrown{"s_car_all", "s_car_police_dx", "s_carrello_spesa", "s_concrete_16x32",
        "s_concrete_32x16", "s_concrete_32x48", "s_brick_1x2", "s_brick_2x1", "s_brick_2x2", "s_container_distrutto_big",
        "s_container_distrutto_small", "s_tree_dead", "s_tree_distrutto"};
    // `looks` counts the enumerators before it, so 12 frames pass and 10 don't.
    const bool has_looks = std::ranges::find(overgrown, sprite) != overgrown.end() && sprite_info(sprite).frames % looks == 0;
    return has_looks ? looks : 1;  // a mod's picture may have a single frame
}

int look_of_scenery_at(point left_foot, sprite_id sprite)
{
    static const sprite_id dead_tree("s_tree_dead");
    constexpr double inside = 4;
    const double width = sprite_info(sprite).width;
    const point middle = left_foot + point{width / 2, 0};
    const bool stands_in_a_bog = map_is(area_id::swamp);  // where one finds one's way by dead trees
    if (sprite == dead_tree ? stands_in_a_bog || is_dead_grove(middle) : !is_overgrown(middle))
        return whole;
    // Both ends are tested 4 inside the picture, so paving that only touches its border doesn't
    // count.
    if (lies_on_paving(left_foot + point{inside, -inside}) || lies_on_paving(left_foot + point{width - inside, -inside}))
        return whole;
    return blight_at(middle) >= blight::withered ? withered_grass : living_green;
}
