/*
 * Lets scripts read the roaming groups of a raid, spawn a group and make a noise. The two queries
 * are bound directly to the roaming code. The two actions first turn their arguments into a
 * template name or a point, and throw mod_misuse when that fails, so they have to be registered
 * through reporting_misuse.
 */
#include "ai/roaming/mod_interface.h"
#include "ai/roaming/roaming.h"
#include "ai/roaming/roaming_off_screen.h"
#include "foundation/helpers.h"
#include "mods/api/instance_arguments.h"
#include "mods/api/misuse.h"
#include "world/families.h"

namespace {

// Reads two neighbouring arguments, x at first and y right behind it. The function name is only
// needed for the message.
point position_in(arguments given, std::size_t first, std::string_view function_name)
{
    const value x = argument(given, first), y = argument(given, first + 1);
    if (!x.is_number() || !y.is_number())
        throw mod_misuse{concat("called ", function_name, " with a position that is not two numbers")};
    return {x.number(), y.number()};
}

value spawn_group(arguments given)
{
    if (!argument(given, 0).is_text())
        throw mod_misuse{"called RoamingSpawnGroup without a template name"};
    // Stays empty only when both coordinates are left out. With x = 200 and no y, position_in is
    // still called and throws, so half a position is never taken for none.
    std::optional<point> place;
    if (!argument(given, 1).is_undefined() || !argument(given, 2).is_undefined())
        place = position_in(given, 1, "RoamingSpawnGroup");
    // Outside a raid no allowance is made, but the spawn is still tried and gives its own answer.
    if (ai_roaming_raid_is_running())
        allow_new_instance(family::npc_parent);
    // Indexing is fine here, since the test for text has ruled out a missing first argument.
    return ai_roaming_mod_spawn_group(given[0].text(), place);
}

value add_noise(arguments given)
{
    ai_roaming_noise_add(position_in(given, 0, "RoamingAddNoise"));
    return {};
}

// clang-format off
constexpr mod_function roaming_functions[] = {
    {"RoamingGetRaidInfo()", "`{roaming_on, preset, character, character_detail, arrival_rhythm, raid_seconds, groups_alive, arrivals_left}`; undefined outside a running raid.", mod_call<ai_roaming_mod_raid_info>},
    {"RoamingGetGroups()", "A list of `{group_id, template, members, members_alive, x, y, state, in_combat}` for the groups that have a living member. `members` holds those that are awake.", mod_call<ai_roaming_mod_groups>},
    {"RoamingSpawnGroup(template, x = undefined, y = undefined)", "Spawns a group of that template, without a position at an edge of the map. Answers its record, or undefined when it can't be spawned. Groups stay outdoors: a position inside a building, or one with no way to an exit, is refused, and the log says so.", reporting_misuse<spawn_group>},
    {"RoamingAddNoise(x, y)", "Roaming groups hear a gunshot at that point, and may come to look.", reporting_misuse<add_noise>},
};
// clang-format on

}

extern constexpr mod_api_family roaming_api{"Roaming groups",
    "The groups that cross the map during a raid. Their templates stand in `roaming.json`, to which a mod adds with its own "
    "`gamedata/roaming.json`: [the page on roaming](roaming.md#the-file) has an example.",
    roaming_functions};
