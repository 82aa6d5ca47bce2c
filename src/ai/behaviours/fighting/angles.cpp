/*
 * Moves a fighter to where it can see a contact it has lost, or makes it hold its aim and wait.
 * Gaining an angle first looks for a spot nearby or goes straight to a relocation, and
 * `gain_local` in the slot tells the update and the exit which of the two runs. A local try that
 * fails may turn into a relocation within the same action. `angle_failed` in the combat record
 * carries the outcome between these steps, since a try that is given up still returns success.
 */
#include "ai/behaviours/fighting/angles.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/moving/prepared_approach.h"
#include "ai/behaviours/moving/relocation.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/behaviours/tactics/tactic_choice.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"

using ai::bt_status;

namespace {

// Where the action began, so the exit can tell a real move from none.
struct angle_scratch {
    point origin;
};

// Only a contact within this distance is looked for from a spot nearby.
double local_reach(const ai::execution_record& e)
{
    // With a weapon range of 300, a far ratio of 0.8 and an angle distance of 100, the limit is
    // 340 px.
    return e.combat.weapon_range * e.config().spacing.far_ratio + e.config().engagement.angle_distance_px;
}

// True when the action first looks for a spot nearby. A relocation that only wants a new angle may do so, too.
bool searches_locally(const ai::execution_record& e)
{
    const ai::combat_record& combat = e.combat;
    const auto& rules = e.config().engagement;
    if (combat.tactic == ai::tactic::angle)
        return true;
    // The reason is compared by its text, so whoever sets decision_reason must use the name of
    // seek_new_angle. An angle that has just failed, or is still cooling down, goes to the
    // relocation.
    return !e.knowledge.visible && !combat.angle_failed
        && combat.decision_reason == name_of(ai::relocation_reason::seek_new_angle) && rules.angle_weight > 0
        && ai_human_distance(e, e.knowledge.place) <= local_reach(e) && e.now >= combat.cooldowns[ai::tactic::angle];
}

void angle_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    data.threat = ai_movement_snapshot(e);
    // Going close needs all three: leave to pursue, a ready magazine and a team that can push. It
    // is settled here once for the whole action.
    data.threat.allow_close = ai_human_pursuit_allowed(e) && ai_human_magazine_ready(e) && ai_team_can_push(e);
    data.own<angle_scratch>().origin = e.npc.position();
    data.close_aim_watch = true;
    data.until = e.now + e.config().engagement.angle_move_seconds;
}

// Returns success and not failure. The flag is what tells escalates() that the angle came to
// nothing.
bt_status give_up(ai::execution_record& e)
{
    e.combat.angle_failed = true;
    return bt_status::success;
}

// Returns the status that ends this step, or none once there is a place to walk to.
std::optional<bt_status> find_angle(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    // Deferred means that the search has no answer yet, so it is asked again at the next step
    // until the time runs out.
    if (ai_human_take_place(e, slot, ai::query_kind::angle) == ai::query_status::deferred)
        return bt_status::running;
    if (!data.result) {
        e.combat.decision_reason = "no_useful_angle";
        return give_up(e);
    }
    // The push is claimed only once there is a place to go, so a vain search doesn't take it from
    // the team.
    if (data.threat.allow_close && !ai_team_begin_push(e, slot.token))
        return give_up(e);
    e.combat.angle_failed = false;
    // Replaces the time allowed for the search with one that fits the way to the place found.
    data.until = e.now + ai_commands_travel_seconds(e, *data.result, true, e.config().engagement.angle_move_seconds);
    return std::nullopt;
}

bt_status walk_to_angle(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_spatial_tracking_correct(e, slot, ai::query_kind::angle, true, e.config().engagement.angle_move_seconds);
    const ai::place_status place = ai_spatial_progress(e, slot, *data_of(slot).result);
    if (place == ai::place_status::waiting)
        return bt_status::running;
    // A place that is no longer valid ends the try; no second one is looked for here.
    if (place != ai::place_status::valid)
        return give_up(e);
    switch (ai_human_go_to_place(e, slot, true, ai_human_near_enough_to_see(e, slot, 2))) {
    case ai::path_status::failed: return give_up(e);
    // Getting there is not enough: without sight of the contact the angle has failed.
    case ai::path_status::arrived: return e.knowledge.visible ? bt_status::success : give_up(e);
    default: return bt_status::running;
    }
}

bt_status angle_update(ai::execution_record& e, ai::bt_slot& slot)
{
    const ai::action_data& data = data_of(slot);
    if (!ai_human_contact_is(e, data.threat.target) || !ai_human_can_shoot(e))
        return bt_status::success;
    if (e.now >= data.until)
        return give_up(e);
    // Being aimed at from close by turns the walk into a fight, and `data.fighting` keeps later
    // steps there.
    if (!data.fighting && ai_perception_close_aimed_at(e))
        ai_human_relocation_fight_enter(e, slot, "close_player_aiming");
    if (data.fighting)
        return ai_human_relocation_fight(e, slot);
    if (ai_investigation_fire_opportunity(e))
        return bt_status::success;

    ai_commands_aim(e, slot.token, ai_contact_focus(e).place);
    // Searches only while there is no place yet. Once one is found the walk starts in the same
    // step.
    if (const std::optional<bt_status> status = data.result ? std::nullopt : find_angle(e, slot))
        return *status;
    return walk_to_angle(e, slot);
}

void angle_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    constexpr double real_move_px = 8;
    const bool moved = ai_human_distance(e, data_of(slot).own<angle_scratch>().origin) >= real_move_px;
    // Under 8 px the NPC hardly moved, so it gets the cooldown for unmoved tries and not the full
    // one.
    e.combat.cooldowns[ai::tactic::angle] =
        e.now + (moved ? e.config().engagement.angle_cooldown_seconds : ai::unmoved_cooldown_seconds);
    ai_human_give_up_place(e);
    ai_human_action_exit(e, slot, reason);
}

// Asks for a failed angle on a contact that is still known but unseen, and for a relocation that
// has some weight of its own.
bool escalates(ai::execution_record& e)
{
    return e.combat.angle_failed && e.knowledge.valid && !e.knowledge.visible && e.config().relocation.route_enabled
        && ai_human_relocation_weight(e, false) > 0;
}

}

double ai_human_angle_weight(const ai::execution_record& e, const ai::situation& facts)
{
    // Beyond local_reach a spot nearby would not help, so the tactic gets no weight at all.
    if (facts.visible || !facts.may_move || facts.distance > local_reach(e))
        return 0;
    // The trait scales the weight from half to full: with a weight of 40, a preference of 0.5
    // gives 30.
    return e.config().engagement.angle_weight * mix(0.5, 1, e.traits().reposition_preference);
}

double ai_human_hold_angle_weight(const ai::execution_record& e, const ai::situation& facts)
{
    return facts.visible ? 0 : e.config().engagement.hold_weight * mix(0.5, 1.5, e.traits().patience);
}

bt_status ai_human_hold_angle(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_commands_stop(e, slot.token);
    if (ai_human_opening_ready(e) || !e.knowledge.valid || (e.knowledge.visible && ai_commands_camera_step(e)))
        return bt_status::success;
    // With no fresh contact, nothing heard and no recovery there is nothing left to wait for.
    if (!ai_human_contact_fresh(e) && !ai_hearing_active(e) && !ai_human_defense_recovery(e))
        return bt_status::success;
    ai_commands_aim(e, slot.token, ai_contact_focus(e).place);
    return e.now - slot.started_at >= e.config().engagement.hold_seconds ? bt_status::success : bt_status::running;
}

void ai_human_hold_angle_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    // Waiting in vain counts as a failed angle, too, which keeps searches_locally from choosing a
    // spot nearby for a relocation. An interrupted hold changes neither value.
    if (reason == ai::reasons::success && !e.knowledge.visible) {
        e.combat.cooldowns[ai::tactic::hold_angle] = e.now + e.config().engagement.hold_seconds;
        e.combat.angle_failed = true;
    }
    ai_human_action_exit(e, slot, reason);
}

void ai_human_gain_angle_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    const bool local = searches_locally(e);
    if (local)
        angle_enter(e, slot);
    else
        ai_human_relocation_enter(e, slot);
    // Written after the enter calls, so nothing they do to the slot's data can overwrite it.
    data_of(slot).gain_local = local;
}

bt_status ai_human_gain_angle(ai::execution_record& e, ai::bt_slot& slot)
{
    if (data_of(slot).gain_local) {
        const bt_status status = angle_update(e, slot);
        if (status == bt_status::running || !escalates(e))
            return status;
        // The claim and the movement of the local try are dropped before the relocation starts.
        // Clearing the data also resets `gain_local`, so later updates and the exit take the
        // relocation's path.
        ai_spatial_release(e);
        ai_commands_stop(e, slot.token);
        data_of(slot) = {};
        ai_human_relocation_enter(e, slot, true);
        e.combat.decision_reason = "angle_escalation";
    }
    return ai_human_adapt_move(e, slot);
}

void ai_human_gain_angle_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    if (data_of(slot).gain_local)
        angle_exit(e, slot, reason);
    else
        ai_human_adapt_exit(e, slot, reason);
}

void ai_human_panic_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    // Both flags are used up here, so one scare starts one panic.
    e.combat.scatter.panic = false;
    e.combat.scatter.pending = false;
    ai::action_data& data = data_of(slot);
    data.threat = threat_at(e.knowledge);
    // Set by hand, because the cover phase needs a threat to work from even when the contact is no
    // longer valid.
    data.threat.valid = true;
    data.phase = ai::action_phase::hit_cover;
    data.until = e.now + e.config().hit_reaction.active_seconds;
}
