/*
 * Creates NPCs and other instances at a given place, scattered around it, or near the player but
 * out of view. For the last, random places on a ring around the player are tried against a test
 * for open ground, and if all fail, the cells around the last one are searched. Indoors that test
 * also demands a path from the player. Kinds with a drawn tier are held back outside raids by the
 * scattering and hunting functions, while the spawner functions create nothing at all there.
 */
#include "npc/spawning/spawning.h"

#include "foundation/helpers.h"
#include "npc/actors/activity_arms.h"
#include "npc/actors/human.h"
#include "npc/states/monster_moves.h"
#include "npc/states/motion_cells.h"
#include "npc/states/navigation.h"
#include "player/local_player.h"
#include "player/player.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

#include <functional>

namespace {

// Kinds without a drawn tier may come anywhere, the others only in a raid.
bool can_come(kind_id kind) { return is_in_raid() || !has_drawn_tier(kind); }

void create_hunters(point place, kind_id kind, int amount, bool chase, double after_frames)
{
    for (int i = 0; i < amount && can_come(kind); ++i)
        if (npc* const made = as_npc(&create(kind, place)); made && chase)
            made->set_timer(npc::timer_hunt_player, after_frames);
}

// Returns the nearest centre of a cell that passes the test, up to `reach` cells away.
template <typename Test> std::optional<point> nearest_middle(point place, int reach, Test passes)
{
    const motion_cell middle = motion_cell_at(place);
    std::optional<point> best;
    for (int column = middle.column - reach; column <= middle.column + reach; ++column)
        for (int row = middle.row - reach; row <= middle.row + reach; ++row)
            if (const point centre = motion_cell{column, row}.centre();
                (!best || distance(centre, place) < distance(*best, place)) && passes(centre))
                best = centre;
    return best;
}

// Returns the test for free ground. Interiors lie side by side in the rock, so a player who is in one only gets places to which
// he could walk.
std::function<bool(point)> open_ground_for(point watcher)
{
    path_grid* const cells = room_path_grid();
    if (!cells || !is_indoors(watcher))
        return [](point place) { return check_position_free(place); };
    const auto is_free = [=](point place) { return cells->is_free_at(place); };
    // The start is sought once, when the test is made, and up to 2 cells away, as the player's own
    // cell may not count as free. The lambda is mutable because each search writes into its own
    // copy of `way`.
    return [=, start = nearest_middle(watcher, 2, is_free), way = path()](point place) mutable {
        // Without a start every place is refused. The search comes last, so it runs only for free
        // places that may_connect() lets through.
        return start && is_free(place) && cells->may_connect(*start, place) && cells->search(*start, place, way);
    };
}

std::optional<point> open_ground_out_of_view(point watcher)
{
    constexpr int most_tries = 500, near_enough = 12;  // cells; farther it might be at the player's feet
    const std::function<bool(point)> is_open = open_ground_for(watcher);
    point place;
    for (int tries = 0; tries < most_tries; ++tries) {
        // Each try lies on a ring of 240 to 280 px around the player.
        const auto way = static_cast<double>(game_random().whole(240, 280));
        place = watcher + step_towards(random_direction(), way);
        if (is_open(place))
            return place;
    }
    // After 500 failures `place` still holds the last try, and the search goes on around it. With
    // a reach of 12 that is a square of 25 by 25 cells. The result is empty if none of them is
    // open.
    return nearest_middle(place, near_enough, is_open);
}

npc& create_npc(std::string_view kind, point place) { return create_as<npc>(kind_by_name(kind), place); }

}

void spawner_spawn(const instance& spawner, double percent, kind_id kind) { spawner_spawn_group(spawner, percent, kind, 1); }

void spawner_spawn_group(const instance& spawner, double percent, kind_id kind, int amount)
{
    if (is_in_raid() && chance(percent))
        for (int i = 0; i < amount; ++i)
            create(kind, spawner.position(), 0);
}

void spawn_scattered(kind_id kind, point place, int amount, int spread)
{
    for (int i = 0; i < amount && can_come(kind); ++i) {
        // Every member gets an offset of its own.
        const point own = spread > 0 ? jittered(place, spread) : place;
        create(kind, own);
    }
}

void encounter_create_obj(point place, kind_id kind, int amount, bool chase) { create_hunters(place, kind, amount, chase, 2); }

void npc_spawn_near_player(kind_id kind, int amount, bool chase)
{
    if (is_in_hub() || !player_exists_local())
        return;
    // One place serves the whole group. If none is found, nobody comes.
    if (const std::optional<point> place = open_ground_out_of_view(local_player()->position()))
        create_hunters(*place, kind, amount, chase, 5);
}

void create_scientist_near_anomaly(point field, int radius)
{
    constexpr point apart{10, 10};
    if (exists(kind_by_name("prologue")))
        return;
    // 32 px beyond the edge: for a radius of 3 cells, 3 * motion_cell::size + 32 px from the
    // centre.
    const point camp = field + step_towards(random_direction(), radius * motion_cell::size + 32);
    create_npc("scientist", camp).state = npc_state::scientist_idle;
    // The three stand on a diagonal, 10 px apart on each axis, with the first in the middle.
    create_npc("scientist", camp + apart).state = npc_state::scientist_idle;
    npc_arms(create_npc("scientist_2", camp - apart), npc_state::scientist_working, activity::work);
}
