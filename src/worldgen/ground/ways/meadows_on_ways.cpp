/*
 * Works out where green covers a road or railway, and what kind of land it is. Nothing about a
 * meadow is stored: meadow_on derives it from the way's line and the number of the stretch, so all
 * callers that ask about one stretch get the same meadow. reach_of gives its shape, depth_in_green
 * joins that with the green along the verges, and green_on turns the depth into land for a half
 * cell.
 */
#include "worldgen/ground/ways/meadows_on_ways.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/leading_flowers.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;
using namespace glade_land;

namespace meadows_on_ways {

namespace {

// Where poppies don't glow on a road of the works, its flowers follow the land, as they do elsewhere.
int flowers_on(const map_generator& map, const place_on_way& way, double middle, random_source& looks)
{
    constexpr double with_poppies = 40;  // percent
    // A level way has its length along x and an upright one along y, so the two coordinates change
    // places.
    const double across = (way.line + 0.5) * way_size;
    return map.area == area_id::industrial_area && looks.chance(with_poppies)
        ? flower_field::frame_of(flower_field::poppies)
        : flowers_that_lead(way.is_level ? point{middle, across} : point{across, middle});
}

}

std::optional<meadow> meadow_on(const map_generator& map, const place_on_way& way)
{
    constexpr double for_a_brook = 25;
    constexpr double share_on_roads = 80, share_on_rails = 75, share_of_brooks = 40;  // percent
    constexpr int level_ways = 3000, upright_ways = 4000;                             // so that they differ
    const int number = cell_of(way.along, stretch);
    random_source looks = looks_of(way.is_level ? cell{number, level_ways + way.line} : cell{upright_ways + way.line, number});
    // The draws run from left to right, and those below follow from the same source, so a new draw
    // in between changes the meadows. A place asks only about its own stretch, and a meadow near
    // the end of one would be cut off there. That is why the middle stays between 0.3 and 0.7 of
    // it.
    meadow here{(number + looks.real(0.3, 0.7)) * stretch, looks.real(75, 110), looks.chance(share_of_brooks) && way.is_level, 0};
    here.flowers = flowers_on(map, way, here.middle, looks);
    if (here.has_brook)
        here.half_length += for_a_brook;
    const auto is_wild = [&](double share) {
        const double along = here.middle + share * here.half_length;
        return is_wild_beside(map, way, along, -1) && is_wild_beside(map, way, along, 1);
    };
    // Both sides must be wild at three points. With a half length of 100, these lie 20 px before
    // the middle, at it and 20 px behind it.
    const bool is_there =
        looks.chance(way.is_rail ? share_on_rails : share_on_roads) && std::ranges::all_of(std::array{-0.2, 0.0, 0.2}, is_wild);
    return is_there ? std::optional(here) : std::nullopt;
}

double reach_of(const meadow& here, const place_on_way& way)
{
    constexpr double widest = 80, slant = 0.7, ragged = 14;
    // The meadow's middle moves 0.7 px along the way for each px across it, so 40 px aside it lies
    // 28 px farther on. The meander frays the edge.
    const double off = way.along - here.middle - slant * way.aside + ragged * meander({way.aside * 2, way.along});
    // A parabola: 80 px at the middle, 60 at half of the half length, 0 at its end and negative
    // beyond.
    return widest * (1 - std::pow(off / here.half_length, 2));
}

double depth_in_green(const map_generator& map, const place_on_way& way, const std::optional<meadow>& crossing)
{
    constexpr double fades_over = 40, long_wave = 17, short_wave = 5;
    const int side = way.aside < 0 ? -1 : 1;
    const double usual = map.area == area_id::makeshift_camp ? -30 : -5;  // where green along the hay would look like a hedge
    // Without a meadow or wild land beside it, this start keeps the depth negative all over the
    // way.
    double reach = crossing ? reach_of(*crossing, way) : -way_size;
    if (is_wild_beside(map, way, way.along, side))
        reach = std::max(reach,
            usual + long_wave * meander({way.along * 0.4 + side * 150, way.line * 77.0 + side * 150})
                + short_wave * meander({way.along * 1.2, way.line * 31.0 + side * 70}));
    // Green draws back towards an end of the way. From 40 px on nothing is taken off, at 20 px a
    // quarter of way_size, and at the end half of it.
    const double before_a_crossing = (1 - std::min(1.0, way.to_its_end / fades_over)) * way_size / 2;
    return reach - before_a_crossing - way.to_the_verge();
}

land green_on(const map_generator& map, cell half)
{
    constexpr double heart = 24, over_a_kerb = 11, over_ballast = 6;  // farther out, the land has flowers and paths of its own
    const std::optional<place_on_way> way = way_at(map, middle_of(half));
    if (!way || way->to_the_verge() < -(way->is_rail ? over_ballast : over_a_kerb))
        return {};
    const std::optional<meadow> crossing = meadow_on(map, *way);
    const double deep = depth_in_green(map, *way, crossing);
    // Patches that cross no rails would lie along them like boxes.
    const bool is_lost = way->is_rail && (!crossing || reach_of(*crossing, *way) < way->to_the_verge());
    if (deep < 0 || is_lost)
        return {};
    // The camp's roads have no course, so only green over its rails gets here.
    if (map.area == area_id::makeshift_camp)
        return {thicket, tones_of_thickets - 1};
    const land beside = land_on(map, half);  // which goes on there, but for meadows
    const bool is_plain = !crossing && beside.lies != bare;
    // Without a meadow, the land beside goes on as it is. A meadow keeps glade and straw, but
    // replaces anything else with glade, in tone 2 where it is more than 24 px deep.
    return is_plain || beside.lies == glade || beside.lies == straw ? beside : land{glade, deep > heart ? 2 : 1};
}

}
