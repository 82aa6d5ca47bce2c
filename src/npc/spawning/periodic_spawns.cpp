/*
 * Sends new waves into a raid that is under way. The map's shared wave data gives the places and
 * the weighted rows, `spawn_wave` creates the group, and a queued call then spreads its members
 * out.
 */
#include "npc/spawning/periodic_spawns.h"

#include "engine/space/collision.h"
#include "foundation/helpers.h"
#include "npc/actors/npc.h"
#include "npc/spawning/spawn_tables.h"
#include "player/local_player.h"
#include "player/player.h"
#include "world/families.h"
#include "world/room_services.h"
#include "worldgen/steps/steps.h"

namespace {

bool is_among(std::span<const point> points, point watcher)
{
    constexpr double near = 240;
    return std::ranges::any_of(points, [&](point at) {
        // In the city a wall between the player and the point also rules it out, however near it
        // is.
        return distance(watcher, at) <= near && !(map_is(area_id::city) && blocked(watcher, at, family::solid));
    });
}

// All of a wave are created at one point, which may lie in an anomaly.
void spread_out_from(point place)
{
    // Newcomers are known by standing exactly on the spawn point, so whoever has already moved is
    // left alone.
    for (npc& newcomer : each_npc())
        if (newcomer.position() == place)
            worldgen::find_room_to_stand(newcomer);
}

}

void periodic_spawns()
{
    constexpr double percent = 70, large_wave_percent = 10, out_of_sight = 450, within_a_walk = 700;
    const spawn_waves& waves = waves_of_this_map();
    if (!player_exists_local() || !is_among(waves.points, local_player()->position()) || !chance(percent))
        return;
    std::vector<point> places = waves.points;
    // What remains lies between 450 and 700 px from the player, so the point that he is near, at
    // most 240 px away, drops out as well.
    std::erase_if(
        places, [](point at) { return player_distance_local(at) <= out_of_sight || player_distance_local(at) >= within_a_walk; });
    if (places.empty())
        return;
    for (int groups = chance(large_wave_percent) ? 3 : 1; groups > 0; --groups) {
        const point place = *game_random().pick(places);
        // Rows for the start of a raid get weight 0. In the mall this leaves weights of 1, 10 and
        // 20, so a ghoul den has 20 chances in 31.
        if (const wave_row* const row =
                game_random().pick_weighted(waves.rows, [](const wave_row& r) { return r.only_begin ? 0 : r.weight; })) {
            spawn_wave(*row, place);
            // `place` is captured by value, because the loop's variable is gone when the queue
            // runs.
            this_room().function_queue_step.push_back([place] { spread_out_from(place); });
        }
    }
}
