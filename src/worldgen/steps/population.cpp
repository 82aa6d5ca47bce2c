// Puts those on the map who are there when the raid begins: bosses, the first waves and the travelling groups. Fills the
// roster.

#include "ai/roaming/places.h"
#include "ai/roaming/roaming_start.h"
#include "ai/roaming/templates.h"
#include "core/find.h"
#include "devtools/debug_switches.h"
#include "engine/space/collision.h"
#include "environment/hazards/anomalies.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"
#include "npc/spawning/spawn_tables.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/room_services.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/steps.h"

namespace worldgen {

namespace {

// Returns the places of the markers and removes them.
std::vector<point> take_places(std::string_view marker)
{
    std::vector<point> places;
    for (const instance& found : each(kind_by_name(marker)))
        places.push_back(found.position());
    destroy_all(kind_by_name(marker));
    return places;
}

std::optional<point> place_boss(std::string_view marker, std::string_view boss)
{
    const std::vector<point> places = take_places(marker);
    const point* place = game_random().pick(places);
    if (!place)
        return std::nullopt;
    create(kind_by_name(boss), *place);
    return *place;
}

void send_first_wave(std::string_view marker, int draws)
{
    spawn_waves& waves = waves_of_this_map();
    waves.points = take_places(marker);
    for (int i = 0; i < draws && !waves.points.empty(); ++i) {
        const point place = *game_random().pick(waves.points);
        spawn_wave(*game_random().pick_weighted(waves.rows, &wave_row::weight), place);
    }
}

int group_count(area_id area)
{
    if (area == area_id::prologue || area == area_id::power_plant)
        return 0;
    return area != area_id::city && (quest_is_active("the_war_ga") || quest_is_active("the_war_cc")) ? 20 : 12;
}

// Draws the kinds of the travelling groups. There are fewer than wanted when the quests rule out nearly all that the map
// offers.
std::vector<int> choose_kinds(area_id area)
{
    const std::vector<int> weights = dynamic_npc_weights(area);
    const int wanted = group_count(area);
    std::vector<int> chosen;
    for (int attempt = 0; attempt < 500 && std::ssize(chosen) < wanted; ++attempt) {
        const int* drawn = game_random().pick_weighted(weights, std::identity());
        if (!drawn)
            break;
        int number = int(drawn - weights.data());
        if (chosen.empty() && area == area_id::makeshift_camp)
            number = dynamic_boss_arman;
        else if (chosen.empty() && area == area_id::swamp)
            number = dynamic_boss_phantom;
        const dynamic_npc_kind& kind = dynamic_npc_kinds()[number];
        const bool is_taken = kind.unique && contains(chosen, number);
        if (!is_taken && (kind.quest_req.empty() || quest_is_complete(kind.quest_req)))
            chosen.push_back(number);
    }
    return chosen;
}

bool is_free(const map_generator& map, cell c) { return map.is_walkable(c) && this_room().grid_motion.get(c) == 0; }

std::vector<cell> places_for_groups(const map_generator& map)
{
    std::vector<cell> places;
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (map.is_inside_the_ring(c) && is_free(map, c) && map.grid_building.get(c) != reserved)
            places.push_back(c);
    });
    return places;
}

cell pick_connected(const std::vector<cell>& places)
{
    cell place = *game_random().pick(places);
    for (int tries = 20; tries > 0 && ai_roaming_is_cut_off(place.middle()); --tries)
        place = *game_random().pick(places);
    return place;
}

// Creates a group around its start. No member stands behind a wall from there.
ai::roaming_group& create_group(const map_generator& map, const dynamic_npc_kind& kind, cell start)
{
    std::vector<cell> places;
    each_cell(area_of(start).grown(2), [&](cell c) {
        if (c == start || (is_free(map, c) && !blocked(start.middle(), c.middle(), family::solid, {.compare = shapes::boxes})))
            places.push_back(c);
    });
    ai::roaming_group& group = ai_roaming_group_create(kind.roaming_template);
    for (int i = 0; i < kind.amount; ++i) {
        const point place = game_random().pick(places)->middle();
        if (npc* member = as_npc(&create(kind_by_name(kind.object), place)))
            ai_roaming_group_add_member(group, *member);
    }
    return group;
}

// Moves an NPC to the nearest free place that passes the test. Its home moves along.
template <typename Test> void move_to_nearest_place(npc& who, Test suits)
{
    constexpr int farthest = 16;  // cells
    const point start = who.position();
    std::optional<point> nearest_place;
    each_cell(area_of(cell_at(start)).grown(farthest), [&](cell c) {
        const bool is_nearer = !nearest_place || distance(c.middle(), start) < distance(*nearest_place, start);
        if (is_nearer && this_room().grid_motion.get(c) == 0
            && !overlap_at(who, c.middle(), {family::solid, family::npc_parent}, who::asleep_too) && suits(c.middle()))
            nearest_place = c.middle();
    });
    who.set_position(nearest_place.value_or(start));
    who.original = who.position();
}

// Dens, anomalies and markers are placed without regard to houses, wrecks, ponds and each other. An NPC inside a solid could
// never move, and one in fire or gas would stay there until it is dead. Places that are cut off, such as a gap between flames,
// don't help it.
void step_out_of_harm(const map_generator& map, npc& who)
{
    constexpr double heat = 16;
    const cell ground = cell_at(who.position());
    if (who.y() < map.map_height
        && (map.is_water(ground) || at_point(who.position(), family::solid) || anomaly_hazard_near_point(who.position(), heat)))
        move_to_nearest_place(who, [](point place) { return !ai_roaming_is_cut_off(place); });
}

// A den brings its whole pack to one point, and so does a wave in the mall and the city. Travellers may draw the same cell.
// A nest is rooted, so the ghouls around it make room.
void step_out_of_each_other(npc& who)
{
    if (who.npc_id != "infestation_1" && at_point(who.position(), family::npc_parent, {.except = &who, .seen = who::asleep_too}))
        move_to_nearest_place(who, [start = who.position()](point place) { return !blocked(start, place, family::solid); });
}

struct group_to_come {
    std::string roaming_template;                // empty for a group of the old table
    const dynamic_npc_kind* old_kind = nullptr;  // null for a group of the game data
};

// The game data says which groups travel on a map. Without it, the old table does.
std::vector<group_to_come> choose_groups(area_id area)
{
    std::vector<group_to_come> groups;
    if (debug_switches().roaming_enabled && ai_roaming_has_spawn_data())
        for (const std::string& name : ai_roaming_choose_initial_groups(ai_roaming_map_name(area)))
            groups.push_back({name});
    else
        for (const int number : choose_kinds(area))
            groups.push_back({{}, &dynamic_npc_kinds()[number]});
    return groups;
}

ai::roaming_group& create_group(const map_generator& map, const group_to_come& group, cell start)
{
    return group.old_kind ? create_group(map, *group.old_kind, start)
                          : ai_roaming_spawn_group(group.roaming_template, start.corner());
}

void send_out(const ai::roaming_group& group, const std::vector<point>& route)
{
    for (const ai::member_ref& member : group.members)
        if (npc* const walker = member->npc.living()) {
            step_out_of_each_other(*walker);
            walker->follow_path = true;
            walker->path_goto = route;
        }
}

}

void find_room_to_stand(npc& who)
{
    if (const map_generator* const map = raid_map())
        step_out_of_harm(*map, who);
    step_out_of_each_other(who);
}

void place_bosses_and_waves(const map_generator& map)
{
    if (map.area == area_id::mall) {
        place_boss("enemy_spawner_killa", "boss_killa");
        if (quest_is_complete("kill_orel_2"))
            place_boss("enemy_spawner_boss_devil", "watcher_devil");
        send_first_wave("enemy_spawner_mall", 20);
    } else if (map.area == area_id::city) {
        if (const std::optional<point> boss = place_boss("enemy_spawner_boss_city", "boss_city"))
            for (const point beside : {point{8, 0}, point{-8, 0}, point{0, 8}})
                create(kind_by_name("enemy_boss_city_guard"), *boss + beside);
        send_first_wave("enemy_spawner_zazuz", 30);
    }
}

void dynamic_npc(map_generator& map)
{
    for (npc& who : each_npc())
        find_room_to_stand(who);
    ai_roaming_reset();
    const std::vector<group_to_come> groups = choose_groups(map.area);

    prevent_spawn(map, exclusion_step::groups);
    const std::vector<cell> places = places_for_groups(map);
    if (places.empty())
        return;
    const auto anywhere = [&] { return pick_connected(places); };
    std::vector<cell> starts(groups.size());
    std::ranges::generate(starts, anywhere);

    for (std::size_t i = 0; i < groups.size(); ++i) {
        const std::vector<point> route{anywhere().middle(), anywhere().middle(), anywhere().middle()};
        send_out(create_group(map, groups[i], starts[i]), route);
    }
}

void dynamic_npc_path(map_generator& map)
{
    static constinit kind_ref enemy_rabbit{"enemy_rabbit"};
    for (npc& who : each_npc())
        if (who.y() < map.map_height && who.kind() != enemy_rabbit)
            roster_add(who);
    ai_roaming_bind_roster();
    for (const instance& exit : each(extraction_point_kind))
        if (exit.y() < map.map_height)
            ai_roaming_add_exit(exit.position());
    for (npc& who : each_npc()) {
        who.path_create_now = true;
        who.state = npc_get_state_patrol(who.npc_id);
    }
    set_controller_timer(timer_raid_culling, 1);
    set_controller_timer(timer_culling, 2);
}

void wake_parked_npcs()
{
    for (npc& parked : each_npc(who::asleep_too))
        if (parked.state == npc_state::dummy)
            parked.state = npc_get_state_patrol(parked.npc_id);
}

}
