/*
 * Decides which NPCs a raid may draw and how often. `dynamic_npc_kinds` and `dynamic_npc_weights`
 * belong together by position: weight number n is for kind number n. The wave rows are a second
 * set, built once for the mall or the city and kept with the room, from which callers pick a row
 * and pass it to `spawn_wave`.
 */
#include "npc/spawning/spawn_tables.h"

#include "core/lifetime.h"
#include "core/random.h"
#include "engine/world/instance.h"
#include "quests/quest_state.h"

namespace {

// clang-format off
constexpr dynamic_npc_kind kinds[] = {
    {"green_army_soldier1", 3, "green_army_1"},
    {"crimson_soldier", 3, "crimson_1", "new_arrivals"},
    {"loner_enemy", 1, "loner_1"},
    {"loner_enemy2", 1, "loner_2"},
    {"enemy_human_bandit_novice", 3, "bandit_1"},
    {"enemy_wolf_brown", 5, "wolf_1"},
    {"enemy_boar", 2, "boar_1"},
    {"enemy_ghoul", 3, "ghoul_1"},
    {"watcher_general", 3, "watcher_1", "gate_sewer"},
    {"boss_arman", 1, "boss_arman", "", true},
    {"boss_phantom", 1, "boss_phantom", "", true},
};
// These are places in `kinds`. A row inserted before the watchers shifts them, and each list in
// `weights_in_peace` needs a number at the same place.
constexpr int green_army = 0, crimson = 1, watchers = 8;

// Returns a fresh list of eleven weights, which the caller may change. In the swamp they add up to
// 19, and `boss_phantom` has 1 of them.
std::vector<int> weights_in_peace(area_id area)
{
    switch (area) {
    case area_id::forest:          return {3, 3, 6, 1, 2, 1, 1, 1, 1, 0, 0};
    case area_id::makeshift_camp:  return {3, 3, 4, 2, 1, 0, 0, 0, 1, 1, 0};
    case area_id::industrial_area: return {3, 3, 2, 4, 1, 0, 0, 0, 2, 0, 0};
    case area_id::swamp:           return {2, 2, 0, 6, 1, 0, 0, 4, 3, 0, 1};
    case area_id::mall:            return {2, 2, 1, 4, 1, 0, 0, 0, 5, 0, 0};
    case area_id::city:            return {2, 2, 4, 0, 1, 0, 0, 0, 5, 0, 0};
    case area_id::power_plant:     return {0, 0, 0, 0, 0, 0, 0, 0, 10, 0, 0};
    default:                       return {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0};
    }
}

bool watchers_have_come() { return quest_is_complete("the_crystal"); }
int two_or_three() { return static_cast<int>(game_random().whole(2, 3)); }

std::vector<wave_row> mall_rows()
{
    // Amounts and the watchers' weight are settled when the rows are built. Two blinks drawn here
    // stay two for each wave from this row, and finishing `the_crystal` later doesn't change the
    // rows.
    return {
        {"enemy_human_bandit_regular", two_or_three(), 1},
        {"loner_enemy2", 1, 10},
        {"enemy_blink", two_or_three(), 4, true},
        {"enemy_big", 1, 2, true},
        {"enemy_infestation", 1, 1, true},
        {"watcher_general", 3, watchers_have_come() ? 8 : 0, true},
        {"ghoul_spawn", 1, 20},
    };
}

std::vector<wave_row> city_rows()
{
    // Unlike in the mall, blinks and watchers may also come in later waves. Without the rows for
    // the start, the weights add up to 41, or 49 once the watchers have come.
    return {
        {"enemy_human_bandit_regular", 3, 1},
        {"loner_enemy2", 1, 10},
        {"enemy_blink", 2, 4},
        {"enemy_big", 1, 2, true},
        {"enemy_infestation", 1, 1, true},
        {"watcher_general", 3, watchers_have_come() ? 8 : 0},
        {"ghoul_spawn", 1, 10},
        {"green_army_soldier1", 3, 8},
        {"crimson_soldier", 3, 8},
        {"anomaly_fire_generator_small", 1, 3, true},
        {"anomaly_fire_generator_medium", 1, 4, true},
        {"anomaly_fire_generator_big", 1, 15, true},
        {"anomaly_gas_generator_small", 1, 3, true},
        {"anomaly_gas_generator_medium", 1, 4, true},
        {"anomaly_gas_generator_big", 1, 15, true},
    };
}
// clang-format on

struct waves_of_a_room : spawn_waves {
    waves_of_a_room()
    {
        // On other maps `rows` stays empty. `points` isn't filled here on any map, and
        // `periodic_spawns` does nothing while it is empty.
        if (map_is(area_id::mall))
            rows = mall_rows();
        else if (map_is(area_id::city))
            rows = city_rows();
    }
};
room_state<waves_of_a_room> waves;

}

std::span<const dynamic_npc_kind> dynamic_npc_kinds() { return kinds; }

std::vector<int> dynamic_npc_weights(area_id area)
{
    constexpr int the_players_side = 15, the_other_side = 22;
    std::vector<int> weights = weights_in_peace(area);
    if (!quest_is_complete("new_arrivals"))
        weights[crimson] = 0;
    if (!watchers_have_come())
        weights[watchers] = 0;
    // War comes after the checks above and overwrites their result, so in wartime the Crimson get
    // a weight even before `new_arrivals` is complete. It also applies where peace gives both
    // armies 0: at the power plant `the_war_ga` makes them 15 and 22.
    if (quest_is_active("the_war_ga")) {
        weights[green_army] = the_players_side;
        weights[crimson] = the_other_side;
    } else if (quest_is_active("the_war_cc")) {
        weights[crimson] = the_players_side;
        weights[green_army] = the_other_side;
    }
    return weights;
}

// The reference is to the room's own data, so changes made through it are seen by later callers.
spawn_waves& waves_of_this_map() { return *waves; }

void spawn_wave(const wave_row& row, point at)
{
    // All are created at exactly `at`, which is how `spread_out_from` recognises them later. An
    // amount of 0 creates nothing.
    for (int i = 0; i < row.amount; ++i)
        create(kind_by_name(row.object), at);
}
