/*
 * Holds the room's roaming state and the basic operations on its groups and members. The state
 * comes into being at its first use or by a reset, and both load the configuration;
 * ai_roaming_existing_state() looks without creating it. A group's id is its index in the list,
 * and each member's NPC carries that id, which leads back from the NPC to its group. Members first
 * refer to their NPC alone and get a roster slot later, together at the start or one by one.
 */
#include "ai/roaming/state.h"

#include "ai/core/execution.h"
#include "ai/roaming/roaming_attention.h"
#include "ai/roaming/roaming_file.h"
#include "ai/roaming/roaming_start.h"
#include "core/find.h"
#include "core/lifetime.h"
#include "foundation/difficulty.h"
#include "npc/npc_roster.h"

using namespace ai;

namespace {

room_state<std::optional<roaming_room_state>> ai_roaming;

motive draw_motive(const roaming_config& config)
{
    const std::optional<std::string> name = ai_roaming_weighted_pick(config.noise_motive_weights);
    // An empty draw equals neither name, so it ends as aggressive, like an unknown name.
    if (name == "patient")
        return motive::patient;
    return name == "scavenger" ? motive::scavenger : motive::aggressive;
}

}

npc* roaming_member::living() const
{
    ::npc* const holder = roster_npc(roster_index);
    // The slot may hold a different NPC than the one this member stands for, so the ids must match
    // as well.
    return holder && holder->id() == npc.id() ? holder : nullptr;
}

int roaming_room_state::in_seconds(double seconds) const { return step_count + ai_roaming_seconds_to_steps(seconds); }
double roaming_room_state::seconds_since(int step) const { return static_cast<double>(step_count - step) / frames_a_second; }

// The limit is applied before the cast, which is undefined for a double that doesn't fit an int.
// With a limit of 5, 3.9 gives 3 and 7.9 gives 5; negative numbers and NaN give 0.
int ai::whole_up_to(double number, int most) { return number > 0 ? static_cast<int>(std::min<double>(number, most)) : 0; }

// emplace() destroys the previous state, so references to it or its groups must not be kept across
// a reset.
void ai_roaming_reset() { ai_roaming->emplace().config = ai_roaming_config_load(); }

roaming_room_state& ai_roaming_state()
{
    if (!*ai_roaming)
        ai_roaming_reset();
    return **ai_roaming;
}

roaming_room_state* ai_roaming_existing_state() { return *ai_roaming ? &**ai_roaming : nullptr; }

int ai_roaming_seconds_to_steps(double seconds)
{
    // Large enough to mean never, yet in_seconds() can still add the step count to it without
    // overflowing an int.
    constexpr int never = 1'000'000'000;
    return whole_up_to(std::round(seconds * frames_a_second), never);
}

roaming_group& ai_roaming_group_create(std::string_view template_name)
{
    roaming_room_state& state = ai_roaming_state();
    roaming_group& group = state.groups.emplace_back();
    // The id must stay equal to the index, so groups must not be erased or reordered, not even
    // empty ones.
    group.group_id = static_cast<int>(state.groups.size()) - 1;
    group.template_name = template_name;
    group.keeps_roaming = !contains(state.config.templates_that_do_not_keep_roaming, template_name);
    if (contains(state.config.templates_that_react_to_noise, template_name))
        group.noise_motive = draw_motive(state.config);
    return group;
}

member_ref ai_roaming_group_add_member(roaming_group& group, npc& who)
{
    const member_ref member = group.members.emplace_back(std::make_shared<roaming_member>());
    member->npc = who;
    who.roaming_group_id = group.group_id;
    // Each member added through here raises this count, whenever in the raid that happens.
    ++ai_roaming_state().roamers_at_start;
    return member;
}

roaming_group* ai_roaming_group_of(const npc& who)
{
    roaming_room_state* const state = ai_roaming_existing_state();
    const int id = who.roaming_group_id;
    return state && id >= 0 && id < std::ssize(state->groups) ? &state->groups[static_cast<std::size_t>(id)] : nullptr;
}

void ai_roaming_group_remove_dead_members(roaming_group& group)
{
    // living() goes by the roster slot, so members must have theirs before this is called. The
    // group itself stays, even when empty.
    std::erase_if(group.members, [](const member_ref& member) { return !member->living(); });
}

int ai_roaming_living_group_count(const roaming_room_state& state)
{
    const auto lives = [](const roaming_group& group) { return std::ranges::any_of(group.members, &roaming_member::living); };
    return static_cast<int>(std::ranges::count_if(state.groups, lives));
}

void ai_roaming_member_store_npc_values(roaming_member& member)
{
    // The NPC must be living, as the pointer is used untested. Both callers check that first.
    npc& who = *member.npc.living();
    who.roaming_patrol_speed = who.spd_not_alerted();
    // 0 means that there is no trip, and ai_roaming_route_speed() then returns the speed its
    // caller offers.
    who.roaming_travel_speed = 0;
    member.alerted_speed = who.spd_alerted();
    member.max_hp = npc_get_hp(who.npc_id);  // a harder raid doesn't make the wounded leave earlier
}

void ai_roaming_roster_add(roaming_member& member)
{
    if (npc* const who = member.npc.living()) {
        member.roster_index = roster_add(*who);
        ai_roaming_member_store_npc_values(member);
    }
}

void ai_roaming_bind_roster()
{
    roaming_room_state& state = ai_roaming_state();
    // From here on ai_roaming_raid_is_running() returns true.
    state.roster_is_bound = true;
    // The loop asks the reference to the NPC and not roaming_member::living(), which needs the
    // very slot that is set here. An NPC without a slot leaves -1.
    for (const roaming_group& group : state.groups)
        for (const member_ref& member : group.members)
            if (const npc* const who = member->npc.living()) {
                member->roster_index = who->ai_roster_index.value_or(-1);
                ai_roaming_member_store_npc_values(*member);
            }
}

void ai_roaming_add_exit(point at) { ai_roaming_state().exits.push_back(at); }

double ai_roaming_full_hp(const npc& who)
{
    // Unlike a member's max_hp, this includes the difficulty: 100 hp with a factor of 1.5 give
    // 150.
    return npc_get_hp(who.npc_id) * difficulty_get(who.ai_is_human ? difficulty::enemy_human_hp : difficulty::enemy_mutant_hp);
}

bool ai_roaming_npc_has_contact(const npc& who)
{
    return who.is_active() && who.ai_execution && who.ai_execution->knowledge.valid;
}
