#include "npc/data/npc_tiers.h"

#include "core/find.h"
#include "core/log.h"
#include "core/random.h"
#include "engine/world/rooms.h"
#include "progression/experience.h"
#include "quests/quest_state.h"
#include "world/debug_mode.h"
#include "world/location.h"

#include <algorithm>

namespace {

struct side_row {
    std::string_view name, id_prefix;
    bool has_cyclops;
};

// clang-format off
constexpr side_row sides[] = {
    {"Bandits",             "bandit_",     false},
    {"Green Army",          "green_army_", true},
    {"Crimson Corporation", "crimson_",    true},
    {"Hunter",              "hunter_",     true},
    {"Watcher",             "watcher_",    true},
};
// clang-format on

double map_factor()
{
    if (map_is(area_id::mall))
        return 1.25;
    if (map_is(area_id::city))
        return 1.5;
    return map_is(area_id::power_plant) ? 1.75 : 1;
}

// One random number decides, and low ones give the better tiers. Numbers whose tier the story hasn't opened yet give a rookie.
// The limits between the tiers rise with the player's level and with the map, so good tiers become more frequent.
std::string_view draw_tier()
{
    const double width = std::clamp(experience().xp_level_now / 2.0, 1.0, 4.0) * map_factor();
    const double roll = game_random().real(100);
    std::string_view tier = "rookie";
    if (quest_is_complete("gate_sewer")) {
        constexpr std::string_view best[] = {"master", "master", "cyclops"};
        if (roll > 0)
            tier = *game_random().pick(best);
        if (roll > 5 * width)
            tier = "veteran";
    }
    if (quest_is_complete("kill_orel")) {
        if (roll > 10 * width)
            tier = "expert";
        if (roll > 20 * width)
            tier = "skilled";
    }
    if (roll > 35 * width)
        tier = "intermediate";
    return roll > 50 * width ? "rookie" : tier;
}

}

npc_key preset_assign_to_npc(std::string_view side)
{
    if (!is_in_raid() && !(general_debug() && current_room_name() == test_room))  // the debug menu spawns people there
        trace_error("Unable to assign the preset outside a raid for ", side);
    const std::string_view tier = draw_tier();
    const auto* row = find_in(sides, side, &side_row::name);
    if (!row)
        trace_error("Unable to assign the preset ", tier, " for ", side);
    return std::string(row->id_prefix) + std::string(tier == "cyclops" && !row->has_cyclops ? "master" : tier);
}
