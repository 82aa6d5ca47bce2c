/*
 * Tells whether a place has water to wade through, by choosing the test for pools that suits the
 * raid's area and, in the swamp, the floor shown there.
 */
#include "worldgen/ground/shallow_water.h"

#include "world/location.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/power_plant/crystal_pools.h"
#include "worldgen/ground/swamp/bog_pools.h"
#include "worldgen/ground/swamp/sky_pools.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

// Pools count as ellipses: 15 px aside and 6 px down gives about 0.81, which is inside, while 20
// and 8 give about 1.08, outside.
bool lies_in_a_sky_pool(const map_generator& map, point place)
{
    constexpr double half_width = 25, half_height = 11;
    const std::vector<point> near = sky_pools_in(map, {place.x, place.y, place.x, place.y});
    return std::ranges::any_of(near,
        [&](point middle) { return std::hypot((place.x - middle.x) / half_width, (place.y - middle.y) / half_height) < 1; });
}

}

bool is_shallow_water(point place)
{
    const map_generator* map = raid_map();
    // The test for a missing map comes first, since the map is read below.
    if (!map || raid_is_being_built() || is_indoors(place) || is_snow_at(place))
        return false;
    if (map->area == area_id::power_plant)
        return depth_of_crystal_pool(place) > 0 && !is_dry_crystal_pool(place);
    if (map->area != area_id::swamp)
        return false;
    const bool is_mud = ground_shown_on(*map, cell_at(place)).floor == floor_kind::swamp_dirt;
    return is_mud ? lies_in_a_bog_pool(*map, place) : lies_in_a_sky_pool(*map, place);
}
