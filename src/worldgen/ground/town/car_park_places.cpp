/*
 * Fills gaps in car parks with meadows and painted signs by turns, and grows grass along the
 * parks' edges. Whoever first asks places_on, the drawing or grass_on_car_parks, makes it choose
 * the places for the whole map and keep them, so both work from the same meadows. Drawing lays the
 * edges first and then the places near the view. The parts of a meadow are stored in the order in
 * which they must cover each other.
 */
#include "worldgen/ground/town/car_park_places.h"

#include "core/lifetime.h"
#include "worldgen/ground/centrepiece_parts.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/town/painted_signs.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <limits>
#include <optional>

using namespace worldgen;
using namespace centrepiece_sites;

namespace {

constexpr colour chalk = rgb(150, 147, 132), signal_red = rgb(148, 70, 52), gold = rgb(160, 116, 48);

constexpr std::string_view call_for_help[] = {
    "a##..a#b..a##", "#....#.#..#..", "c#b..#.#..c#b", "..#..#.#....#", "##d..c#d..##d"};
constexpr std::string_view rocket[] = {
    "....ab....", "...a##b...", "...#..#...", "...#..#...", "...####...", "..a####b..", ".a##..##b.", ".#d.ab.c#."};
constexpr std::string_view landing_place[] = {
    "...a###b...", "..ad...cb..", ".ad.#.#.cb.", ".#..###..#.", ".cb.#.#.ad.", "..cb...ad..", "...c###d..."};
// The kind of a painted place is its index here, as that of a meadow is its index in flowers.
constexpr painted_sign signs[] = {{chalk, call_for_help}, {signal_red, rocket}, {gold, landing_place}};

// How far a place is from the middle of a meadow among the cars, as a share of its ragged size.
constexpr double across = 86, down = 46, ragged = 0.3;
double out_of_middle(point middle, point place)
{
    // Without the meander this is 0 in the middle and 1 at 86 pixels to the side. A meander of 0.5
    // adds 0.15, so the rim of the grass at 0.8 then lies at 0.65, some 56 pixels out.
    return std::hypot((place.x - middle.x) / across, (place.y - middle.y) / down) + ragged * meander(place * 1.3);
}

constexpr int lawn = 8, variants = 4;  // frames of the mall's glades
constexpr colour foot = rgb(74, 74, 80), lit = rgb(206, 212, 190), grass = rgb(158, 166, 164);

// A meadow that has burst the tar: broken plates around it, damp soil along its edge, grass, and the flowers in its middle.
std::vector<laid_part> burst_tar(const site& where, int first_flower)
{
    constexpr double apart = 13, inner = 0.5;  // where one sees neither foot nor rim
    constexpr colour soil = rgb(176, 166, 164), shaded = rgb(206, 202, 206);
    static const sprite_id dirt("s_floor_dirt"), carpet("s_floor_carpet"), broken("s_floor_smashed_slabs"),
        herbs("s_floor_herbs");
    const point middle = where.middle.corner();
    random_source looks = looks_of(where.middle);
    std::vector<laid_part> parts;
    const auto lay = [&](sprite_id picture, int first, point shift, colour tint, double from, double to) {
        // The grid goes out to 1.2 because a meander of -1 takes off 0.3, which lets soil with its
        // limit of 0.9 reach that far.
        for (double y = -1.2 * down; y <= 1.2 * down; y += apart)
            for (double x = -1.2 * across; x <= 1.2 * across; x += apart) {
                const point at = middle + point{x, y};
                // Depends on the place in the grid and not on looks, so the three layers of grass
                // share a frame at each point. In the first corner x * 3 + y * 5 is about -585,
                // which gives variant 1 and, for the lawn, frame 9.
                const int frame = first + std::abs(int(x * 3 + y * 5)) % variants;
                if (const double out = out_of_middle(middle, at); out >= from && out < to)
                    parts.push_back(whole_picture(picture, frame, at + shift, tint));
            }
    };
    // Soil goes out to 0.9 and grass to 0.8, so a damp margin remains. Soil and plates come before
    // the grass, which grows over them.
    lay(dirt, 0, {-8, -6}, soil, inner, 0.9);
    for (const point aside : {point{-44, -12}, point{46, 14}})
        parts.push_back(whole_picture(broken, any_frame(broken, looks), middle + aside));
    lay(carpet, lawn, {1, 3}, foot, inner, 0.8);
    lay(carpet, lawn, {-1, -1}, lit, inner, 0.8);
    // Starts at -1 because the meander can push the middle below zero. This layer alone fills the
    // inside, where foot and rim would be hidden.
    lay(carpet, lawn, {0, 1}, grass, -1, 0.8);
    // Herbs stand around the ellipse at 0.7 to 0.95 of its size, on both sides of the usual rim,
    // and blur it.
    for (double angle = 0; angle < 6.28; angle += 0.24) {
        const point at = middle + point{std::cos(angle) * across, std::sin(angle) * down} * looks.real(0.7, 0.95);
        parts.push_back(whole_picture(herbs, double(looks.whole(0, 11)), at));
    }
    const plants_of_a_field bloom{"s_floor_flower_field", first_flower, 2, 0.5, shaded};
    each_plant(bloom, middle, {across * 0.7, down * 0.6}, looks, [&](point place, point aside, int frame) {
        // The meander is read at another scale than for the grass, so the patch of flowers doesn't
        // repeat the outline of the meadow.
        if (std::hypot(aside.x, aside.y) + ragged * meander(place * 2) < 0.8)
            parts.push_back(whole_picture(bloom.picture, frame, place, bloom.tint));
    });
    return parts;
}

// Grass has crept over the edges of car parks in long waves, so that they don't end along a ruler. Between two pavings there are
// only herbs, since a strip of dense grass would look like a hedge that gives cover.
std::vector<laid_part> grass_along_edges(const map_generator& map)
{
    constexpr double slow = 0.62, thin_from = 0.1, dense_from = 0.3, full_from = 0.5, farthest = 20;
    constexpr int daisies = 0;  // its first frame
    static const sprite_id carpet("s_floor_carpet"), herbs("s_floor_herbs"), blossoms("s_floor_flower_field");
    const auto is_park = [&](cell c) {
        return map.grid_tile.inside(c.column, c.row) && map.layer_tileset_parking->at(c.middle()) != 0;
    };
    // Gathered by kind first, since each kind is laid as a whole: a shadow laid late would darken
    // the grass of the tuft beside it.
    std::vector<point> thin, dense, in_flower;
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (!is_park(c))
            return;
        for (const cell way : headings)
            if (const cell beside = c + way; !is_park(beside) && map.is_walkable(beside.column, beside.row)) {
                const point in{-double(way.column), -double(way.row)}, edge = c.middle() - in * (tile_size / 2.0);
                const double wave = meander(edge * slow);
                // The tip of the wave: at 0.5 herbs stand 13 pixels inside the park.
                if (wave > thin_from)
                    thin.push_back(edge + in * (farthest * wave + 3));
                if (!is_natural_soil(map, beside))
                    continue;
                for (double deep = 0; wave > dense_from && deep < farthest * (wave - dense_from) + 1; deep += 9)
                    dense.push_back(edge + in * deep);
                // The test on column and row picks alternate cells like a chequerboard, so daisies
                // don't form a closed row.
                if (wave > full_from && (c.column + c.row) % 2 == 0)
                    in_flower.push_back(edge + in * (farthest * (wave - dense_from)));
            }
    });
    std::vector<laid_part> parts;
    const auto lay = [&](const std::vector<point>& places, sprite_id picture, int first, int count, point shift, colour tint) {
        for (const point& at : places) {
            random_source looks = looks_of(cell_at(at));
            parts.push_back(whole_picture(picture, double(first + looks.whole(0, count - 1)), at + shift, tint));
        }
    };
    // Foot and rim go under the grass, moved by a few pixels so that they show along its border.
    // All three get the same frame for a tuft, as its cell decides.
    lay(dense, carpet, lawn, variants, {1, 3}, foot);
    lay(dense, carpet, lawn, variants, {-1, -1}, lit);
    lay(dense, carpet, lawn, variants, {0, 1}, grass);
    lay(thin, herbs, 0, 12, {0, 2}, white);
    lay(in_flower, blossoms, daisies, 2, {0, -2}, grass);
    return parts;
}
room_state<std::optional<std::vector<laid_part>>> kept_edges;
room_state<kept_for_view<std::vector<laid_part>>> edges_in_view;

constexpr std::array flowers{4, 10, 13};  // the first frames of poppies, lupins and tansy
// One kind indexes either list, and rarest_near keeps as many distances as there are flowers.
static_assert(flowers.size() == std::size(signs));

struct place_in_a_car_park {
    cell middle;
    std::size_t kind;  // of the signs or of the flowers
    bool is_painted;
    // Empty for a painted sign, which is drawn from its kind instead.
    std::vector<laid_part> parts;
};
room_state<std::optional<std::vector<place_in_a_car_park>>> kept;

// The kind whose next one is farthest away.
std::size_t rarest_near(cell middle, bool is_painted, const std::vector<place_in_a_car_park>& found)
{
    std::array<double, flowers.size()> nearest;
    // A kind not yet used counts as farthest. Among equals the first wins, so the first three
    // meadows get kinds 0, 1 and 2. If those are 900, 600 and 300 pixels from a fourth, it gets
    // kind 0.
    nearest.fill(std::numeric_limits<double>::max());
    for (const place_in_a_car_park& other : found)
        if (other.is_painted == is_painted)
            nearest[other.kind] = std::min(nearest[other.kind], distance(other.middle.corner(), middle.corner()));
    return std::size_t(std::ranges::max_element(nearest) - nearest.begin());
}

// Meadows and signs take turns from left to right.
const std::vector<place_in_a_car_park>& places_on(const map_generator& map)
{
    if (*kept)
        return **kept;
    constexpr int rows_in_a_line = 12, far = 1000;
    std::vector<site> gaps = gaps_in_car_parks(map);
    // Rows are taken in bands of twelve, and the column decides within a band. Column 40 in row 30
    // gives 2040, and column 5 in row 37 gives 3005. Columns must stay below 1000, or bands would
    // mix.
    std::ranges::sort(gaps, {}, [](const site& one) { return one.middle.column + one.middle.row / rows_in_a_line * far; });
    std::vector<place_in_a_car_park> found;
    for (const site& where : gaps) {
        // The count so far decides, so the first place is a meadow. The order of the gaps
        // therefore settles both what a place becomes and its kind.
        const bool is_painted = found.size() % 2;
        const std::size_t kind = rarest_near(where.middle, is_painted, found);
        found.push_back(
            {where.middle, kind, is_painted, is_painted ? std::vector<laid_part>{} : burst_tar(where, flowers[kind])});
    }
    return kept->emplace(std::move(found));
}

}

// How strongly a place lies in the ring of grass around a meadow's flowers, from 0 to 1. Painted
// places count for nothing.
double grass_on_car_parks(const map_generator& map, point place)
{
    constexpr double bloom = 0.56, edge = 0.8, slope = 0.14;
    double highest = 0;
    for (const place_in_a_car_park& one : places_on(map)) {
        const point middle = one.middle.corner(), aside = place - middle;
        // A cheap box that spares distant places the meander. It is wider than the 1.2 to which a
        // meadow is laid.
        if (one.is_painted || std::abs(aside.x) > 1.5 * across || std::abs(aside.y) > 1.5 * down)
            continue;
        const double out = out_of_middle(middle, place);
        // Zero at 0.56 and 0.8, with the peak between them: at 0.68 both differences are 0.12,
        // which gives about 0.86. Negative results lose against the 0 that highest starts from.
        highest = std::max(highest, std::min(out - bloom, edge - out) / slope);
    }
    return std::min(highest, 1.0);
}

void draw_car_park_places(const map_generator& map)
{
    // Wider than the margin for the edges, since a whole meadow or sign hangs on its middle cell.
    constexpr int reach = 10;  // cells
    const cell_area view = cells_in_view(map);
    if (!*kept_edges)
        *kept_edges = grass_along_edges(map);
    const std::vector<laid_part>& edges = edges_in_view->in(view, [&] {
        constexpr int overhang = 4;  // cells
        std::vector<laid_part> shown;
        std::ranges::copy_if(**kept_edges, std::back_inserter(shown),
            [&](const laid_part& part) { return view.grown(overhang).contains(cell_at(part.at)); });
        return shown;
    });
    // Edges come first, so a meadow or sign that reaches them lies on top.
    for (const laid_part& part : edges)
        part.draw();
    for (const auto& [middle, kind, is_painted, parts] : places_on(map)) {
        if (!view.grown(reach).contains(middle))
            continue;
        if (is_painted)
            draw_painted_sign(map, view, signs[kind], middle, bedding::car_park);
        for (const laid_part& part : parts)
            part.draw();
    }
}
