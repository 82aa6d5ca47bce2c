#include "worldgen/ground/wild/meadow_light.h"

#include "core/lifetime.h"
#include "world/location.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/hills.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/tints.h"
#include "worldgen/ground/places/flower_streams.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/light_through_leaves.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

constexpr colour in_the_shade = rgb(168, 192, 218);

// The camp's warm grass would look like mud there, so that its ground goes over into blue-green.
colour ground_in_the_shade(area_id area) { return area == area_id::makeshift_camp ? rgb(150, 200, 202) : in_the_shade; }

// The works' pale grass needs less light to shine than the mall's lawns.
colour given_by_the_sun(area_id area)
{
    return area == area_id::mall ? rgb(46, 48, 16) : area == area_id::makeshift_camp ? rgb(34, 38, 8) : rgb(46, 42, 16);
}

// How deep the shade is: half as deep in thickets, which are dark themselves.
double shade_on_meadow(point place, double sun)
{
    constexpr double closed = 0.42, open = 0.56, in_thickets = 0.3;
    const double land = std::clamp((openness_at(place) - closed) / (open - closed), 0.0, 1.0);
    return (1 - sun) * std::lerp(in_thickets, 1, land);
}

// In the camp it also falls through gaps between the crowns of a thicket.
double sun_in_gaps(point place)
{
    constexpr double from = 0.62, full = 0.72, size = 74;
    return std::clamp((hills(place, size, 45) - from) / (full - from), 0.0, 1.0);
}

// Yards, what grows between their slabs and railways lie in plain light. The share of wild land around the corner of a cell, from
// 0 to 1.
double wild_land_around(const map_generator& map, cell c)
{
    constexpr int around = 4;
    int wild = 0;
    each_cell(area_of(c + cell{-around, -around}, 2 * around, 2 * around),
        [&](cell near) { wild += ground_shown_on(map, near).is_wild; });
    return wild / (4.0 * around * around);
}

using light = light_through_leaves::light;    // its sun goes from -1 in deep shade to 1
room_state<kept_by_cell<light>> known_light;  // at the corners of cells

light light_on_corner(const map_generator& map, cell c)
{
    constexpr double large_leaves = 3;
    const cell kept{std::clamp(c.column, 0, map.grid_tile_w), std::clamp(c.row, 0, map.grid_tile_h)};
    return known_light->at(kept, map.grid_tile_w + 1, map.grid_tile_h + 1, [&] {
        const double sun = sun_on_meadow(kept.corner()), wild = wild_land_around(map, kept);
        return light{(sun - shade_on_meadow(kept.corner(), sun)) * wild, large_leaves * wild};
    });
}

// From deep shade to full sun: how much of each falls there.
struct meadow_step {
    double shade, sun;
};
constexpr std::array<meadow_step, 4> meadow_steps{{{0.85, 0}, {0.45, 0}, {0, 0}, {0, 1}}};
constexpr std::array<double, meadow_steps.size() - 1> ends_of_meadow_steps{-0.55, -0.2, 0.45};

}

double sun_on_meadow(point place)
{
    constexpr double full_within = 56, fades_over = 124, bend = 26;
    const double away = distance_to_scene(place) + bend * meander(place * 0.5);
    const double sun = std::clamp(1 - (away - full_within) / fades_over, 0.0, 1.0);
    const double around_scene = sun * sun * (3 - 2 * sun);
    return map_is(area_id::makeshift_camp) ? std::max({around_scene, sun_along_streams(place), sun_in_gaps(place)})
                                           : around_scene;
}

colour in_light_of_meadow(colour tint, point place)
{
    if (!has_glades())
        return tint;
    const colour light = mix_colours(white, in_the_shade, shade_on_meadow(place, sun_on_meadow(place)));
    return in_light(tint, light);
}

colour in_light_of_land(const map_generator& map, colour tint, point place)
{
    constexpr point to_the_nearest_corner{tile_size / 2.0, tile_size / 2.0};
    if (!has_glades())
        return tint;
    const auto [open, leaves] = light_on_corner(map, cell_at(place + to_the_nearest_corner));
    const double sun = open + leaves * light_through_leaves::leaves_over(place);
    const auto [in_shade, in_sun] =
        meadow_steps[std::size_t(std::ranges::upper_bound(ends_of_meadow_steps, sun) - ends_of_meadow_steps.begin())];
    const colour left = mix_colours(white, ground_in_the_shade(map.area), in_shade),
                 given = mix_colours(black, given_by_the_sun(map.area), in_sun);
    const auto lit = [](int own, int left_of_it, int added) {
        return std::min(255, own * left_of_it * (255 + added) / (255 * 255));
    };
    return rgb(lit(red(tint), red(left), red(given)), lit(green(tint), green(left), green(given)),
        lit(blue(tint), blue(left), blue(given)));
}

void draw_meadow_light(const map_generator& map)
{
    const cell_area seen = cells_under(visible_area());  // also beyond the edge of the map
    const light_through_leaves light(seen, ends_of_meadow_steps, [&](cell c) { return light_on_corner(map, c); });
    for (std::size_t step = 0; step < meadow_steps.size(); ++step) {
        light.draw_step(
            step, blending::filter, mix_colours(black, white - ground_in_the_shade(map.area), meadow_steps[step].shade));
        light.draw_step(step, blending::brighten, mix_colours(black, given_by_the_sun(map.area), meadow_steps[step].sun));
    }
}
