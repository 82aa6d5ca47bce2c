/*
 * Draws random places and keeps the first that passes the tests for a destination, a spot near a
 * point or an arrival at an edge. These searches share the test for a free cell, which asks the
 * path grid and, when there is a generated map, that map's cells too. The number of tries is
 * bounded, so a crowded map leads to no result instead of an endless loop. An accepted place is
 * moved to the middle of its cell.
 */
#include "ai/roaming/places.h"

#include "ai/core/ai_world.h"
#include "core/random.h"
#include "engine/space/collision.h"
#include "engine/space/paths.h"
#include "engine/world/rooms.h"
#include "npc/actors/npc.h"
#include "world/families.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/extraction_point.h"

namespace {

constexpr int cell = path_grid::cell_size;
constexpr double edge_inset = 80;

// With a cell size of 16, an x of 35 lies in column 2 and becomes 2.5 * 16 = 40.
point middle_of_cell(point place) { return point{cell_of(place.x, cell) + 0.5, cell_of(place.y, cell) + 0.5} * cell; }

rectangle outdoor_map(double margin = 0)
{
    const double height = raid_map() ? raid_map_height() : room_height();
    return {margin, margin, room_width() - margin, height - margin};
}

// A margin of more than half the map turns the edges round, and random numbers can't be drawn from
// such a range.
bool is_empty(const rectangle& area) { return area.right <= area.left || area.bottom <= area.top; }

bool can_be_walked(point place)
{
    const path_grid* const ways = room_path_grid();
    return ways && ways->is_free_at(place);
}

point anywhere_in(const rectangle& area)
{
    const double x = game_random().real(area.left, area.right);
    return {x, game_random().real(area.top, area.bottom)};
}

// Draws a place in the whole area, then moves it into the strip along one of the four sides, each
// equally likely. The band is measured from the border of the map, not of the area: with an inset
// of 80 and a band of 480, the left strip goes from x = 80 to 480.
point at_an_edge(const rectangle& area, double band)
{
    const rectangle inner = outdoor_map(band);
    point place = anywhere_in(area);
    switch (game_random().whole(0, 3)) {
    case 0: place.x = game_random().real(area.left, inner.left); break;
    case 1: place.x = game_random().real(inner.right, area.right); break;
    case 2: place.y = game_random().real(area.top, inner.top); break;
    default: place.y = game_random().real(inner.bottom, area.bottom); break;
    }
    return place;
}

}

bool ai_roaming_cell_is_free(point in_cell)
{
    if (!ai_roaming_is_on_the_map(in_cell) || !can_be_walked(in_cell))
        return false;
    // Without a generated map, the path grid alone decides.
    const map_generator* const map = raid_map();
    const worldgen::cell c = worldgen::cell_at(in_cell);
    return !map
        || (map->is_inside_the_ring(c) && map->is_walkable(c) && !map->is_water(c)
            && map->grid_building.get(c) != worldgen::reserved);
}

bool ai_roaming_is_cut_off(point place)
{
    path_grid* const ways = room_path_grid();
    // With no grid or no exit there is nothing to measure against, so the place doesn't count as
    // cut off.
    if (!ways || !exists(extraction_point_kind, who::asleep_too))
        return false;
    // One exit that may be reached is enough. The way is tested to a free start beside the exit,
    // as the exit's own cell may be blocked.
    for (const instance& exit : each(extraction_point_kind, who::asleep_too))
        if (ways->may_connect(place, ai_world_path_start(exit.position())))
            return false;
    return true;
}

// The sum is not finite as soon as either number is infinite or not a number, so one test covers
// both.
bool ai_roaming_is_on_the_map(point place) { return std::isfinite(place.x + place.y) && outdoor_map().contains(place); }

// Looks at the 5 by 5 cells around the place and keeps the free ones that no solid object hides
// from the centre. When none is left, the centre is returned without having passed these tests, so
// callers can count on at least one point.
std::vector<point> ai_roaming_spawn_points(point around)
{
    constexpr int reach = 2;  // cells
    const point centre = middle_of_cell(around);
    std::vector<point> points;
    for (int column = -reach; column <= reach; ++column)
        for (int row = -reach; row <= reach; ++row)
            if (const point place = centre + point{double(column), double(row)} * cell;
                ai_roaming_cell_is_free(place) && !blocked(centre, place, family::solid, {.compare = shapes::boxes}))
                points.push_back(place);
    return points.empty() ? std::vector{centre} : points;
}

std::optional<point> ai_roaming_pick_destination(point from)
{
    const ai::roaming_config& config = ai_roaming_state().config;
    const rectangle area = outdoor_map(config.map_border_margin_px);
    if (is_empty(area))
        return {};
    // The configured number of tries is capped, so a huge value can't stall the game.
    for (int tries = ai::whole_up_to(config.destination_tries, ai::most_roaming_tries); tries > 0; --tries) {
        const point place = anywhere_in(area);
        const double way = distance(from, place);
        // The distance is tested for the place as drawn. Moving it to the middle of its cell can
        // then put it slightly outside the limits.
        if (way >= config.trip_distance_min_px && way <= config.trip_distance_max_px && ai_roaming_cell_is_free(place))
            return middle_of_cell(place);
    }
    return {};
}

std::optional<point> ai_roaming_pick_cell_near(point place, double min_px, double max_px)
{
    for (int tries = 20; tries > 0; --tries) {
        const double heading = game_random().real(360);
        // Distance is drawn evenly, not area, so with a minimum of 0 the places gather towards the
        // centre.
        const point near = place + step_towards(heading, game_random().real(min_px, max_px));
        if (outdoor_map(edge_inset).contains(near) && ai_roaming_cell_is_free(near))
            return middle_of_cell(near);
    }
    return {};
}

std::optional<point> ai_roaming_pick_arrival_position(const ai::roaming_room_state& state)
{
    const value placement = state.config.spawning["arrival_placement"];
    const double band = ai_roaming_field(placement, "edge_band_px", 480);
    const double from_player = ai_roaming_field(placement, "min_player_distance_px", 1000);
    if (is_empty(outdoor_map(band)))
        return {};
    for (int tries = ai::whole_up_to(ai_roaming_field(placement, "position_tries", 40), ai::most_roaming_tries); tries > 0;
         --tries) {
        const point place = at_an_edge(outdoor_map(edge_inset), band);
        // Without a known player the distance is not tested. The test for a way out comes last, as
        // it goes through the exits and is needed only for places that pass the others.
        if ((!state.player || distance(place, *state.player) >= from_player) && ai_roaming_cell_is_free(place)
            && !ai_roaming_is_cut_off(place))
            return middle_of_cell(place);
    }
    return {};
}

point ai_roaming_path_start(const npc& who) { return middle_of_cell(ai_world_path_start(who.position())); }
