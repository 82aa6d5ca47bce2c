#include "worldgen/ground/wild/meadow_light.h"

#include "core/lifetime.h"
#include "world/location.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/flower_streams.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/wild/light_through_leaves.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

constexpr colour in_the_shade = rgb(168, 192, 218);

// The camp's straw would turn to mud there, so that its ground goes over into green.
colour ground_in_the_shade(area_id area) { return area == area_id::makeshift_camp ? rgb(134, 196, 202) : in_the_shade; }

// The works' pale grass needs less light to shine than the mall's lawns.
colour given_by_the_sun(area_id area)
{
    return area == area_id::mall ? rgb(78, 68, 30) : area == area_id::makeshift_camp ? rgb(58, 58, 14) : rgb(64, 50, 20);
}

// How deep the shade is: half as deep in thickets, which are dark themselves.
double shade_on_meadow(point place, double sun)
{
    constexpr double closed = 0.42, open = 0.56, in_thickets = 0.4;
    const double land = std::clamp((openness_at(place) - closed) / (open - closed), 0.0, 1.0);
    return (1 - sun) * std::lerp(in_thickets, 1, land);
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

struct light {
    double sun = 0, shade = 0, wild = 0;
};
room_state<kept_by_cell<light>> known;  // at the corners of cells

light light_on_corner(const map_generator& map, cell c)
{
    const cell kept{std::clamp(c.column, 0, map.grid_tile_w), std::clamp(c.row, 0, map.grid_tile_h)};
    return known->at(kept, map.grid_tile_w + 1, map.grid_tile_h + 1, [&] {
        const double sun = sun_on_meadow(kept.corner()), wild = wild_land_around(map, kept);
        return light{sun * wild, shade_on_meadow(kept.corner(), sun) * wild, wild};
    });
}

// From deep shade to full sun: how much of each falls there.
struct light_step {
    double shade, sun;
};
constexpr std::array<light_step, 5> steps{{{1, 0}, {0.55, 0}, {0.15, 0}, {0, 0.35}, {0, 1}}};
constexpr std::array<double, steps.size() - 1> ends_of_steps{-0.6, -0.15, 0.25, 0.6};

}

double sun_on_meadow(point place)
{
    constexpr double full_within = 56, fades_over = 124, bend = 26;
    const double away = distance_to_scene(place) + bend * meander(place * 0.5);
    const double sun = std::clamp(1 - (away - full_within) / fades_over, 0.0, 1.0);
    const double around_scene = sun * sun * (3 - 2 * sun);
    return map_is(area_id::makeshift_camp) ? std::max(around_scene, sun_along_streams(place)) : around_scene;
}

colour in_light_of_meadow(colour tint, point place)
{
    if (!has_glades())
        return tint;
    const colour light = mix_colours(white, in_the_shade, shade_on_meadow(place, sun_on_meadow(place)));
    return rgb(red(tint) * red(light) / 255, green(tint) * green(light) / 255, blue(tint) * blue(light) / 255);
}

colour in_light_of_land(const map_generator& map, colour tint, point place)
{
    constexpr point to_the_nearest_corner{tile_size / 2.0, tile_size / 2.0};
    if (!has_glades())
        return tint;
    const auto [sun, shade, wild] = light_on_corner(map, cell_at(place + to_the_nearest_corner));
    const auto [in_shade, in_sun] =
        steps[std::size_t(std::ranges::upper_bound(ends_of_steps, sun - shade) - ends_of_steps.begin())];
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
    const light_through_leaves light(cells_under(visible_area()), ends_of_steps, [&](cell c) {  // also beyond the edge of the map
        const auto [sun, shade, wild] = light_on_corner(map, c);
        return light_through_leaves::light{sun - shade, wild};
    });
    for (std::size_t step = 0; step < steps.size(); ++step) {
        light.draw_step(step, blending::filter, mix_colours(black, white - ground_in_the_shade(map.area), steps[step].shade));
        light.draw_step(step, blending::brighten, mix_colours(black, given_by_the_sun(map.area), steps[step].sun));
    }
}
