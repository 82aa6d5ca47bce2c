/*
 * Most of these functions take a weighted mean of broad and finer hills whose weights add up to 1,
 * so that it keeps to the range of hills itself. That mean is returned as it is, or turned into a
 * rough distance or a share by a threshold. Nothing is stored, so a place always gets its value
 * from its position alone.
 */
#include "worldgen/ground/power_plant/ashland.h"

#include "worldgen/ground/land/hills.h"

#include <algorithm>

namespace worldgen {

double waste_at(point place)
{
    const double broad = hills(turned(place, -0.35), 760, 20), narrow = hills(turned(place, 0.3), 90, 21),
                 little = hills(turned(place, -0.5), 22, 22);
    return 0.93 * broad + 0.05 * narrow + 0.02 * little;
}

double river_at(point place)
{
    const double broad = hills(turned(place, 0.4), 620, 23), narrow = hills(turned(place, -0.3), 90, 24),
                 little = hills(turned(place, 0.2), 20, 25);
    return 0.92 * broad + 0.06 * narrow + 0.02 * little;
}

double brine_at(point place)
{
    constexpr double dry_below = 0.6, slope = 0.0035;
    const point level{place.x, 1.7 * place.y};
    const double broad = hills(turned(level, 0.22), 250, 26), narrow = hills(turned(level, -0.3), 56, 27),
                 little = hills(turned(level, 0.4), 17, 28);
    // A mix of 0.67 lies (0.67 - 0.6) / 0.0035 = 20 px inside the brine, and one of 0.53 as far
    // outside.
    return (0.74 * broad + 0.2 * narrow + 0.06 * little - dry_below) / slope;
}

double salt_drift_at(point place)
{
    constexpr double bare_below = 0.57, slope = 0.006;
    const point windward = turned(place, 0.22);
    // Shrinking x draws the drifts out along the turned axis, 2.5 times for the broad hills and
    // twice for the narrow ones.
    const double broad = hills({windward.x * 0.4, windward.y}, 100, 29), narrow = hills({windward.x * 0.5, windward.y}, 24, 30);
    return (0.84 * broad + 0.16 * narrow - bare_below) / slope;
}

double crust_at(point place)
{
    constexpr double faded = 0.43, thick = 0.68;
    const double broad = hills(turned(place, 0.3), 210, 31), narrow = hills(turned(place, -0.4), 60, 32);
    // A mix of 0.555 is halfway from faded to thick and gives 0.5.
    return std::clamp((0.8 * broad + 0.2 * narrow - faded) / (thick - faded), 0.0, 1.0);
}

point bend_of_cracks(point place)
{
    constexpr double size = 150, most = 74;
    const point lattice = turned(place, 0.35);
    return {most * (hills(lattice, size, 33) - 0.5), most * (hills(lattice, size, 34) - 0.5)};
}

double hollow_at(point place)
{
    constexpr double high_below = 0.5, slope = 0.003;
    const double broad = hills(turned(place, -0.45), 190, 43), narrow = hills(turned(place, 0.3), 48, 44);
    return (0.84 * broad + 0.16 * narrow - high_below) / slope;
}

double poppies_at(point place)
{
    if (const double region = waste_at(place); region > salt_from || region < red_grass_below)
        return 0;
    return thickness_in_drifts(place, 0.73, 0.82);
}

}
