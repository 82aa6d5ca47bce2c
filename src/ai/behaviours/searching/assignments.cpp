/*
 * Carries out a forced hunt: the NPC walks to its target until it sees an enemy, the target is
 * gone or the time is up. The request arrives as a flag on the NPC; ai_assignments_enter turns it
 * into e.order, which the update follows and the exit clears. Entry also sets the duty and widens
 * the home area, and the exit undoes both.
 */
#include "ai/behaviours/searching/assignments.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/execution.h"
#include "ai/core/preparation.h"
#include "ai/spatial/places.h"
#include "engine/space/paths.h"

using ai::bt_status;

namespace {

constexpr double longest_hunt = 15, refresh_seconds = 0.5;

bool can_be_walked_to(const ai::execution_record& e, point place)
{
    // Without a path grid the position check alone decides.
    const path_grid* const cells = room_path_grid();
    return ai_world_position_valid(e, place) && (!cells || cells->is_free_at(place));
}

// Returns a place near the target where the NPC may stand, as the target itself may be too close to a wall or an anomaly. The
// places lie on rings around the target, those on the NPC's side first.
point nearest_legal_point(const ai::execution_record& e, point wanted)
{
    constexpr double rings[] = {8, 16, 24, 40, 56}, turns[] = {0, 45, -45, 90, -90, 135, -135, 180};
    if (can_be_walked_to(e, wanted))
        return wanted;
    const double towards_hunter = direction(wanted, e.npc.position());
    // The nearest ring is tried in full before the next: first 8 px towards the hunter, then 45
    // degrees to either side, and so on to the far side, then 16 px. The clear line rules out
    // places behind a wall. If none fits, the target's own place is returned.
    for (const double radius : rings)
        for (const double turn : turns) {
            const point place = wanted + step_towards(towards_hunter + turn, radius);
            if (can_be_walked_to(e, place) && ai_spatial_clear_line(place, wanted))
                return place;
        }
    return wanted;
}

}

bool ai_assignments_pending(const ai::execution_record& e)
{
    // The flag counts until the action is entered, and the order from then until the exit.
    return e.npc.force_moving_towards_player || e.order.kind != ai::order_kind::none;
}

void ai_assignments_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    e.order = {.kind = ai::order_kind::forced_hunt, .target = e.npc.target, .until = e.now + longest_hunt};
    e.npc.force_moving_towards_player = false;
    e.duty = ai::duty::ordered_hunt;
    ai_home_widen(e, ai::home_reason::order);
}

bt_status ai_assignments_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::order_record& order = e.order;
    // The time limit comes first, so a hunt that expires on the step of a sighting still fails.
    if (e.now >= order.until)
        return bt_status::failure;
    if (e.knowledge.valid && e.knowledge.visible)
        return bt_status::success;
    const instance* const target = order.target.active();
    if (!target)
        return bt_status::failure;
    // The ring search runs only every half second; in between the NPC walks to the last goal.
    if (e.now >= order.refresh_at) {
        order.goal = nearest_legal_point(e, target->position());
        order.refresh_at = e.now + refresh_seconds;
    }
    return ai_human_status_of(ai_commands_move(e, slot.token, order.goal, ai_human_speed(e), 2));
}

void ai_assignments_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    e.order.kind = ai::order_kind::none;
    // Cleared again, so a request raised during the hunt does not start another one.
    e.npc.force_moving_towards_player = false;
    // A duty that was given in the meantime is kept.
    if (e.duty == ai::duty::ordered_hunt)
        e.duty = ai::duty::free;
    ai_home_settle(e);
    ai_human_action_exit(e, slot, reason);
}
