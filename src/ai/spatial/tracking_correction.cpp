/*
 * Lets an NPC that walks to a goal change to a better one when a tracking clue moves away from the
 * threat it planned for. The correction is kept in the action's data and worked on over several
 * calls, while the old walk goes on. It first searches a place, then a way there from the NPC's
 * present position, and then claims the place. Only after the claim are the old commands stopped
 * and the goal, threat and time limit replaced. If any of this fails, the correction is dropped
 * and the old goal stays.
 */
#include "ai/spatial/claims.h"

#include "ai/core/execution.h"
#include "ai/spatial/query.h"
#include "ai/spatial/refinement.h"

namespace {

// This near to the goal a correction is no longer started or continued.
constexpr double nearly_there = 8;  // px

// The tracking clue while it is the focus, else null.
ai::contact_clue* followed_clue(ai::execution_record& execution)
{
    std::optional<ai::contact_clue>& clue = execution.perception.tracking.clue;
    // The addresses are compared, so a different contact with the same values does not count as
    // this clue.
    return clue && &ai_contact_focus(execution) == &*clue ? &*clue : nullptr;
}

// The plan must stem from another revision of the clue, and the shift must exceed its uncertainty:
// with 20 px it takes 40 px, with 5 px the floor of 24 px applies.
bool is_news(const ai::contact_clue& clue, const ai::threat_point& planned)
{
    return !clue.corrected && planned.tracking_serial != clue.revision
        && distance(clue.place, planned.place) >= std::max(24.0, 2 * clue.uncertainty);
}

// Needs a result in the data, as the old goal is read from it. Both marks are set before the
// search, so a correction that fails is not begun again for the same clue or action.
void begin(const ai::execution_record& execution, ai::action_data& data, ai::contact_clue& clue)
{
    data.tracking_attempt = true;
    clue.corrected = true;
    ai::threat_point threat = ai_movement_snapshot(execution);
    // The bearing runs from the new threat place to the old goal, so the request knows on which
    // side the NPC was heading.
    threat.keep_bearing = direction(threat.place, data.result->place);
    threat.open_pockets = data.threat.open_pockets;
    threat.allow_close = data.threat.allow_close;
    data.tracking_correction = {.threat = threat,
        .until = execution.now + execution.config().queries.max_defer_seconds,
        .clue_revision = clue.revision,
        .goal = data.result->place};
}

// Searches with the correction's own request, so the NPC's pending one stays as it is.
ai::spatial_result search(
    ai::execution_record& execution, ai::tracking_correction& correction, ai::query_kind kind, ai::bt_token token)
{
    // The query finds the correction's request in the NPC's slot. The second swap takes its
    // progress back out for the next call and restores the NPC's own.
    std::swap(execution.spatial.request, correction.request);
    const ai::spatial_result result = ai_spatial_query(execution, kind, token, correction.threat);
    std::swap(execution.spatial.request, correction.request);
    if (correction.request)
        correction.request->moving_correction = true;
    return result;
}

// Returns `found` when the correction has a place, and a safe way leads there from where the NPC is by now.
ai::query_status work_on(
    ai::execution_record& execution, ai::tracking_correction& correction, ai::query_kind kind, ai::bt_token token)
{
    if (!correction.result) {
        const ai::spatial_result result = search(execution, correction, kind, token);
        if (!result.found())
            return result.status;
        // Kept, so that if the path below is put off, the next call repeats only the path search
        // and not the whole query.
        correction.result = result;
    }
    // The NPC has walked on since the search, so the way is tested afresh from where it is, and
    // only to the via point if there is one.
    path& probe = execution.spatial.probe;
    const auto way =
        ai_world_path(execution, probe, execution.npc.position(), correction.result->via.value_or(correction.result->place));
    if (way == ai::path_answer::deferred)
        return ai::query_status::deferred;
    const bool usable = way == ai::path_answer::found && ai_spatial_angle_path_safe(*correction.request, probe);
    return usable ? ai::query_status::found : ai::query_status::no_result;
}

}

// Returns true only in the call that adopts a new goal. False also covers a correction that is
// still being worked on, and the caller can let the old walk continue.
bool ai_spatial_tracking_correct(
    ai::execution_record& execution, ai::bt_slot& slot, ai::query_kind kind, bool run, double min_seconds, double extra_seconds)
{
    ai::action_data& data = data_of(slot);
    if (!data.result || execution.knowledge.visible || execution.now >= data.until
        || distance(execution.npc.position(), data.result->place) <= nearly_there)
        return false;
    ai::contact_clue* const clue = followed_clue(execution);
    if (!data.tracking_correction) {
        if (data.tracking_attempt || !clue || !is_news(*clue, data.threat))
            return false;
        begin(execution, data, *clue);
    }

    ai::tracking_correction& correction = *data.tracking_correction;
    // The clue must have the same revision and the action the same goal as at the start. A newer
    // clue therefore ends this correction rather than steering it.
    const bool current = clue && clue->revision == correction.clue_revision && data.result->place == correction.goal
        && execution.now <= correction.until + 1e-6;
    const ai::query_status status = current ? work_on(execution, correction, kind, slot.token) : ai::query_status::no_result;
    // The correction stays in the data and is resumed by the next call.
    if (status == ai::query_status::deferred)
        return false;
    // The claim is tried last, so no place is claimed for a correction without a usable way.
    const bool adopted = status == ai::query_status::found && ai_spatial_claim(execution, *correction.result, slot.token);
    if (adopted) {
        ai_commands_stop(execution, slot.token);
        data.result = correction.result;
        data.threat = correction.threat;
        data.busy_since = -1;
        // Reads the result just replaced above, so it must follow that assignment. If travel takes
        // 3 seconds and the extra is 1, the limit is 4 seconds from now, but not beyond the end of
        // a running search.
        data.until = execution.now + ai_commands_travel_seconds(execution, *data.result, run, min_seconds) + extra_seconds;
        if (execution.perception.search_until > 0)
            data.until = std::min(data.until, execution.perception.search_until);
        execution.combat.decision_reason = "tracking_correction";
    }
    // Must come after the last use of the reference above, which points into this object. It
    // clears failed corrections as well as adopted ones.
    data.tracking_correction.reset();
    return adopted;
}
