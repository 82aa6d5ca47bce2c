/*
 * Queues route searches for roaming members and turns the results into movement. Sending a group
 * adds a request for each member that can go and sets the group waiting. Serving the queue handles
 * the front request and counts it off, and the group's last one decides whether it travels or
 * rests. A request without a group belongs to a member sent alone and touches no group's counts. A
 * route that is found is written to the NPC, and the roster slot is updated to match.
 */
#include "ai/roaming/path_queue.h"

#include "ai/core/ai_world.h"
#include "ai/roaming/places.h"
#include "ai/roaming/roaming_off_screen.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"

#include <chrono>

using namespace ai;

namespace {

constexpr double near_enough_px = 24;

void ai_roaming_group_paths_done(const roaming_room_state& state, roaming_group& group)
{
    // One member with a way is enough for the group to set out. With a limit of 3, the first two
    // failures in a row lead to a rest of 0 seconds, and the third to the longer wait, after which
    // the count starts again.
    if (group.members_given_path > 0) {
        group.state = group_state::travelling;
        group.failed_destination_count = 0;
        group.first_member_finished_step.reset();
    } else if (++group.failed_destination_count < state.config.failed_destination_limit) {
        ai_roaming_group_rest(state, group, 0);
    } else {
        group.failed_destination_count = 0;
        ai_roaming_group_rest(state, group, state.config.failed_destination_wait_seconds);
    }
}

bool search(roaming_room_state& state, point from, point to, path& way)
{
    const auto began = std::chrono::steady_clock::now();
    // A way of a single point leads nowhere, so it counts as not found.
    const bool found = room_path_grid() && room_path_grid()->search(from, to, way) && way.count() > 1;
    const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - began;
    state.slowest_path_ms = std::max(state.slowest_path_ms, took.count());
    return found;
}

}

void ai_roaming_group_rest(const roaming_room_state& state, roaming_group& group, double seconds)
{
    group.state = group_state::resting;
    group.rest_until_step = state.in_seconds(seconds);
}

void ai_roaming_group_send_to(roaming_room_state& state, roaming_group& group, point to, double speed_multiplier)
{
    group.destination = to;
    group.members_waiting_for_path = 0;
    group.members_given_path = 0;
    group.first_member_finished_step.reset();
    group.on_noise_trip = false;
    group.state = group_state::waiting_for_path;
    for (const member_ref& member : group.members)
        if (npc* const who = member->living(); who && member->claim_duty_count == 0) {
            member->path_failed = false;
            who->roaming_travel_speed = member->alerted_speed * speed_multiplier;
            ++group.members_waiting_for_path;
            state.path_queue.push_back({&group, member, to});
        }
    // Without a request in the queue, nothing would end the wait for paths, so the group rests
    // instead.
    if (group.members_waiting_for_path == 0)
        ai_roaming_group_rest(state, group, roaming_retry_seconds);
}

void ai_roaming_member_send_to(roaming_room_state& state, const member_ref& member, point to, double speed)
{
    member->path_failed = false;
    member->living()->roaming_travel_speed = speed;
    state.path_queue.push_back({nullptr, member, to});
}

bool ai_roaming_departure_path_pending(const roaming_room_state& state, const member_ref& member)
{
    return std::ranges::any_of(state.path_queue, [&](const roaming_path_request& r) { return !r.group && r.member == member; });
}

void ai_roaming_serve_path_queue(roaming_room_state& state)
{
    // The queue is checked first, so that an empty one doesn't ask for a search.
    if (state.path_queue.empty() || !ai_world_take_path())
        return;
    // These are copies, as the request is removed from the queue before they are used.
    const auto [group, member, destination] = state.path_queue.front();
    state.path_queue.pop_front();
    // A member that died while waiting gets no route, but is still counted off below. Otherwise
    // its group would go on waiting.
    if (member->living()) {
        if (!ai_roaming_give_route(*member, destination))
            member->path_failed = true;
        else if (group)
            ++group->members_given_path;
    }
    if (group && --group->members_waiting_for_path <= 0)
        ai_roaming_group_paths_done(state, *group);
}

bool ai_roaming_give_route(const roaming_member& member, point to)
{
    roaming_room_state& state = ai_roaming_state();
    npc& who = *member.living();
    // The member is there already, so its position moves to the last point and the old route
    // counts as finished. An empty route gives 0 instead of -1.
    if (distance(who.position(), to) < near_enough_px) {
        who.path_position_now = std::max(0, static_cast<int>(who.lista_path.size()) - 1);
        return true;
    }
    // The goal may be a body or a mate close to a wall, in a cell that the grid counts as
    // blocked. Then the way leads to a free cell beside it.
    const point start = ai_roaming_path_start(who);
    path way;
    if (!search(state, start, ai_world_path_start(to), way)) {
        ++state.failed_searches;
        return false;
    }
    // A sleeping NPC hops in straight lines. From the edge of its cell the first hop
    // could cut a corner, and would be refused every time.
    if (who.is_asleep())
        who.set_position(start);
    who.lista_path = way.points();
    who.path_position_now = 0;
    who.follow_path = true;
    who.path_create_now = false;

    // The slot repeats the NPC's position, so it is filled after the possible move to the start
    // cell. The member must have a valid roster index here.
    roster_slot& slot = raid_npc_roster()[static_cast<std::size_t>(member.roster_index)];
    slot.follow_path = true;
    slot.x = who.x();
    slot.y = who.y();
    ai_roaming_note_visit(member.roster_index);
    ++state.routes_given;
    return true;
}

bool ai_roaming_npc_has_finished_route(const npc& who)
{
    // A route of 5 points is finished at index 4. The signed size gives -1 for an empty route,
    // which therefore counts as finished too.
    return !who.follow_path || who.path_position_now >= std::ssize(who.lista_path) - 1;
}
