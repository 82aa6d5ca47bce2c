/*
 * Moves an NPC to a spot that overlooks where a lost contact may reappear and lets it wait there
 * with its weapon aimed. The action has two phases, move and hold, which share `data.until` as
 * their deadline. The time of the observation that set it off is remembered, so one sighting leads
 * to one interception at most. Failing to find or reach a spot ends the action as success, and
 * each exit starts the cooldown and releases the spot.
 */
#include "ai/behaviours/searching/interception.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/scene_posts.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/places.h"

bool ai_human_can_intercept(const ai::execution_record& e)
{
    const auto& config = e.config().interception;
    if (ai_human_pursuit_committed(e) || !config.enabled || !e.knowledge.valid || e.knowledge.visible)
        return false;
    if (!ai_human_ready(e) || ai_human_withdrawing(e) || ai_scene_assignments_force_shoot(e))
        return false;
    // A running interception skips the tests below. They would stop it at once, since the entry
    // has already marked this observation as used.
    if (e.combat.intercept_active)
        return true;
    return ai_human_contact_sighted(e, config.memory_age_seconds) && e.knowledge.observed_at > e.combat.intercept_observed_at
        && e.now >= e.combat.cooldowns[ai::tactic::interception]
        && ai_human_distance(e, ai_contact_focus(e).place) <= e.combat.weapon_range * config.range_ratio;
}

double ai_human_interception_weight(const ai::execution_record& e, const ai::situation& facts)
{
    const auto& config = e.config().interception;
    // Aggression blends from the plain chance to the scaled one: a chance of 0.4 with a scale of 2
    // gives 0.6 at aggression 0.5.
    return ai_human_can_intercept(e) ? config.chance * mix(1, config.aggressive_chance_scale, facts.aggression) : 0;
}

void ai_human_intercept_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    e.combat.intercept_active = true;
    e.combat.intercept_observed_at = e.knowledge.observed_at;
    data.threat = threat_at(ai_contact_focus(e));
    data.phase = ai::action_phase::move;
    // This deadline covers the wait for a place. The travel time replaces it as soon as there is
    // one.
    data.until = e.now + e.config().interception.move_seconds;
}

ai::bt_status ai_human_intercept(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    const auto& config = e.config().interception;
    const bool holds = data.phase == ai::action_phase::hold;
    // Tested before the deadline and sight, though all of them end in success. While walking, an
    // opening doesn't end the action.
    if (holds && ai_human_opening_ready(e))
        return ai::bt_status::success;
    if (!ai_human_contact_is(e, data.threat.target) || e.knowledge.visible || e.now >= data.until)
        return ai::bt_status::success;

    if (!data.result) {
        if (ai_human_take_place(e, slot, ai::query_kind::interception) == ai::query_status::deferred)
            return ai::bt_status::running;
        if (!data.result)
            return ai::bt_status::success;
        data.until = e.now + ai_commands_travel_seconds(e, *data.result, true, config.move_seconds);
    }
    const ai::place_status place = ai_spatial_progress(e, slot, *data.result);
    if (place == ai::place_status::waiting)
        return ai::bt_status::running;
    // Checked in both phases: a spot whose view of the watched point has been blocked is of no
    // use.
    if (place != ai::place_status::valid || !ai_spatial_clear_line(data.result->place, data.result->watch))
        return ai::bt_status::success;

    // The NPC already aims at the watched point on the way, so it is prepared if the contact
    // appears early.
    ai_commands_aim(e, slot.token, data.result->watch);
    if (holds) {
        ai_commands_stop(e, slot.token);
        return ai::bt_status::running;
    }
    const ai::path_status move = ai_human_go_to_place(e, slot, true);
    if (move == ai::path_status::arrived) {
        data.phase = ai::action_phase::hold;
        // Bold NPCs wait for less time: with limits of 2 and 6 s, aggression 0.25 gives 5 s. The
        // count starts on arrival, not at the entry.
        data.until = e.now + mix(config.hold_max_seconds, config.hold_min_seconds, e.traits().aggression);
    }
    return move == ai::path_status::failed ? ai::bt_status::success : ai::bt_status::running;
}

void ai_human_intercept_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    e.combat.intercept_active = false;
    e.combat.cooldowns[ai::tactic::interception] = e.now + e.config().interception.cooldown_seconds;
    ai_spatial_release(e);
    ai_human_action_exit(e, slot, reason);
}
