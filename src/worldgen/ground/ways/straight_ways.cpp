/*
 * Describes a place on a straight road or railway by its position along and across the way. way_at
 * finds the tile, course_of tells which way it runs, and the tiles before and behind it decide how
 * near its end is. is_wild_beside starts from such a place and looks at the land next to the
 * verge.
 */
#include "worldgen/ground/ways/straight_ways.h"

#include "core/find.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

enum class course { none, level, upright };

course course_of(const map_generator& map, cell way, bool is_rail)
{
    // Only these road tiles count as straight. Any other has no course, so way_at finds no way on
    // it.
    constexpr std::array<tile, 3> across{1, 12, 13}, upright{5, 14, 15};
    const tile road = map.layer_tileset_road->get(way);
    // A tile of the other kind has no course, so a road ends where rails begin, and the other way
    // round.
    if (is_rail != (map.layer_tileset_railroad->get(way) != 0))
        return course::none;
    if (is_rail)
        return road ? course::none : course::level;
    if (map.area == area_id::makeshift_camp)  // whose roads are tracks in the grass
        return course::none;
    return contains(across, road) ? course::level : contains(upright, road) ? course::upright : course::none;
}

}

std::optional<place_on_way> way_at(const map_generator& map, point place)
{
    const cell way = cell_at(place, way_size);
    const bool is_rail = map.layer_tileset_railroad->get(way) != 0;
    const course own = course_of(map, way, is_rail);
    if (own == course::none)
        return {};
    const bool is_level = own == course::level;
    const cell step = is_level ? cell{1, 0} : cell{0, 1};
    const point on_tile = place - way.as_point() * way_size;
    const double along = is_level ? on_tile.x : on_tile.y, aside = is_level ? on_tile.y : on_tile.x;
    const bool goes_back = course_of(map, way + cell{-step.column, -step.row}, is_rail) == own,
               goes_on = course_of(map, way + step, is_rail) == own;
    // An end counts only where the next tile doesn't go on in the same course. At 10 px along a
    // tile with nothing before it, this gives 10. With both neighbours in place it is way_size
    // everywhere on the tile.
    return place_on_way{is_level, is_rail, is_level ? way.row : way.column, is_level ? place.x : place.y, aside - way_size / 2.0,
        std::min(goes_back ? way_size : along, goes_on ? way_size : way_size - along)};
}

// Yards and car parks are swept, and people walk on the camp's dirt. Green only comes from wild land and from the wood.
bool is_wild_beside(const map_generator& map, const place_on_way& way, double along, int side)
{
    constexpr double verge = 14;
    // side has to be -1 or 1. The place tested lies 14 px outside the verge on that side.
    const double across = way.line * way_size + way_size / 2.0 + side * (way.half_width() + verge);
    const point place = way.is_level ? point{along, across} : point{across, along};
    const cell c = cell_at(place);
    const bool is_trodden = map.area == area_id::makeshift_camp && map.grid_floor2.get(c) == floor_kind::dirt;
    return !is_trodden && !has_slabs(map, c) && map.layer_tileset_parking->at(place) == 0;
}
