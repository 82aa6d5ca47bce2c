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
#include "worldgen/ground/wild/cart_tracks.h"
#include "worldgen/ground/wild/trodden_yards.h"
#include "worldgen/ground/wild/valley_road.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <span>
#include <vector>

using namespace worldgen;

namespace {

// From the heart of a stand to the middle of a clearing. Each begins where that much sun falls, and takes a share of each colour
// away from the ground. Clearings lose a little blue, so that they are warm, but no brighter than people. Under the low sun of
// the prologue they turn golden, and its bands are brighter than the ground itself.
struct light_step {
    double from;
    colour taken, taken_by_low_sun = taken, given_by_low_sun = black;
};
constexpr std::array<light_step, 7> steps{{
    {-1, rgb(122, 92, 66)},
    {0.12, rgb(98, 72, 50)},
    {0.24, rgb(70, 50, 34)},
    {0.36, rgb(36, 26, 16)},
    {0.48, black},
    {0.7, rgb(0, 2, 14), rgb(0, 5, 16), rgb(20, 18, 10)},
    {0.82, rgb(0, 4, 28), rgb(0, 10, 28), rgb(54, 48, 30)},
}};

std::size_t step_at(double sun)
{
    std::size_t step = 0;
    while (step + 1 < steps.size() && sun >= steps[step + 1].from)
        ++step;
    return step;
}

room_state<kept_by_cell<double>> known;  // at the corners of cells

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
    each_cell(area_of(c).grown(farthest),
        [&](cell near) { trodden += known_ways->get(near.column, near.row) || is_yard_in_the_woods(map, near); });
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

// How leaves bend the edge of the shade. That takes long to work out, so the pattern repeats, mirrored at each end.
constexpr int piece = 2, pieces = tile_size / piece, pattern = 128;
room_state<std::vector<float>> known_leaves;
double leaves_at(int column, int row)
{
    if (known_leaves->empty())
        for (int down = 0; down < pattern; ++down)
            for (int across = 0; across < pattern; ++across)
                known_leaves->push_back(float(sun_through_leaves(point{double(across), double(down)} * piece)));
    const auto mirrored = [](int at) { return at / pattern % 2 ? pattern - 1 - at % pattern : at % pattern; };
    return (*known_leaves)[std::size_t(mirrored(row) * pattern + mirrored(column))];
}

// The steps of a cell, piece by piece and row by row.
using lit_cell = std::array<std::uint8_t, pieces * pieces>;
lit_cell light_of(const map_generator& map, cell c)
{
    const double left_above = sun_on(map, c), right_above = sun_on(map, c + cell{1, 0});
    const double left_below = sun_on(map, c + cell{0, 1}), right_below = sun_on(map, c + cell{1, 1});
    lit_cell lit;
    for (int row = 0; row < pieces; ++row) {
        const double down = double(row) / pieces;
        const double left = std::lerp(left_above, left_below, down), right = std::lerp(right_above, right_below, down);
        for (int column = 0; column < pieces; ++column) {
            const double sun = std::lerp(left, right, double(column) / pieces);
            const double leaves = leaves_at(c.column * pieces + column, c.row * pieces + row);
            lit[std::size_t(row * pieces + column)] = std::uint8_t(step_at(sun + leaves));
        }
    }
    return lit;
}

// Pieces of the same light that lie side by side, and the same ones below them.
using strips_by_step = std::array<std::vector<rectangle>, steps.size()>;
void add_strips(const lit_cell& lit, point corner, strips_by_step& strips)
{
    const auto row_of = [&](int row) { return std::span(lit).subspan(std::size_t(row * pieces), pieces); };
    for (int row = 0, next_row; row < pieces; row = next_row) {
        const auto own_row = row_of(row);
        for (next_row = row + 1; next_row < pieces && std::ranges::equal(own_row, row_of(next_row));)
            ++next_row;
        for (int column = 0, next; column < pieces; column = next) {
            const std::uint8_t own = own_row[std::size_t(column)];
            for (next = column + 1; next < pieces && own_row[std::size_t(next)] == own;)
                ++next;
            const point from = corner + point{double(column), double(row)} * piece,
                        to = corner + point{double(next), double(next_row)} * piece;
            strips[own].push_back({from.x, from.y, to.x, to.y});
        }
    }
}

}

double sun_on(const map_generator& map, cell c)
{
    const cell kept{std::clamp(c.column, 0, map.grid_tile_w), std::clamp(c.row, 0, map.grid_tile_h)};
    return known->at(kept, map.grid_tile_w + 1, map.grid_tile_h + 1, [&] { return sun_between_trees(map, kept); });
}

void draw_wood_light(const map_generator& map)
{
    strips_by_step strips;
    each_cell(cells_in_view(map, 0), [&](cell c) {
        if (map.grid_tile.inside(c.column, c.row))
            add_strips(light_of(map, c), c.corner(), strips);
    });
    const draw_scope scope;
    const auto draw_steps = [&](blending how, colour light_step::*tint) {
        drawing().blending = how;
        for (std::size_t step = 0; step < steps.size(); ++step) {
            if (steps[step].*tint == black)
                continue;
            drawing().colour = steps[step].*tint;
            for (const rectangle& strip : strips[step])
                draw_rectangle(strip.left, strip.top, strip.right - 1, strip.bottom - 1);
        }
    };
    const bool has_low_sun = map.area == area_id::prologue;
    draw_steps(blending::filter, has_low_sun ? &light_step::taken_by_low_sun : &light_step::taken);
    if (has_low_sun)
        draw_steps(blending::brighten, &light_step::given_by_low_sun);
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
