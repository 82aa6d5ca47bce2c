/*
 * Looks at one group per call and moves it on by its state. A fight comes first, then noise, and
 * only a group busy with neither has its arrival or its rest checked. Arrival leads to a rest, and
 * the end of a rest to a new destination. All waiting is measured against the shared step count,
 * so a group needs no timer of its own.
 */
#include "ai/roaming/travel.h"

#include "ai/roaming/claims.h"
#include "ai/roaming/departures.h"
#include "ai/roaming/noise.h"
#include "ai/roaming/path_queue.h"
#include "ai/roaming/places.h"
#include "core/random.h"
#include "npc/actors/npc.h"

using namespace ai;

// `ai_roaming_check_next_group` removes dead members first, so the functions that it calls here find all members alive.
namespace {

void ai_roaming_group_check_arrival(roaming_room_state& state, roaming_group& group)
{
    // Members without a path or on claim duty aren't waited for. Of five, with one of each,
    // `walking` is 3. If it is 0, nobody is left to wait for and the group goes on to its rest.
    int walking = 0, finished = 0;
    for (const member_ref& member : group.members)
        if (!member->path_failed && member->claim_duty_count == 0) {
            ++walking;
            finished += ai_roaming_npc_has_finished_route(*member->living());
        }
    if (finished == 0 && walking > 0)
        return;
    // The first to finish starts the clock for the stragglers; `value_or` keeps that step at later
    // checks.
    group.first_member_finished_step = group.first_member_finished_step.value_or(state.step_count);
    if (finished < walking && state.seconds_since(*group.first_member_finished_step) < state.config.straggler_wait_seconds)
        return;

    const double drawn_rest = game_random().real(state.config.rest_seconds_min, state.config.rest_seconds_max);
    // The exchange empties `next_rest_seconds`, so a preset rest serves once and the next one is
    // drawn again.
    ai_roaming_group_rest(state, group, std::exchange(group.next_rest_seconds, {}).value_or(drawn_rest));
    group.first_member_finished_step.reset();
    if (std::exchange(group.on_noise_trip, false) && group.noise_motive == motive::scavenger)
        ai_roaming_group_scavenge_bodies(state, group);
}

void ai_roaming_group_check_rest(roaming_room_state& state, roaming_group& group)
{
    if (state.step_count < group.rest_until_step)
        return;
    // `front()` relies on the caller having returned for an empty group. Without a destination the
    // group rests briefly and then tries again.
    if (const std::optional<point> destination = ai_roaming_pick_destination(group.members.front()->living()->position()))
        ai_roaming_group_send_to(state, group, *destination);
    else
        ai_roaming_group_rest(state, group, roaming_retry_seconds);
}

// Returns the place of the member who is nearest to the middle of the group.
point gathering_place(const roaming_group& group)
{
    // The mean itself may be a spot where nobody can stand, so a member's own place is returned.
    // With members at x = 0, 10 and 80 the mean is 30, and the one at 10 is nearest. The group
    // must not be empty, because of the division.
    std::vector<point> places;
    point sum;
    for (const member_ref& member : group.members) {
        places.push_back(member->living()->position());
        sum = sum + places.back();
    }
    const point middle = sum * (1.0 / static_cast<double>(places.size()));
    return std::ranges::min(places, {}, [&](point place) { return distance(place, middle); });
}

void ai_roaming_group_after_combat(roaming_room_state& state, roaming_group& group)
{
    // Runs backwards, so an erase shifts only members already seen. `member` is a copy, as a
    // reference into the vector would change during the erase. With 200 `max_hp` and 25 percent,
    // those with 50 hp or less depart.
    for (std::size_t index = group.members.size(); index-- > 0;) {
        const member_ref member = group.members[index];
        const double hp = member->living()->hp;
        if (hp > 0 && hp <= member->max_hp * state.config.departure_health_percent / 100) {
            std::erase(group.members, member);
            ai_roaming_member_depart(state, member);
        }
    }
    if (group.members.size() < 2 || group.state == group_state::waiting_for_path)
        return;
    ++state.regroup_count;
    ai_roaming_group_send_to(state, group, gathering_place(group));
}

// True while the fight keeps the group busy.
bool ai_roaming_group_update_combat(roaming_room_state& state, roaming_group& group)
{
    if (std::ranges::any_of(
            group.members, [](const member_ref& member) { return ai_roaming_npc_has_contact(*member->living()); })) {
        group.in_combat = true;
        group.last_contact_step = state.step_count;
    } else if (!group.in_combat) {
        return false;
    } else if (state.seconds_since(group.last_contact_step) >= state.config.regroup_after_combat_seconds) {
        // The turn in which the fight ends still counts as busy, so the group isn't also sent
        // after a noise or checked for arrival in it.
        group.in_combat = false;
        ai_roaming_group_after_combat(state, group);
    }
    return true;
}

}

void ai_roaming_check_next_group(roaming_room_state& state)
{
    if (state.groups.empty())
        return;
    if (state.next_group_to_check >= state.groups.size())
        state.next_group_to_check = 0;
    // The index moves on before any return, so a skipped group uses up its turn too. With 60
    // groups, each has its turn once a second.
    roaming_group& group = state.groups[state.next_group_to_check++];
    if (!group.keeps_roaming)
        return;
    ai_roaming_group_remove_dead_members(group);
    if (group.members.empty() || group.state == group_state::arriving)
        return;
    if (ai_roaming_group_update_combat(state, group) || ai_roaming_group_consider_noise(state, group))
        return;
    if (group.state == group_state::travelling)
        ai_roaming_group_check_arrival(state, group);
    else if (group.state == group_state::resting)
        ai_roaming_group_check_rest(state, group);
}
