#include "worldgen/ground/land/landscape.h"

#include "core/grid.h"
#include "world/location.h"
#include "world/seeds.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace worldgen {

namespace {

// From 0 to 1, unrelated from one lattice point to the next.
double height_of(int column, int row, std::uint32_t seed)
{
    std::uint32_t bits = std::uint32_t(column) * 0x9e3779b1u ^ (std::uint32_t(row) + seed) * 0x85ebca77u;
    bits = (bits ^ bits >> 16) * 0x7feb352du;
    bits = (bits ^ bits >> 15) * 0x846ca68bu;
    return (bits ^ bits >> 16) / 4294967296.0;
}

// Smooth hills, `size` pixels apart.
double hills(point place, double size, std::uint32_t seed)
{
    const auto ease = [](double share) { return share * share * (3 - 2 * share); };
    const int column = cell_of(place.x, size), row = cell_of(place.y, size);
    const double across = ease(place.x / size - column), down = ease(place.y / size - row);
    const double above = std::lerp(height_of(column, row, seed), height_of(column + 1, row, seed), across);
    const double below = std::lerp(height_of(column, row + 1, seed), height_of(column + 1, row + 1, seed), across);
    return std::lerp(above, below, down);
}

// The hills have straight flanks along their lattice. The lattice is turned against the map's cells, so that nobody notices
// them.
constexpr point turned(point p, double sine) { return {0.9 * p.x - sine * p.y, sine * p.x + 0.9 * p.y}; }

// How thickly something grows that stands in drifts some 100 px wide, from 0 to 1. They begin where the land is higher than
// `bare`, and are thickest from `full` on.
double thickness_in_drifts(point place, double bare, double full)
{
    const double broad = hills(turned(place, -0.5), 130, map_seed() + 11),
                 narrow = hills(turned(place, 0.25), 30, map_seed() + 12);
    return std::clamp((0.8 * broad + 0.2 * narrow - bare) / (full - bare), 0.0, 1.0);
}

// People have trodden winding paths through large drifts of flowers.
bool is_path_in_flowers(point place)
{
    constexpr double thick = 0.45, half_a_path = 0.035;
    return std::abs(hills(turned(place, -0.2), 150, map_seed() + 14) - 0.5) < half_a_path && flowers_at(place).thickness > thick;
}

}

blight blight_at(point place)
{
    constexpr double stretch_size = 300, patch_size = 70;
    constexpr double fringe_from = 0.52, withered_from = 0.57, mire_from = 0.72;
    const double stretch = 0.7 * hills(turned(place, -0.6), stretch_size, map_seed());
    if (stretch + 0.3 < fringe_from)  // the highest patch wouldn't change that
        return blight::none;
    const double patch = hills(turned(place, 0.45), patch_size, map_seed() + 1), poison = stretch + 0.3 * patch;
    if (poison < withered_from)
        return poison < fringe_from ? blight::none : blight::fringe;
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
    return withered > 4 ? blight::withered : blight::none;
}

int lie_at(point place)
{
    const double broad = hills(turned(place, 0.3), 120, map_seed() + 2), narrow = hills(turned(place, -0.7), 40, map_seed() + 3);
    const double height = 0.65 * broad + 0.35 * narrow;
    return height < 0.4 ? 0 : height < 0.6 ? 1 : 2;
}

double height_at(point place)
{
    constexpr double lowest = 0.25, highest = 0.75;
    const double broad = hills(turned(place, -0.3), 210, map_seed() + 6), narrow = hills(turned(place, 0.6), 70, map_seed() + 7);
    return std::clamp((0.75 * broad + 0.25 * narrow - lowest) / (highest - lowest), 0.0, 1.0);
}

double growth_at(point place)
{
    constexpr double calm = 0.38, lush = 0.68;
    const double meadow = hills(turned(place, 0.5), 110, map_seed() + 4), clump = hills(turned(place, -0.4), 24, map_seed() + 5);
    return std::clamp((0.35 * meadow + 0.65 * clump - calm) / (lush - calm), 0.0, 1.0);
}

double depth_of_pool(point place)
{
    constexpr double wet_below = 0.42, widest = 12, narrowest = 5,
                     slope = 0.0085;  // of the hills whose contour line the pools follow
    const double height = height_at(place);
    const point level{place.x / pool_width, place.y};
    const double broad = hills(turned(level, 0.35), 64, map_seed() + 14),
                 narrow = hills(turned(level, -0.4), 25, map_seed() + 15);
    const double half_width = widest * (1 - height / wet_below) + 9 * (hills(turned(level, 0.2), 48, map_seed() + 16) - 0.5);
    const double dries_up = std::max(0.0, narrowest - half_width) * 3;  // so that no mud is left where there is no pool
    return std::min(half_width, widest) - dries_up - std::abs(0.8 * broad + 0.2 * narrow - 0.5) / slope;
}

moorland moorland_at(point place)
{
    constexpr double wet_below = 0.12, carpet_below = 0.33, sedge_from = 0.63, half_a_path = 11, muddy_bank = -7;
    const double height = height_at(place);
    if (depth_of_pool(place) > muddy_bank)
        return moorland::mud;
    if (height < wet_below)
        return moorland::carpet;
    // A path follows a contour line of other hills. How steep they are there tells how far away the line is.
    const auto other = [&](point at) { return hills(turned(at, 0.35), 230, map_seed() + 10); };
    constexpr double step = 4, flattest = 0.0015;
    const double here = other(place),
                 steepness = std::hypot(other(place + point{step, 0}) - here, other(place + point{0, step}) - here);
    if (std::abs(here - 0.5) < half_a_path * std::max(steepness / step, flattest))
        return moorland::path;
    if (is_path_in_flowers(place))
        return moorland::path;
    return height < carpet_below ? moorland::carpet : height < sedge_from ? moorland::moss : moorland::sedge;
}

flower_drift flowers_at(point place)
{
    const double kind = hills(turned(place, 0.1), 400, map_seed() + 13);
    return {thickness_in_drifts(place, 0.58, 0.68), kind < 0.34 ? 1 : kind < 0.52 ? 0 : 2};
}

double lichen_at(point place)
{
    if (const double region = waste_at(place); region > salt_from || region < red_grass_below)
        return 0;
    return thickness_in_drifts(place, 0.73, 0.82);
}

double waste_at(point place)
{
    const double broad = hills(turned(place, -0.35), 760, map_seed() + 20),
                 narrow = hills(turned(place, 0.3), 90, map_seed() + 21),
                 little = hills(turned(place, -0.5), 22, map_seed() + 22);
    return 0.93 * broad + 0.05 * narrow + 0.02 * little;
}

double river_at(point place)
{
    const double broad = hills(turned(place, 0.4), 620, map_seed() + 23),
                 narrow = hills(turned(place, -0.3), 90, map_seed() + 24),
                 little = hills(turned(place, 0.2), 20, map_seed() + 25);
    return 0.92 * broad + 0.06 * narrow + 0.02 * little;
}

double brine_at(point place)
{
    constexpr double dry_below = 0.6, slope = 0.0035;
    const point level{place.x, 1.7 * place.y};
    const double broad = hills(turned(level, 0.22), 250, map_seed() + 26),
                 narrow = hills(turned(level, -0.3), 56, map_seed() + 27),
                 little = hills(turned(level, 0.4), 17, map_seed() + 28);
    return (0.74 * broad + 0.2 * narrow + 0.06 * little - dry_below) / slope;
}

double salt_drift_at(point place)
{
    constexpr double bare_below = 0.57, slope = 0.006;
    const point windward = turned(place, 0.22);
    const double broad = hills({windward.x * 0.4, windward.y}, 100, map_seed() + 29),
                 narrow = hills({windward.x * 0.5, windward.y}, 24, map_seed() + 30);
    return (0.84 * broad + 0.16 * narrow - bare_below) / slope;
}

double crust_at(point place)
{
    constexpr double faded = 0.43, thick = 0.68;
    const double broad = hills(turned(place, 0.3), 210, map_seed() + 31),
                 narrow = hills(turned(place, -0.4), 60, map_seed() + 32);
    return std::clamp((0.8 * broad + 0.2 * narrow - faded) / (thick - faded), 0.0, 1.0);
}

point bend_of_cracks(point place)
{
    constexpr double size = 150, most = 74;
    const point lattice = turned(place, 0.35);
    return {most * (hills(lattice, size, map_seed() + 33) - 0.5), most * (hills(lattice, size, map_seed() + 34) - 0.5)};
}

stand stand_at(point place)
{
    const double moist = hills(turned(place, 0.2), 170, map_seed() + 8), sunny = hills(turned(place, -0.45), 150, map_seed() + 9);
    return moist > 0.58 ? stand::spruces : sunny > 0.6 ? stand::pines : sunny < 0.38 ? stand::broadleaves : stand::mixed;
}

bool has_glades() { return has_wide_meadows() || map_is(area_id::mall); }

bool has_wide_meadows() { return map_is(area_id::makeshift_camp) || map_is(area_id::industrial_area); }

double openness_at(point place)
{
    const double broad = hills(turned(place, -0.2), 200, map_seed() + 10),
                 narrow = hills(turned(place, 0.55), 80, map_seed() + 11);
    return 0.8 * broad + 0.2 * narrow;
}

double high_grass_at(point place)
{
    constexpr double outer_edge = 0.485, open_below = 0.34, widest = 0.75, slope = 0.03, island_from = 0.61;
    const double open = openness_at(place), belt = hills(turned(place, 0.5), 170, map_seed() + 18);
    const double inner_edge = glade_from + widest * (belt - open_below);
    const double island = hills(turned(place, -0.35), 92, map_seed() + 19) - island_from;
    const double grass = std::clamp(std::min(open - outer_edge, std::max(inner_edge - open, island)) / slope, 0.0, 1.0);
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
    return boughs * (hills(turned(place, 0.3), 22, map_seed() + 18) - 0.5)
        + leaves * (hills(turned(place, -0.4), 7, map_seed() + 19) - 0.5);
}

double meadow_from() { return has_wide_meadows() ? thicket_below : glade_from; }

bool is_overgrown(point place) { return openness_at(place) < 0.54; }

int thicket_at(point place)
{
    const bool is_damp = hills(turned(place, 0.45), 150, map_seed() + 14) > 0.5;
    const bool is_rich = hills(turned(place, -0.35), 130, map_seed() + 15) > 0.5;
    return 2 * is_damp + is_rich;
}

bool is_dead_grove(point place) { return hills(turned(place, 0.35), 180, map_seed() + 12) > 0.6; }

double stature_at(point place)
{
    constexpr double share_of_thicket = 1.1, share_of_group = 1.3;
    const double group = hills(turned(place, 0.15), 64, map_seed() + 16);
    return std::clamp(0.42 + share_of_thicket * (0.5 - openness_at(place)) + share_of_group * (group - 0.5), 0.0, 1.0);
}

bool is_autumnal(point place) { return hills(turned(place, -0.25), 240, map_seed() + 17) > 0.62; }

double region_at(point place) { return hills(turned(place, 0.15), 1400, map_seed() + 18); }

}
