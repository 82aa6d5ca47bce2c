/*
 * Sends an NPC on one leg towards the place where it lost a contact, or hands the whole action to
 * the investigation when that is enabled for the contact. The check lets a chase begin between
 * `hold_until` and `search_at`, the entry freezes a snapshot of the threat, and the update walks
 * until sight, time, distance or a cold trail ends the leg. A chase that is finished for good
 * leaves its revision in `chase_done`, which blocks another one on the same report. A leg that
 * merely ran out may be followed by another after the cooldown that the exit sets.
 */
#include "ai/behaviours/searching/chase.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/searching/investigation.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"

namespace {

struct chase_scratch {
    bool inspect = false;  // the action runs as an investigation instead
    // Both are settled at the entry and hold for the whole leg, even when the NPC's aggression or
    // its allies change meanwhile.
    bool allowed = false, sprint = false;
    bool sound = false;  // the NPC follows a heard clue
    int revision = 0;    // of the focus at the entry
};

// True when the place is too far from where the fight began.
bool leads_too_far(const ai::execution_record& e, point place)
{
    return distance(place, e.knowledge.engagement) > e.config().pursuit.max_distance_px;
}

// A change of target or too great a distance ends every trail. After that, a heard trail and a
// seen one follow different clocks.
bool trail_is_cold(const ai::execution_record& e, const ai::action_data& data, bool sound)
{
    const auto& pursuit = e.config().pursuit;
    if (!ai_human_contact_is(e, data.threat.target) || leads_too_far(e, data.threat.place))
        return true;
    // A sound can come long after the last sight, so the limits on lost contact below don't apply
    // to it.
    if (sound)
        return ai_perception_search_over(e);
    return e.now >= e.combat.lost_contact.search_at || ai_human_contact_age(e) > pursuit.lost_contact_seconds;
}

// Ends the chase and bars it until the focus carries another revision than this one. Returning
// plain success instead allows a further leg.
ai::bt_status close_chase(ai::execution_record& e, int revision)
{
    e.combat.chase_done = revision;
    return ai::bt_status::success;
}

// The first steps only ask for a place, which can be deferred. Until one is found, the deadline
// from the entry counts; then the travel time replaces it.
ai::bt_status walk_leg(ai::execution_record& e, ai::bt_slot& slot, bool sprint)
{
    ai::action_data& data = data_of(slot);
    const double least_seconds = e.config().pursuit.advance_seconds;
    if (!data.result) {
        if (ai_human_take_place(e, slot, ai::query_kind::advance) == ai::query_status::deferred)
            return ai::bt_status::running;
        if (!data.result)
            return ai::bt_status::failure;
        data.until = e.now + ai_commands_travel_seconds(e, *data.result, sprint, least_seconds);
    }
    ai_spatial_tracking_correct(e, slot, ai::query_kind::advance, sprint, least_seconds);
    const ai::place_status place = ai_spatial_progress(e, slot, *data.result);
    // A place that is no longer valid ends the leg but doesn't close the chase, so another leg can
    // look for a better one.
    if (place != ai::place_status::valid)
        return place == ai::place_status::waiting ? ai::bt_status::running : ai::bt_status::success;
    return ai_human_status_of(ai_human_go_to_place(e, slot, sprint, 4));
}

}

bool ai_human_can_chase(const ai::execution_record& e)
{
    const ai::lost_contact_record& lost = e.combat.lost_contact;
    if (!ai_human_ready(e) || ai_human_withdrawing(e) || !e.knowledge.valid || e.knowledge.visible || ai_human_pursuit_refused(e))
        return false;
    // `engaged` outlives a single investigation and is cleared by `ai_investigation_reset`, so
    // until then no chase starts beside it.
    if (ai_investigation_enabled_for(e) && e.investigation.engaged)
        return false;
    if (!lost.chase_allowed || e.now < lost.hold_until || e.now >= lost.search_at)
        return false;
    // Cooldown and team push are asked only before the start. A running chase has taken its own
    // push and must not be stopped by it.
    if (!e.combat.chase_active && (e.now < lost.next_advance || !ai_team_can_push(e)))
        return false;
    // A mate's report allows a chase again that has ended. One that leads too far
    // doesn't begin, as it would end at once, again and again.
    const ai::contact& focus = ai_contact_focus(e);
    return e.combat.chase_done != focus.revision && !leads_too_far(e, focus.place)
        && ai_human_contact_age(e) <= e.config().pursuit.lost_contact_seconds;
}

double ai_human_advance_weight(const ai::execution_record& e, const ai::situation& facts)
{
    const auto& config = e.config();
    // Far means beyond a share of the weapon's range: with a range of 300 and a ratio of 0.8,
    // anything over 240 px.
    const bool far = facts.distance > e.combat.weapon_range * config.spacing.far_ratio;
    const bool has_cause = far || e.combat.angle_failed || facts.vulnerability > 0 || facts.heard;
    if (facts.visible || !facts.may_move || !facts.may_approach || !has_cause)
        return 0;
    if (facts.distance <= config.pursuit.stop_distance_px + ai::stop_slack_px || e.now < e.combat.lost_contact.next_advance
        || !ai_team_can_push(e))
        return 0;
    // Aggression 0 halves the configured weight, 0.5 leaves it as it is and 1 raises it by half.
    return config.engagement.advance_weight * mix(0.5, 1.5, facts.aggression);
}

void ai_human_chase_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    if (ai_investigation_enabled_for(e)) {
        ai_investigation_enter(e, slot);
        // The update and the exit read this flag to pass control to the investigation, so it must
        // be set on this path.
        data_of(slot).own<chase_scratch>().inspect = true;
        return;
    }
    ai_human_action_enter(e, slot);
    const auto& pursuit = e.config().pursuit;
    ai::action_data& data = data_of(slot);
    auto& own = data.own<chase_scratch>();
    own.sound = ai_hearing_active(e);
    // The push is requested only when pursuit is allowed, so a refused NPC doesn't take one from
    // its mates.
    own.allowed = ai_human_pursuit_allowed(e) && ai_team_begin_push(e, slot.token);
    e.combat.chase_active = true;
    data.threat = ai_movement_snapshot(e);
    own.revision = data.threat.revision;
    const double aggression = ai_human_aggression(e);
    // The bolder NPC sprints alone. One that reaches only the second threshold needs an ally
    // nearby.
    own.sprint = aggression >= pursuit.sprint_aggression_min
        || (aggression >= pursuit.ally_sprint_aggression_min && ai_team_nearby_ally(e));
    data.until = e.now + pursuit.advance_seconds;
}

ai::bt_status ai_human_chase(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const auto& own = data.own<chase_scratch>();
    if (own.inspect)
        return ai_investigation_update(e, slot);
    // A refused chase is closed as well, or it could be chosen again for the same report.
    if (!own.allowed)
        return close_chase(e, e.knowledge.revision);
    if (e.knowledge.visible)
        return ai::bt_status::success;
    if (trail_is_cold(e, data, own.sound))
        return close_chase(e, e.knowledge.revision);

    ai_commands_aim(e, slot.token, ai_contact_focus(e).place);
    // Bolder NPCs go closer: a configured 100 px becomes 150 at aggression 0 and 75 at aggression
    // 1.
    const double stop_distance = e.config().pursuit.stop_distance_px * mix(1.5, 0.75, e.traits().aggression);
    // Closes the revision from the entry, not the current one, so a report that came in on the way
    // can still start a new chase.
    if (ai_human_distance(e, data.threat.place) <= stop_distance + ai::stop_slack_px)
        return close_chase(e, own.revision);
    return e.now >= data.until ? ai::bt_status::success : walk_leg(e, slot, own.sprint);
}

void ai_human_chase_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    if (data_of(slot).own<chase_scratch>().inspect)
        return ai_investigation_exit(e, slot, reason);
    e.combat.chase_active = false;
    // The pause before the next leg shrinks with aggression: 4 s become 6 at aggression 0 and 2 at
    // aggression 1.
    e.combat.lost_contact.next_advance =
        e.now + e.config().pursuit.advance_cooldown_seconds * mix(1.5, 0.5, e.traits().aggression);
    ai_human_give_up_place(e);
    ai_human_action_exit(e, slot, reason);
}
