/*
 * Gives the gaps in the car parks meadows and painted signs in turn, and draws those near the
 * view. `places_on` works this out once, for whichever public function asks first, and keeps it in
 * `known_places`. By then `burst_tar` has laid a meadow's pictures, whereas a sign keeps only its
 * kind and is painted at each draw. Both the pictures and `grass_on_car_parks` measure with
 * `out_of_middle`, so their limits have to change together.
 */
#include "worldgen/ground/places/car_park_places.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/apart.h"
#include "worldgen/ground/places/car_park_grass.h"
#include "worldgen/ground/places/centrepiece_parts.h"
#include "worldgen/ground/places/painted_signs.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <optional>

using namespace worldgen;
using namespace centrepiece_sites;

namespace {

constexpr colour chalk = rgb(150, 147, 132), signal_red = rgb(118, 76, 66), gold = rgb(160, 116, 48);

constexpr std::string_view call_for_help[] = {
    "a##..a#b..a##", "#....#.#..#..", "c#b..#.#..c#b", "..#..#.#....#", "##d..c#d..##d"};
constexpr std::string_view rocket[] = {
    "....ab....", "...a##b...", "...#..#...", "...#..#...", "...####...", "..a####b..", ".a##..##b.", ".#d.ab.c#."};
constexpr std::string_view landing_place[] = {
    "...a###b...", "..ad...cb..", ".ad.#.#.cb.", ".#..###..#.", ".cb.#.#.ad.", "..cb...ad..", "...c###d..."};
constexpr painted_sign signs[] = {{chalk, call_for_help}, {signal_red, rocket}, {gold, landing_place}};

// How far a place is from the middle of a meadow among the cars, as a share of its ragged size.
constexpr double across = 86, down = 46, ragged = 0.3;
// Gives 0 in the middle and 1 on an ellipse 86 px to the side and 46 px down, before the meander
// bends it: 43 px to the right gives 0.5 + 0.3 * meander. The meander follows the place on the
// map, so pictures and grass height share one outline.
double out_of_middle(point middle, point place)
{
    return std::hypot((place.x - middle.x) / across, (place.y - middle.y) / down) + ragged * meander(place * 1.3);
}

// A meadow that has burst the tar: broken plates around it, damp soil along its edge, grass, and the flowers in its middle.
std::vector<laid_part> burst_tar(const site& where, flower_field::bloom flowers)
{
    constexpr double apart = 13, inner = 0.5;  // where one sees neither foot nor rim
    constexpr colour soil = rgb(176, 166, 164), shaded = rgb(206, 202, 206);
    static const sprite_id dirt("s_floor_dirt"), carpet("s_floor_carpet"), broken("s_floor_smashed_slabs"),
        herbs("s_floor_herbs");
    const point middle = where.middle.corner();
    random_source looks = looks_of(where.middle);
    std::vector<laid_part> parts;
    // The unshifted place is tested, so foot, rim and grass pick the same places of the grid and
    // differ only by their shift. The variant comes from the offset alone, so that the layers of
    // one tuft also have the same shape.
    const auto lay = [&](sprite_id picture, int first, point shift, colour tint, double from, double to) {
        for (double y = -1.2 * down; y <= 1.2 * down; y += apart)
            for (double x = -1.2 * across; x <= 1.2 * across; x += apart) {
                const point at = middle + point{x, y};
                const int frame = first + std::abs(int(x * 3 + y * 5)) % carpet_pictures::variants;
                if (const double out = out_of_middle(middle, at); out >= from && out < to)
                    parts.push_back(whole_picture(picture, frame, at + shift, tint));
            }
    };
    lay(dirt, 0, {-8, -6}, soil, inner, 0.9);
    for (const point aside : {point{-44, -12}, point{46, 14}})
        parts.push_back(whole_picture(broken, any_frame(broken, looks), middle + aside));
    // Grass ends at 0.8 and the dirt at 0.9, which leaves soil showing around it. It starts at -1
    // because a negative meander can bring the middle below 0.
    for (const auto& [shift, tint, is_edge] : car_park_grass::layers)
        lay(carpet, car_park_grass::first_frame, shift, tint, is_edge ? inner : -1, 0.8);
    for (double angle = 0; angle < 6.28; angle += 0.24) {
        const point at = middle + point{std::cos(angle) * across, std::sin(angle) * down} * looks.real(0.7, 0.95);
        parts.push_back(whole_picture(herbs, double(looks.whole(0, car_park_grass::living_herbs - 1)), at));
    }
    // Flowers reach 0.8 of an ellipse 0.7 as wide as the meadow, so about 0.8 * 0.7 = 0.56 of the
    // way to the side. That is the `bloom` at which `grass_on_car_parks` lets the grass begin.
    const plants_of_a_field bloom{"s_floor_flower_field", flower_field::frame_of(flowers, 1), 2, 0.5, shaded};
    each_plant(bloom, middle, {across * 0.7, down * 0.6}, looks, [&](point place, point aside, int frame) {
        if (std::hypot(aside.x, aside.y) + ragged * meander(place * 2) < 0.8)
            parts.push_back(whole_picture(bloom.picture, frame, place, bloom.tint));
    });
    return parts;
}

constexpr std::array flowers{flower_field::poppies, flower_field::lupins, flower_field::tansy};
// `kind` is an index into either table, and `rarest_near` takes the length of `flowers` for signs
// too.
static_assert(flowers.size() == std::size(signs));

struct place_in_a_car_park {
    cell middle;
    std::size_t kind;  // of the signs or of the flowers
    bool is_painted;
    std::vector<laid_part> parts;
};
room_state<std::optional<std::vector<place_in_a_car_park>>> known_places;

// The kind whose next one is farthest away.
std::size_t rarest_near(cell middle, bool is_painted, const std::vector<place_in_a_car_park>& found)
{
    constexpr int kinds = int(flowers.size());
    distances_to_kinds away(kinds);
    // Only places found so far count, so the choice depends on the order in which `places_on` goes
    // through the gaps.
    for (const place_in_a_car_park& other : found)
        if (other.is_painted == is_painted)
            away.add(int(other.kind), distance(other.middle.corner(), middle.corner()));
    return std::size_t(away.farthest(kinds));
}

// Meadows and signs take turns from left to right.
const std::vector<place_in_a_car_park>& places_on(const map_generator& map)
{
    if (*known_places)
        return **known_places;
    constexpr int rows_in_a_line = 12, far = 1000;
    std::vector<site> gaps = gaps_in_car_parks(map);
    // The division drops the remainder, so 12 rows share a line: row 25, column 40 gives 40 + 2 *
    // 1000 = 2040. Columns have to stay below 1000, or lines would mix.
    std::ranges::sort(gaps, {}, [](const site& one) { return one.middle.column + one.middle.row / rows_in_a_line * far; });
    std::vector<place_in_a_car_park> found;
    for (const site& where : gaps) {
        const bool is_painted = found.size() % 2;
        const std::size_t kind = rarest_near(where.middle, is_painted, found);
        found.push_back(
            {where.middle, kind, is_painted, is_painted ? std::vector<laid_part>{} : burst_tar(where, flowers[kind])});
    }
    return known_places->emplace(std::move(found));
}

}

double grass_on_car_parks(const map_generator& map, point place)
{
    constexpr double bloom = 0.56, edge = 0.8, slope = 0.14;
    double highest = 0;
    for (const place_in_a_car_park& one : places_on(map)) {
        const point middle = one.middle.corner(), aside = place - middle;
        if (one.is_painted || std::abs(aside.x) > 1.5 * across || std::abs(aside.y) > 1.5 * down)
            continue;
        const double out = out_of_middle(middle, place);
        // Rises from 0 at 0.56 and is back at 0 at 0.8: 0.6 gives 0.04 / 0.14, about 0.29, and the
        // peak at 0.68 about 0.86. Among the flowers and outside the meadow this is negative, and
        // `highest` stays as it was.
        highest = std::max(highest, std::min(out - bloom, edge - out) / slope);
    }
    return std::min(highest, 1.0);
}

void draw_car_park_places(const map_generator& map)
{
    constexpr int reach = 10;  // cells
    const cell_area view = cells_in_view(map);
    for (const auto& [middle, kind, is_painted, parts] : places_on(map)) {
        if (!view.grown(reach).contains(middle))
            continue;
        if (is_painted)
            draw_painted_sign(map, view, signs[kind], middle, bedding::car_park);
        // Empty for a sign, so only meadows draw something here.
        draw_all(parts);
    }
}
