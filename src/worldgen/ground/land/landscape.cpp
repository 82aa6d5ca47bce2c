/*
 * Samples smooth hills of chance at a place and turns their heights into features of the land.
 * Weighted sums are either cut by thresholds into kinds or stretched and clamped to 0 to 1. High
 * grass, light in the woods, overgrowth and the stature of trees all build on openness_at, so a
 * change to its hills shifts them together. Nothing is kept between calls.
 */
#include "worldgen/ground/land/landscape.h"

#include "world/location.h"
#include "worldgen/ground/land/hills.h"

#include <algorithm>

namespace worldgen {

blight blight_at(point place)
{
    constexpr double stretch_size = 300, patch_size = 70;
    constexpr double fringe_from = 0.52, withered_from = 0.57, mire_from = 0.72;
    const double stretch = 0.7 * hills(turned(place, -0.6), stretch_size, 0);
    if (stretch + 0.3 < fringe_from)  // the highest patch wouldn't change that
        return blight::none;
    const double patch = hills(turned(place, 0.45), patch_size, 1), poison = stretch + 0.3 * patch;
    if (poison < withered_from)
        return poison < fringe_from ? blight::none : blight::fringe;
    // Mire needs a high patch as well as enough poison. Broad hills of 0.5 with a patch of 0.8
    // give 0.35 + 0.24 = 0.59 and mire, while 0.6 and 0.6 give 0.60 but only withered ground.
    return patch > mire_from ? blight::mire : blight::withered;
}

blight poison_around(point place)
{
    constexpr double around = 64;
    if (!has_wide_meadows())
        return blight_at(place);
    int withered = 0;
    for (const double across : {-around, 0.0, around})
        for (const double down : {-around, 0.0, around})
            withered += blight_at(place + point{across, down}) >= blight::withered;
    // Five of the nine samples decide. The comparison above relies on the order of the enum, so
    // mire counts as withered, and neither fringe nor mire comes out here.
    return withered > 4 ? blight::withered : blight::none;
}

int lie_at(point place)
{
    const double broad = hills(turned(place, 0.3), 120, 2), narrow = hills(turned(place, -0.7), 40, 3);
    const double height = 0.65 * broad + 0.35 * narrow;
    return height < 0.4 ? 0 : height < 0.6 ? 1 : 2;
}

double height_at(point place)
{
    constexpr double lowest = 0.25, highest = 0.75;
    const double broad = hills(turned(place, -0.3), 210, 6), narrow = hills(turned(place, 0.6), 70, 7);
    // Sums from 0.25 to 0.75 are spread over the whole range: 0.4 becomes 0.3.
    return std::clamp((0.75 * broad + 0.25 * narrow - lowest) / (highest - lowest), 0.0, 1.0);
}

double growth_at(point place)
{
    constexpr double calm = 0.38, lush = 0.68;
    const double meadow = hills(turned(place, 0.5), 110, 4), clump = hills(turned(place, -0.4), 24, 5);
    return std::clamp((0.35 * meadow + 0.65 * clump - calm) / (lush - calm), 0.0, 1.0);
}

flower_drift flowers_at(point place)
{
    const double kind = hills(turned(place, 0.1), 400, 13);
    return {thickness_in_drifts(place, 0.58, 0.68), kind < 0.34 ? 1 : kind < 0.52 ? 0 : 2};
}

stand stand_at(point place)
{
    const double moist = hills(turned(place, 0.2), 170, 8), sunny = hills(turned(place, -0.45), 150, 9);
    // Moisture is asked first, so a place that is both moist and sunny gets spruces.
    return moist > 0.58 ? stand::spruces : sunny > 0.6 ? stand::pines : sunny < 0.38 ? stand::broadleaves : stand::mixed;
}

bool has_glades() { return has_wide_meadows() || map_is(area_id::mall); }

bool has_wide_meadows() { return map_is(area_id::makeshift_camp) || map_is(area_id::industrial_area); }

double openness_at(point place)
{
    const double broad = hills(turned(place, -0.2), 200, 10), narrow = hills(turned(place, 0.55), 80, 11);
    return 0.8 * broad + 0.2 * narrow;
}

double high_grass_at(point place)
{
    constexpr double outer_edge = 0.485, open_below = 0.42, widest = 0.62, slope = 0.03, island_from = 0.66;
    const double open = openness_at(place), belt = hills(turned(place, 0.5), 170, 18);
    // The belt reaches from the outer edge to this one. A belt value of 0.6 puts it at about 0.64,
    // but 0.34 puts it at 0.48, below the outer edge, so that only islands are left.
    const double inner_edge = glade_from + widest * (belt - open_below);
    const double island = hills(turned(place, -0.35), 92, 19) - island_from;
    const double grass = std::clamp(std::min(open - outer_edge, std::max(inner_edge - open, island)) / slope, 0.0, 1.0);
    // Flowers push the grass down: a drift with a thickness of a third clears even the highest.
    return grass > 0 ? std::max(0.0, grass - 3 * flowers_at(place).thickness) : 0;
}

double sun_in_the_woods(point place)
{
    constexpr double darkest = 0.37, brightest = 0.63;
    return std::clamp((openness_at(place) - darkest) / (brightest - darkest), 0.0, 1.0);
}

double sun_through_leaves(point place)
{
    constexpr double boughs = 0.2, leaves = 0.16;
    // Taking off 0.5 centres both on zero, so the sum stays within 0.18 either way.
    return boughs * (hills(turned(place, 0.3), 22, 18) - 0.5) + leaves * (hills(turned(place, -0.4), 7, 19) - 0.5);
}

double meadow_from() { return has_wide_meadows() ? thicket_below : glade_from; }

// Slightly above glade_from, so the rim of a glade is overgrown too.
bool is_overgrown(point place) { return openness_at(place) < 0.54; }

int thicket_at(point place)
{
    const bool is_damp = hills(turned(place, 0.45), 150, 14) > 0.5;
    const bool is_rich = hills(turned(place, -0.35), 130, 15) > 0.5;
    return 2 * is_damp + is_rich;
}

bool is_dead_grove(point place) { return hills(turned(place, 0.35), 180, 12) > 0.6; }

double stature_at(point place)
{
    constexpr double share_of_thicket = 1.1, share_of_group = 1.3;
    const double group = hills(turned(place, 0.15), 64, 16);
    // Openness 0.4 and a group of 0.7 give 0.42 + 0.11 + 0.26 = 0.79.
    return std::clamp(0.42 + share_of_thicket * (0.5 - openness_at(place)) + share_of_group * (group - 0.5), 0.0, 1.0);
}

bool is_autumnal(point place) { return hills(turned(place, -0.25), 240, 17) > 0.62; }

double region_at(point place) { return hills(turned(place, 0.15), 1400, 18); }

}
