/*
 * Builds records that describe the roaming groups and the raid, and creates a group on a mod's
 * request. A request passes checks of the template and the place. Then the group is spawned, its
 * members are entered in the roster, and it is left resting with no time to wait. Outside a raid
 * there are no groups to list, and a request gives undefined.
 */
#include "ai/roaming/mod_interface.h"

#include "ai/core/ai_world.h"
#include "ai/profile/mod_files.h"
#include "ai/roaming/path_queue.h"
#include "ai/roaming/places.h"
#include "ai/roaming/roaming_off_screen.h"
#include "ai/roaming/roaming_start.h"
#include "ai/roaming/templates.h"
#include "devtools/debug_switches.h"
#include "npc/actors/npc.h"

using namespace ai;

value ai_roaming_mod_group_info(const roaming_group& group)
{
    // Indexed by the number of the state, so the order must match the enum. The assertion below
    // notices a changed count, but not a changed order.
    constexpr const char* state_names[] = {"travelling", "resting", "waiting_for_path", "arriving"};
    static_assert(std::size(state_names) == std::size_t(group_state::count));
    const ref<array> awake = make_ref<array>();
    int alive = 0;
    point place;
    for (const member_ref& member : group.members) {
        // A member without a roster index is looked up through its NPC reference instead, and
        // counts only while that gives an active NPC.
        const npc* const who = member->roster_index < 0 ? member->npc.active() : member->living();
        if (!who)
            continue;
        // The first member found alive gives the group's place. With none alive, it stays at the
        // default point.
        if (++alive == 1)
            place = who->position();
        if (who->is_active())
            awake->push(who->id());
    }
    return ref<record>(new record{{"group_id", group.group_id}, {"template", group.template_name}, {"members", awake},
        {"members_alive", alive}, {"x", place.x}, {"y", place.y}, {"state", state_names[static_cast<int>(group.state)]},
        {"in_combat", group.in_combat}});
}

ref<array> ai_roaming_mod_groups()
{
    const ref<array> groups = make_ref<array>();
    if (ai_roaming_raid_is_running())
        for (const roaming_group& group : ai_roaming_state().groups)
            if (const value info = ai_roaming_mod_group_info(group); info["members_alive"].number() > 0)
                groups->push(info);
    return groups;
}

value ai_roaming_mod_raid_info()
{
    if (!ai_roaming_raid_is_running())
        return {};
    const roaming_room_state& state = ai_roaming_state();
    return ref<record>(new record{{"roaming_on", debug_switches().roaming_enabled}, {"preset", state.preset_name},
        {"character", state.character_name}, {"character_detail", state.character_detail}, {"arrival_rhythm", state.rhythm_name},
        {"raid_seconds", std::floor(state.seconds_since(0))}, {"groups_alive", ai_roaming_living_group_count(state)},
        {"arrivals_left", state.arrivals ? state.arrivals->groups_left : 0}});
}

value ai_roaming_mod_spawn_group(std::string_view template_name, std::optional<point> place)
{
    if (!ai_roaming_raid_is_running() || !ai_roaming_has_spawn_data())
        return {};
    const auto refuse = [&](const char* reason) {
        trace("Roaming: a mod asked for the group \"", without_control_characters(template_name), "\"", reason);
        return value();
    };
    if (!ai_roaming_template_can_be_created(ai_roaming_template(template_name)))
        return refuse(", which cannot be created");
    if (place && !ai_roaming_is_on_the_map(*place))
        return refuse(" inside a building or off the map");
    // This comes before the test for a way out, so that the test starts from the spot where the
    // group will really be put.
    if (place)
        place = ai_world_path_start(*place);  // a step out of walls, wrecks and water
    if (place && ai_roaming_is_cut_off(*place))
        return refuse(" where no way leads out");
    roaming_room_state& state = ai_roaming_state();
    if (!place)
        place = ai_roaming_pick_arrival_position(state);
    // A place is lacking here only when none was given and the search for an arrival position
    // found none either.
    if (!place)
        return {};
    roaming_group& group = ai_roaming_spawn_group(template_name, *place);
    for (const member_ref& member : group.members)
        ai_roaming_roster_add(*member);
    ai_roaming_group_rest(state, group, 0);
    return ai_roaming_mod_group_info(group);
}
