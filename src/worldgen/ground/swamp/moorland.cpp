#include "worldgen/ground/swamp/moorland.h"

#include "worldgen/ground/land/hills.h"
#include "worldgen/ground/land/meander.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace worldgen {

namespace {

// People have trodden winding paths through large drifts of flowers.
bool is_path_in_flowers(point place)
{
    constexpr double thick = 0.45, half_a_path = 0.05;
    return std::abs(hills(turned(place, -0.2), 150, 14) - 0.5) < half_a_path && flowers_at(place).thickness > thick;
}

}

double depth_of_pool(point place)
{
    constexpr double wet_below = 0.42, widest = 13, narrowest = 6,
                     slope = 0.0105;  // of the hills whose contour line the pools follow
    const double height = height_at(place);
    const point level{place.x / pool_width, place.y};
    const double broad = hills(turned(level, 0.35), 64, 14), narrow = hills(turned(level, -0.4), 25, 15);
    const double half_width = widest * (1 - height / wet_below) + 9 * (hills(turned(level, 0.2), 48, 16) - 0.5);
    const double dries_up = std::max(0.0, narrowest - half_width) * 3;  // so that no mud is left where there is no pool
    return std::min(half_width, widest) - dries_up - std::abs(0.9 * broad + 0.1 * narrow - 0.5) / slope;
}

moorland moorland_at(point place)
{
    constexpr double wet_below = 0.12, carpet_below = 0.33, sedge_from = 0.63, half_a_path = 18, muddy_bank = -3;
    const double height = height_at(place);
    if (depth_of_pool(place) > muddy_bank)
        return moorland::mud;
    if (height < wet_below)
        return moorland::carpet;
    // A path follows a contour line of other hills. How steep they are there tells how far away the line is.
    const auto other = [&](point at) { return hills(turned(at, 0.35), 230, 10); };
    constexpr double step = 4, flattest = 0.0005;
    const double here = other(place),
                 steepness = std::hypot(other(place + point{step, 0}) - here, other(place + point{0, step}) - here);
    if (std::abs(here - 0.5) < half_a_path * std::max(steepness / step, flattest))
        return moorland::path;
    if (is_path_in_flowers(place))
        return moorland::path;
    return height < carpet_below ? moorland::carpet : height < sedge_from ? moorland::moss : moorland::sedge;
}

// On the swamp's dry meadows, which have neither pools nor cushions, there are twice as many drifts as elsewhere. One kind leads
// in stretches wider than a view.
flower_drift flowers_of_bog(point place)
{
    constexpr double bank_without_flowers = -5, dry_from = 0.5, rise = 0.12;
    constexpr point other_drifts{1700, 900};
    if (depth_of_pool(place) >= bank_without_flowers)
        return {};
    constexpr double stretched = 0.5;
    const int kind = flowers_at(place * stretched).kind;
    const double thickness = flowers_at(place).thickness;
    if (thickness > 0 || height_at(place) <= dry_from)
        return {thickness, kind};
    return {std::min(flowers_at(place + other_drifts).thickness, (height_at(place) - dry_from) / rise), kind};
}

double sun_on_moor(point place)
{
    constexpr double broad = 0.26, narrow = 1.1, bends = 0.16;
    return std::clamp(0.5 + 0.6 * meander(place * broad) + bends * meander(place * narrow), 0.0, 1.0);
}

constexpr std::array<colour, tones_of_moor> tints_of_moor{
    rgb(108, 162, 188), rgb(146, 192, 192), rgb(178, 214, 190), rgb(216, 234, 176), rgb(255, 248, 168)};

int tone_of_moor(point place)
{
    constexpr double hollow_below = 0.36, bays = 0.05, islands = 0.13;
    const double light = std::clamp(sun_on_moor(place) + islands * meander(place * 2.3 + point{60, 20}), 0.0, 0.99);
    constexpr double dry_from = 0.6, wet_bank = -8;
    const bool is_hollow = height_at(place) + bays * meander(place * 1.4) < hollow_below || depth_of_pool(place) > wet_bank;
    const bool is_dry = height_at(place) + bays * meander(place * 1.4 + point{30, 80}) > dry_from;
    return int(light * (tones_of_moor - 2)) + (is_hollow ? 0 : is_dry ? 2 : 1);
}

colour tint_of_moor(point place) { return tints_of_moor[std::size_t(tone_of_moor(place))]; }

colour tint_of_small_rocks(point place)
{
    constexpr colour in_the_shade = rgb(242, 240, 226), in_the_sun = rgb(255, 252, 234);
    return mix_colours(in_the_shade, in_the_sun, sun_on_moor(place));
}

}
