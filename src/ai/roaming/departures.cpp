/*
 * Takes members from their group and later from the raid. Departing puts a member in a queue with
 * a deadline and sends it to the nearest exit; the step goes through that queue and removes
 * whoever is ready.
 */
#include "ai/roaming/departures.h"

#include "ai/roaming/path_queue.h"
#include "engine/world/sleep.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"

using namespace ai;

namespace {

// While the path is pending, neither failure nor arrival can be judged; the deadline ends the wait
// in any case.
bool is_ready_to_leave(const roaming_room_state& state, const roaming_departure& departure, const npc& who)
{
    if (!departure.walks_to_exit || state.step_count >= departure.deadline_step)
        return true;
    return !ai_roaming_departure_path_pending(state, departure.member)
        && (departure.member->path_failed || ai_roaming_npc_has_finished_route(who));
}

// This is no death: the NPC leaves no body, and its allies are not alerted.
void ai_roaming_remove_npc(const roaming_member& member, npc& who)
{
    constexpr double nowhere = -10000;
    roster_slot& slot = raid_npc_roster()[static_cast<std::size_t>(member.roster_index)];
    slot.id = nullptr;
    slot.follow_path = false;
    slot.x = nowhere;
    slot.y = nowhere;
    wake(who);
    who.delete_npc = true;
    // Told before the NPC is destroyed, so that mods still get a live one.
    mods_perform_event_about(who, "npc_despawned", who, who.npc_id);
    destroy(who);
}

}

// The member must be alive, as its NPC is used unchecked. Without exits it is queued as not
// walking, which makes it ready at once.
void ai_roaming_member_depart(roaming_room_state& state, const member_ref& member)
{
    npc& who = *member->living();
    who.roaming_group_id = -1;
    who.roaming_travel_speed = 0;
    member->left_group = true;
    state.departing.push_back({member, !state.exits.empty(), state.in_seconds(state.config.departure_timeout_seconds)});
    if (!state.exits.empty())
        ai_roaming_member_send_to(
            state, member, std::ranges::min(state.exits, {}, [&](point exit) { return distance(exit, who.position()); }));
}

void ai_roaming_departures_step(roaming_room_state& state)
{
    // Runs backwards because erasing shifts the later entries; the entry is copied since it is
    // erased before its last use. A dead member is dropped without being counted, and an active
    // one stays even past its deadline.
    for (std::size_t index = state.departing.size(); index-- > 0;) {
        const roaming_departure departure = state.departing[index];
        npc* const who = departure.member->living();
        if (who && (who->is_active() || !is_ready_to_leave(state, departure, *who)))
            continue;
        state.departing.erase(state.departing.begin() + static_cast<std::ptrdiff_t>(index));
        if (who) {
            ai_roaming_remove_npc(*departure.member, *who);
            ++state.departed_count;
        }
    }
}
