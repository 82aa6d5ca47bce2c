#include "worldgen/ground/power_plant/land_steps.h"

#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/power_plant/ashland.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <cmath>

using namespace worldgen;

namespace {

constexpr std::array first_steps = [] {  // of each land
    std::array<std::size_t, 4> first{};
    for (std::size_t i = land_steps.size(); i-- > 0;)
        first[std::size_t(land_steps[i].land)] = i;
    return first;
}();

// It has a shore of its own before paving and ways.
double brine_between_ways(point place)
{
    constexpr double from_ways = 1.5, swing = 0.8;  // cells
    constexpr double dry = -10;
    const double brine = brine_at(place);
    if (brine < dry)
        return brine;
    const double cells = distance_from_ways(*raid_map(), place) - from_ways - swing * meander(place * 0.8 + point{45, 5});
    return std::min(brine, tile_size * cells);
}

wasteland land_of(const lie_of_wasteland& here)
{
    if (here.salt > 0)
        return wasteland::salt;
    if (here.grass > 0)
        return wasteland::red_grass;
    return here.river > 0 ? wasteland::river_bed : wasteland::ash;
}

}

lie_of_wasteland lie_in_wastelands(point place)
{
    constexpr double half_a_river = 0.05, slope = 0.001;   // a pixel
    constexpr double margin = -lie_of_wasteland::far_off;  // px inside salt and grass that drifts, brine and hollows leave free
    const double region = waste_at(place);
    lie_of_wasteland here{.salt = (region - salt_from) / slope, .grass = (red_grass_below - region) / slope};
    if (here.salt > 0) {
        here.drift = std::min(salt_drift_at(place), here.salt - margin);
        here.brine = std::min(brine_between_ways(place), here.salt - margin);
        return here;
    }
    if (here.grass > 0)
        here.hollow = std::min(hollow_at(place), here.grass - margin);
    // Also below the margin of the grass, so that the banks are right between one place of the lattice and the next.
    if (here.grass <= margin)
        here.river = (half_a_river - std::abs(river_at(place) - 0.5)) / slope;
    return here;
}

std::size_t step_at(const lie_of_wasteland& here)
{
    const wasteland land = land_of(here);
    std::size_t found = first_steps[std::size_t(land)];
    for (std::size_t i = found + 1; i < land_steps.size() && land_steps[i].land == land; ++i)
        if (here.*land_steps[i].inside >= land_steps[i].from)
            found = i;
    return found;
}

wasteland wasteland_at(point place) { return land_steps[step_at(lie_in_wastelands(place))].land; }
