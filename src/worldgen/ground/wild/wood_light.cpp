#include "worldgen/ground/wild/wood_light.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/centrepiece_sites.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/ground/wild/light_through_leaves.h"
#include "worldgen/ground/wild/trodden_yards.h"
#include "worldgen/ground/wild/valley_road.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;

namespace {

// From the heart of a stand to the middle of a clearing. Each takes a share of each colour away from the ground and gives some
// light. The sky gives shade its blue, so that one still sees what grows there. Clearings lose a little blue, so that they are
// warm, but no brighter than people. Under the low sun of the prologue they turn golden, and its bands are brighter than the
// ground itself.
struct light_step {
    colour taken, given = black;
};
using light_steps = std::array<light_step, 7>;
constexpr light_step heart_of_a_stand{rgb(118, 78, 40), rgb(13, 6, 24)}, deep_shade{rgb(98, 62, 34), rgb(10, 5, 17)},
    shade{rgb(72, 44, 28), rgb(6, 3, 9)}, light_shade{rgb(44, 24, 16)};
constexpr light_steps high_sun{{heart_of_a_stand, deep_shade, shade, light_shade, {black}, {rgb(0, 2, 14)}, {rgb(0, 4, 28)}}};
constexpr light_steps golden_sun{{heart_of_a_stand, deep_shade, shade, light_shade, {black}, {rgb(0, 5, 16), rgb(20, 18, 10)},
    {rgb(0, 10, 28), rgb(54, 48, 30)}}};
constexpr std::array<double, high_sun.size() - 1> ends_of_steps{0.12, 0.24, 0.36, 0.48, 0.7, 0.82};

room_state<kept_by_cell<double>> known_sun;  // at the corners of cells

// The dense wood on the rock throws its shade to the lower right. The share of it up there, from 0 to 1.
double wood_towards_the_light(const map_generator& map, cell c)
{
    constexpr int farthest = 4, across = 2 * farthest + 1;
    int wood = 0;
    each_cell(area_of(c + cell{-2, -3}).grown(farthest), [&](cell near) { wood += is_rock(map, near); });
    return double(wood) / (across * across);
}

// The crowns have opened above yards and the ways of carts. The share of trodden cells around a place, from 0 to 1.
room_state<grid<bool>> known_ways;
double ways_around(const map_generator& map, cell c)
{
    constexpr int farthest = 3, across = 2 * farthest + 1;
    if (!known_ways->columns()) {
        *known_ways = {map.grid_tile_w, map.grid_tile_h, false, false};
        for (const step_of_track& step : tracks_on(map))
            fill(*known_ways, area_of(cell_at(step.place)).grown(1), true);
    }
    int trodden = 0;
    each_cell(
        area_of(c).grown(farthest), [&](cell near) { trodden += known_ways->get(near) || is_yard_in_the_woods(map, near); });
    return double(trodden) / (across * across);
}

// In the prologue the sun stands low. Its light comes through gaps in the wood and lies over the meadows in long bands, which
// lead from the upper left to the lower right.
double low_sun(point place)
{
    constexpr double across = 0.75, along = 0.12;
    return meander({(place.x - 1.5 * place.y) * across * 0.5, (place.x + place.y) * along});
}

// The ways between two yards are as sunny as these.
bool is_among_yards(const map_generator& map, cell c)
{
    constexpr int width_of_way = 7;
    constexpr std::array all_ways{
        cell{1, 0}, cell{1, -1}, cell{0, -1}, cell{-1, -1}, cell{-1, 0}, cell{-1, 1}, cell{0, 1}, cell{1, 1}};
    const auto leads_to_a_yard = [&](cell way) {
        for (int far = 1; far <= width_of_way; ++far)
            if (is_yard_in_the_woods(map, c + way * far))
                return true;
        return false;
    };
    return is_yard_in_the_woods(map, c) || std::ranges::count_if(all_ways, leads_to_a_yard) > 2;
}

// The sun also falls on what one remembers of a clearing. In the prologue, where few trees stand, it falls wherever there is
// room.
double sun_between_trees(const map_generator& map, cell c)
{
    constexpr point reach{150, 120}, reach_of_scene{130, 100}, reach_on_the_road{105, 80};
    constexpr double full = 0.85, in_a_yard = 0.78;
    const double stand = sun_in_the_woods(c.corner()), wood = wood_towards_the_light(map, c);
    if (is_among_yards(map, c))
        return in_a_yard;
    double sun = map.area == area_id::prologue ? 0.9 + 0.3 * (stand - 0.5) - 1.05 * wood : stand - 0.5 * wood;
    sun += 0.45 * ways_around(map, c);
    const auto let_in_sun = [&](point middle, point far) {
        const point aside = c.corner() - middle;
        sun = std::max(sun, std::min(full, 1.5 - 1.2 * std::hypot(aside.x / far.x, aside.y / far.y)));
    };
    if (map.area == area_id::prologue) {
        sun += 0.28 * low_sun(c.corner());
        for (const point place : sunny_places_on_the_road(map))
            let_in_sun(place, reach_on_the_road);
    }
    for (const centrepiece_sites::site& where : centrepiece_sites::clearings_on(map))
        let_in_sun(where.middle.corner(), reach);
    if (const meadow_scene& scene = nearest_scene(c.corner()); map.area == area_id::forest && scene.is_there)
        let_in_sun(scene.middle, reach_of_scene);
    return sun;
}

}

double sun_on(const map_generator& map, cell c)
{
    const cell kept{std::clamp(c.column, 0, map.grid_tile_w), std::clamp(c.row, 0, map.grid_tile_h)};
    return known_sun->at(kept, map.grid_tile_w + 1, map.grid_tile_h + 1, [&] { return sun_between_trees(map, kept); });
}

void draw_wood_light(const map_generator& map)
{
    const light_through_leaves light(
        cells_in_view(map, 0), ends_of_steps, [&](cell c) { return light_through_leaves::light{sun_on(map, c)}; });
    const light_steps& steps = map.area == area_id::prologue ? golden_sun : high_sun;
    for (std::size_t step = 0; step < steps.size(); ++step) {
        light.draw_step(step, blending::filter, steps[step].taken);
        light.draw_step(step, blending::brighten, steps[step].given);
    }
}

// In a group, one crown stands in the light and the others are dark shapes beside it. Few rust-red ones burn, so that these stand
// out; the others are plum-brown or have gone grey.
colour light_on_crown(point foot, bool is_poisoned)
{
    struct rank {
        double share, light;
        colour on_rust;
    };
    constexpr std::array<rank, 3> ranks{{{0.36, 0.12, white}, {0.7, -0.12, rgb(176, 146, 176)}, {1, -0.4, rgb(150, 178, 190)}}};
    const double drawn = looks_of(cell_at(foot) + cell{0, 71}).unit();
    const rank& own = *std::ranges::find_if(ranks, [&](const rank& one) { return drawn <= one.share; });
    constexpr colour sunny = white, shady = rgb(112, 146, 170), sunny_rust = rgb(244, 240, 236), shady_rust = rgb(160, 150, 164);
    constexpr point towards_the_light{-30, -30};
    constexpr double slope_counts = 1.1;
    const double slope = sun_in_the_woods(foot + towards_the_light) - sun_in_the_woods(foot - towards_the_light);
    const double lit = std::clamp(0.08 + own.light + 1.5 * sun_in_the_woods(foot) + slope_counts * slope, 0.0, 1.0);
    return is_poisoned ? mix_colours(shady_rust, sunny_rust, lit) & own.on_rust : mix_colours(shady, sunny, lit);
}
