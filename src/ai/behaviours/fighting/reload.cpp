/*
 * Reloads, if need be while running to cover or away from the enemy. `ai_human_reload_prepare`
 * picks the first phase, and from there the action can only step down: from the way to cover, to a
 * retreat, to reloading on the spot. Walking and reloading go on in the same step, so the gun may
 * be ready before the NPC arrives. `hunter_reload` in the combat record ties the parts together:
 * it keeps the action wanted and running with a full gun, until the exit clears it.
 */
#include "ai/behaviours/fighting/reload.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/places.h"
#include "ai/spatial/query.h"

namespace {

using ai::action_phase;

struct reload_scratch {
    // Ends the walk at a fixed time, whatever became of it; after that the NPC reloads where it
    // stands.
    double retreat_until = 0;
    ai::threat_point threat;  // as it was when the search for a place began, so that the place stays valid when the enemy moves
    bool announced = false;
};

ai::bt_status work_the_gun(ai::execution_record& e, ai::bt_slot& slot)
{
    // A preparation has more to do after the reload, and a hunter runs on: the reload must not end either action.
    const bool ends_the_action = !e.combat.preparing_reload && !e.combat.hunter_reload;
    switch (ai_commands_reload(e, slot.token, ends_the_action)) {
    case ai::reload_status::complete: return ai::bt_status::success;
    case ai::reload_status::failed: return ai::bt_status::failure;
    case ai::reload_status::running: break;
    }
    // `exchange` gives back the old value, so the callout is made once for each action, in the
    // first step that leaves the reload running.
    if (!std::exchange(data_of(slot).own<reload_scratch>().announced, true))
        ai_compat_callout(e.npc, "reload");
    return ai::bt_status::running;
}

// Goes to cover, or else to any place farther back, and reloads on the way. When there is neither, or the walk is over, it
// returns no status, and the NPC reloads where it stands.
std::optional<ai::bt_status> get_away(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const bool to_cover = data.phase == action_phase::reload_cover;
    if (!data.result) {
        ai::threat_point& threat = data.own<reload_scratch>().threat;
        // Taken once for each search, so a deferred query is asked again with the same threat.
        if (!threat.valid)
            threat = ai_movement_snapshot(e);
        const ai::spatial_result answer =
            ai_spatial_query(e, to_cover ? ai::query_kind::reload_cover : ai::query_kind::retreat, slot.token, threat);
        if (answer.deferred())
            return ai::bt_status::running;
        // A place that another claim has taken counts as not found. The search for cover then
        // turns into one for a retreat in the next step, and a failed retreat ends the walk.
        if (!answer.found() || !ai_spatial_claim(e, answer, slot.token)) {
            if (!to_cover)
                return std::nullopt;
            ai_spatial_release(e);
            data.phase = action_phase::retreat;
            return ai::bt_status::running;
        }
        data.result = answer;
    }
    // The place has gone bad on the way. Clearing the threat along with it makes the next search
    // start from a fresh snapshot.
    if (!ai_spatial_validate(e, *data.result)) {
        ai_spatial_release(e);
        data.result.reset();
        data.own<reload_scratch>().threat = {};
        ai_commands_stop(e, slot.token);
        return ai::bt_status::running;
    }

    const double speed = ai_commands_transfer_speed(e, *data.result, ai_hunter_sprint_reload(e));
    const ai::path_status move = ai_commands_move(e, slot.token, data.result->place, speed, 2);
    // Only a real cover is remembered as such; the end of a plain retreat is not.
    if (move == ai::path_status::arrived && to_cover)
        e.combat.cover = data.result->place;
    if (move == ai::path_status::arrived || move == ai::path_status::failed)
        return std::nullopt;
    const ai::bt_status reload = work_the_gun(e, slot);
    // A hunter with a full gun still runs on to its place, so success is held back here.
    return e.combat.hunter_reload && reload == ai::bt_status::success ? ai::bt_status::running : reload;
}

}

// Stays false during a peek, which turns back by itself on an empty gun, and during a preparation
// that does its own reloading. `hunter_reload` keeps it true after the gun is full, or the run
// would be cut short.
bool ai_human_need_reload(const ai::execution_record& e)
{
    return ai_human_ready(e) && !e.combat.peek_return && !e.combat.preparing_reload
        && (!ai_human_can_shoot(e) || e.combat.hunter_reload);
}

void ai_human_reload_prepare(ai::execution_record& e, ai::bt_slot& slot)
{
    const ai::contact& focus = ai_contact_focus(e);
    const bool close = focus.valid && ai_human_distance(e, focus.place) < e.config().reload.retreat_distance_px;
    // A wall between the NPC and a close enemy makes the present spot good enough, so it doesn't
    // leave it to reload.
    const bool sheltered = close && ai_human_in_cover(e) && !ai_spatial_clear_line(e.npc.position(), focus.place);
    e.combat.hunter_reload = ai_hunter_sprint_reload(e) && focus.valid && !sheltered;

    ai::action_data& data = data_of(slot);
    // A hunter runs from any distance, others only when the enemy is closer than
    // `retreat_distance_px`. Both stay if they are sheltered.
    data.phase = (close || e.combat.hunter_reload) && !sheltered ? action_phase::reload_cover : action_phase::reload;
    data.result.reset();
    data.own<reload_scratch>().retreat_until = e.now + e.config().reload.retreat_seconds;
}

void ai_human_reload_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai_human_reload_prepare(e, slot);
}

ai::bt_status ai_human_reload(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    if (const ai::contact& focus = ai_contact_focus(e); focus.valid)
        ai_commands_aim(e, slot.token, focus.place);

    // Once `get_away` has no status to give, the phase below is final and no new walk begins in
    // this action.
    if (data.phase != action_phase::reload && e.knowledge.valid && e.now < data.own<reload_scratch>().retreat_until)
        if (const auto status = get_away(e, slot))
            return *status;
    data.phase = action_phase::reload;
    ai_commands_stop(e, slot.token);
    return work_the_gun(e, slot);
}

void ai_human_reload_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    e.combat.hunter_reload = false;
    ai_spatial_release(e);
    ai_human_action_exit(e, slot, reason);
}
