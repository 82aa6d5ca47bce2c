// Places the exits of a raid: on the rim of the open ground, or at the markers of a layout.

#include "engine/space/collision.h"
#include "game_ui/minimap/markers.h"
#include "progression/perks.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/seeds.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/steps.h"
#include "worldgen/steps/walking_range.h"

#include <algorithm>

namespace worldgen {

namespace {

// Gives a raid its ways out and then shows them on the minimap. Outside the city, a walk around
// the rim of the open ground lists the cells that suit, and exits are drawn from that list; the
// city draws them from marker instances. A cut-off site or an empty list can restart the map, and
// false then goes up to the caller before any exit is made. If the restart is refused and the list
// is empty, one exit is forced.
constinit kind_ref loner_enemy{"loner_enemy"}, spawner_extraction{"spawner_extraction"},
    spawner_extraction_npp{"spawner_extraction_npp"};

void create_exit(point place) { create(extraction_point_kind, place); }

void create_exit_at_marker(point place)
{
    create_exit(place);
    trace("extraction created at ", place.x, ", ", place.y);
}

bool suits_an_exit(const map_generator& map, cell c)
{
    // The rim can run far inland, hence this test. On a map of 300 by 300, column 45 and row 150
    // give 45: near enough in the industrial area (below 60), too far elsewhere (below 40).
    const int to_the_edge = std::min({c.column, c.row, map.grid_tile_w - c.column, map.grid_tile_h - c.row});
    const cell way = c / tiles_a_way;
    const bool in_quest_corner = (map.area == area_id::swamp || map.area == area_id::mall) && c.column > 180 && c.row < 80;
    return to_the_edge < (map.area == area_id::industrial_area ? 60 : 40)
        && distance(c.corner(), train_stop_of(map).corner()) > 80 * tile_size && !map.is_rail(way) && !map.is_road(way)
        && !in_quest_corner && map.grid_building.get(c) != occupied
        && (map.area == area_id::swamp || !holds(map.grid_water, area_of(c).grown(5), water));
}

// The walk needs the wall on its right when it sets out. The first walkable cell from the left has
// no walkable one before it in its row, and that is the right-hand side when heading down.
std::optional<cell> left_end_of_the_rails(const map_generator& map)
{
    for (cell c{0, map.train_start_y * tiles_a_way}; c.column < map.grid_tile_w; ++c.column)
        if (map.is_walkable(c))
            return c;
    return std::nullopt;
}

// Walks once around the open ground, with the right hand on the wall, and lists the cells that suit an exit. A cell that is
// passed twice is listed twice.
std::vector<point> walk_the_rim(const map_generator& map, cell start, const walking_range& range)
{
    // Turns are added to the heading modulo 4. From down (3), a right turn gives (3 + 3) % 4 = 2
    // and a left turn (3 + 1) % 4 = 0.
    constexpr int down = 3, right_turn = 3, straight_on = 0, left_turn = 1, about_turn = 2;
    std::vector<point> places;
    cell c = start;
    int heading = down;
    do {
        if (range.reached.get(c) && suits_an_exit(map, c))
            places.push_back(c.corner());
        // This order keeps the hand on the wall. An about turn stays on the same walkable cell, so
        // one of the four turns fits, and the next round leads back out of the dead end.
        for (const int turn : {right_turn, straight_on, left_turn, about_turn}) {
            const cell next = turn == about_turn ? c : c + headings[(heading + turn) % 4];
            if (map.is_walkable(next)) {
                c = next;
                heading = (heading + turn) % 4;
                break;
            }
        }
    } while (c != start);
    return places;
}

void maybe_post_guard(point exit, double percent)
{
    if (!draw_chance(percent))
        return;
    for (int tries = 0; tries < 40; ++tries) {
        const int away = draw_whole(96, 160);
        const point post = exit + step_towards(draw_whole(0, 360), away);
        // The motion grid doesn't know the solids yet.
        if (check_position_free(post) && !in_circle(post, tile_size / 2, family::solid)) {
            create(loner_enemy, post);
            return;
        }
    }
}

// The list must not be empty, as the picks are dereferenced. The second exit lies more than 1750
// from the first; after 1000 failed draws it is left out.
void choose_exits(const std::vector<point>& places, int extra)
{
    std::vector<point> exits;
    const auto add = [&](point place) { create_exit(exits.emplace_back(place)); };
    add(*game_random().pick(places));
    for (int tries = 0; tries < 1000; ++tries)
        if (const point place = *game_random().pick(places); distance(place, exits.front()) > 1750) {
            add(place);
            maybe_post_guard(place, 100);
            break;
        }
    // Extras are measured against all exits made so far, including earlier extras. Only a success
    // lowers the count, so crowded maps may get fewer.
    for (int tries = 0; tries < 2500 && extra > 0; ++tries) {
        const point place = *game_random().pick(places);
        if (std::ranges::any_of(exits, [&](point other) { return distance(place, other) < 600; }))
            continue;
        add(place);
        maybe_post_guard(place, 25);
        --extra;
    }
    if (exits.size() == 1)
        trace("Warning! Only one extraction point was placed");
}

// A raid without an exit could only be lost.
void force_an_exit(const walking_range& range)
{
    trace("Warning! The map has no place for an extraction point; one is put at the end of the longest walk");
    create_exit(range.farthest.corner());
}

// Lakes can cut off a corner of the map, and with it a site that a quest needs.
bool reaches_every_site(const map_generator& map, const walking_range& range)
{
    constexpr int near_its_middle = 6;  // cells
    // A site's middle may itself be built on, so one reached cell within six cells is enough.
    return std::ranges::all_of(map.marker_array, [&](const building_marker& site) {
        return holds(range.reached, area_of(cell_at({site.x, site.y})).grown(near_its_middle), true);
    });
}

bool place_exits_on_the_rim(map_generator& map, int extra)
{
    const walking_range range(map);
    if (!reaches_every_site(map, range) && map.restart())
        return false;
    const std::optional<cell> start = left_end_of_the_rails(map);
    const std::vector<point> places = start ? walk_the_rim(map, *start, range) : std::vector<point>();
    if (!places.empty()) {
        choose_exits(places, extra);
        return true;
    }
    if (start)
        trace("Warning! No extraction point found. Restarting map generator (Seed = ", map_seed(), ")");
    else
        trace("Map edge walk failed");
    if (map.restart())
        return false;
    force_an_exit(range);
    return true;
}

void place_exits_at_markers(const map_generator& map, int amount)
{
    std::vector<point> places;
    for (const instance& marker : each(spawner_extraction))
        places.push_back(marker.position());
    if (places.empty())
        force_an_exit(walking_range(map));
    // Erasing the drawn marker prevents two exits on one spot. An amount of 5 with 3 markers gives
    // 3 exits.
    for (; amount > 0 && !places.empty(); --amount) {
        const auto drawn = places.begin() + draw_whole(0, int(places.size()) - 1);
        create_exit_at_marker(*drawn);
        places.erase(drawn);
    }
}

}

bool place_extraction_points(map_generator& map)
{
    const int extra =
        skill_hunter_obtained("explorer") ? int(nearest_whole(skills_hunter_data("explorer", "extraction_point_count"))) : 0;
    // The amount is a count only in the city; on the rim it merely has to be above zero.
    if (map.plan.area_extraction_amount > 0) {
        if (map.area == area_id::city)
            place_exits_at_markers(map, map.plan.area_extraction_amount + extra);
        else if (!place_exits_on_the_rim(map, extra))
            return false;
    }
    if (!quest_is_complete("watcher_headquarters"))
        for (const instance& marker : each(spawner_extraction_npp))
            create_exit_at_marker(marker.position());
    for (const instance& exit : each(extraction_point_kind))
        if (exit.y() < map.map_height)  // the one under the mall has to be found
            minimap_add_extraction_marker(exit.position());
    return true;
}

}
