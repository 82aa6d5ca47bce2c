/*
 * Runs the retreat of a badly hurt NPC as a series of legs, each a place to flee to, with fights
 * in between when the pursuer is near and visible. ai_withdrawal_step starts and ends the
 * withdrawal and keeps its threat up to date from sight and hearing; ai_withdrawal_update acts on
 * that record but does not refresh it. The record in e.withdrawal outlasts the action, while the
 * place and the threat of the current leg live in the slot. need_move asks for a leg, and retry_at
 * holds it back.
 */
#include "ai/behaviours/moving/withdrawal.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/roaming/roaming_attention.h"
#include "ai/spatial/claims.h"
#include "foundation/difficulty.h"

using ai::bt_status;
using ai::withdrawal_phase;

namespace {

bool has_recovered(const ai::execution_record& e)
{
    const auto& rules = e.config().abandonment;
    return ai_health_ratio(e) > std::min(1.0, rules.health_ratio + rules.recovery_margin);
}

// True when an NPC that is leaving the map has nobody to flee from. It then walks on instead of hiding.
bool makes_for_an_exit(const ai::execution_record& e) { return !e.withdrawal.threat && ai_roaming_npc_is_leaving(e.npc); }

// The valid mark is forced on because plan_leg takes an invalid threat in the slot for one that is
// yet to be filled in.
void capture(ai::withdrawal_record& withdrawal, const ai::contact& source)
{
    withdrawal.target = source.target;
    withdrawal.threat = threat_at(source);
    withdrawal.threat->valid = true;
    withdrawal.need_move = true;
}

// Sight is handled first and sound second, so a new clue replaces what was seen. The stored time
// and frame keep the same observation from asking for another leg on each step. With no contact
// and nothing fresh to hear, the threat is dropped and the NPC stays where it is.
void follow_the_pursuer(ai::execution_record& e)
{
    ai::withdrawal_record& withdrawal = e.withdrawal;
    const ai::knowledge_record& known = e.knowledge;
    if (known.valid && (known.target != withdrawal.target || known.observed_at > withdrawal.observed_at)) {
        capture(withdrawal, ai_contact_focus(e));
        withdrawal.observed_at = known.observed_at;
    }
    const std::optional<ai::contact_clue>& clue = e.perception.hearing.clue;
    const bool hears = ai_hearing_fresh(e, clue);
    if (hears && clue->frame > withdrawal.heard_frame) {
        capture(withdrawal, *clue);
        withdrawal.heard_frame = clue->frame;
        withdrawal.reason = "heard_pursuer";
    } else if (!known.valid && !hears) {
        withdrawal.threat.reset();
        withdrawal.need_move = false;
    }
}

// Clearing the slot's threat lets the next plan_leg take the current one. need_move is left as it
// is; give_up_leg sets it first when the leg must be replaced. The reason is kept as a view, so
// its text has to outlive the record, as the literals passed here do.
void stop_leg(ai::execution_record& e, ai::bt_slot& slot, std::string_view reason, double retry_seconds)
{
    ai_commands_stop(e, slot.token);
    ai_spatial_release(e);
    data_of(slot).result.reset();
    data_of(slot).threat = {};
    e.withdrawal.retry_at = e.now + retry_seconds;
    e.withdrawal.reason = reason;
}

void give_up_leg(ai::execution_record& e, ai::bt_slot& slot, std::string_view reason, double retry_seconds)
{
    e.withdrawal.need_move = true;
    stop_leg(e, slot, reason, retry_seconds);
}

// With a weapon range of 200 and a ratio of 0.5 the NPC fights up to a distance of 100. The camera
// step comes last, so it is called only when the other conditions hold.
bool can_fight(ai::execution_record& e)
{
    const npc& self = e.npc;
    return e.knowledge.valid && e.knowledge.visible && ai_human_can_shoot(e) && !self.grenade_flash
        && ai_human_distance(e, e.knowledge.place) <= e.combat.weapon_range * e.config().abandonment.fight_range_ratio
        && ai_commands_camera_step(e);
}

void fight(ai::execution_record& e, ai::bt_slot& slot)
{
    // The leg is dropped only on the first step of a fight, so this test must come before the
    // phase is set.
    if (e.withdrawal.phase != withdrawal_phase::fight)
        stop_leg(e, slot, "visible_fight", 0);
    e.withdrawal.phase = withdrawal_phase::fight;
    // Makes the NPC look for a new leg once the fight is over.
    e.withdrawal.need_move = true;
    ai_commands_stop(e, slot.token);
    ai_commands_aim(e, slot.token, e.knowledge.place);
    ai_commands_fire(e, slot.token);
}

// Also true when the threat is now another target than the one the leg was planned for. If the NPC
// is 200 px from the threat, a destination 180 px from it fails, being under 184, while one at 190
// px is kept.
bool leads_to_the_threat(const ai::execution_record& e, const ai::action_data& data)
{
    constexpr double tolerance_px = 16;
    const std::optional<ai::threat_point>& threat = e.withdrawal.threat;
    return threat
        && (threat->target != data.threat.target
            || distance(data.result->place, threat->place) < ai_human_distance(e, threat->place) - tolerance_px);
}

// False when the leg was given up before the NPC could take a step.
bool run_leg(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    ai::withdrawal_record& withdrawal = e.withdrawal;
    const auto& rules = e.config().abandonment;
    if (leads_to_the_threat(e, data)) {
        give_up_leg(e, slot, "escape_direction_changed", 0);
        return false;
    }
    const ai::place_status place = ai_spatial_progress(e, slot, *data.result);
    const bool in_time = e.now < data.until;
    // The place is still being checked, so the NPC holds without giving up the leg until its time
    // runs out.
    if (place == ai::place_status::waiting && in_time)
        return true;
    if (place != ai::place_status::valid || !in_time) {
        give_up_leg(e, slot, "escape_blocked", rules.retry_seconds);
        return false;
    }

    withdrawal.phase = withdrawal_phase::move;
    const ai::path_status way = ai_human_go_to_place(e, slot, true, 3);
    if (way == ai::path_status::arrived) {
        // An arrival too close to the threat asks for another leg. Otherwise need_move keeps its
        // value, which a newer observation may have set on the way.
        if (withdrawal.threat && ai_human_distance(e, withdrawal.threat->place) < rules.safe_distance_px)
            withdrawal.need_move = true;
        stop_leg(e, slot, "escaped_leg", rules.settle_seconds);
    } else if (way == ai::path_status::failed) {
        give_up_leg(e, slot, "escape_blocked", rules.retry_seconds);
    }
    return true;
}

// The caller must make sure that there is a threat, as it is dereferenced here. A deferred query
// leaves the slot's threat in place, so the next steps go on asking about the same one.
void plan_leg(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    ai::withdrawal_record& withdrawal = e.withdrawal;
    if (!data.threat.valid)
        data.threat = *withdrawal.threat;
    withdrawal.phase = withdrawal_phase::query;
    if (ai_human_take_place(e, slot, ai::query_kind::flee) == ai::query_status::deferred)
        return;
    if (!data.result)
        return stop_leg(e, slot, "no_escape_path", e.config().abandonment.retry_seconds);
    data.until = e.now + ai_commands_travel_seconds(e, *data.result, true, 1);
    withdrawal.need_move = false;
    withdrawal.phase = withdrawal_phase::move;
    withdrawal.reason = "escape_from_threat";
}

}

std::string_view ai::name_of(withdrawal_phase phase)
{
    // The names are indexed by phase and must follow the order of the enum; the assertion checks
    // only their number.
    constexpr std::string_view names[] = {"none", "fight", "hold", "query", "move"};
    static_assert(std::size(names) == std::size_t(withdrawal_phase::count));
    return names[static_cast<int>(phase)];
}

double ai_health_ratio(const ai::execution_record& e)
{
    const double base = std::max(1.0, npc_get_hp(e.npc_id));
    const double ratio = e.npc.hp / base;
    // With 100 points in the definition and a difficulty factor of 0.5, an NPC with 50 points
    // counts as unhurt and gets 1, while one with 40 gets 0.4. The small tolerance absorbs
    // rounding.
    const bool is_unhurt = e.npc.hp > 0 && e.npc.hp >= base * difficulty_get(difficulty::enemy_human_hp) - 1e-9;
    return is_unhurt ? std::max(1.0, ratio) : ratio;
}

bool ai_withdrawal_enabled(const ai::execution_record& e)
{
    return e.config().abandonment.enabled && (e.config().profile == "hunter" || e.config().profile == "bandit");
}

void ai_withdrawal_reset(ai::execution_record& e) { e.withdrawal = {}; }

void ai_withdrawal_cancel(ai::execution_record& e, ai::bt_reason reason)
{
    const ai::withdrawal_record before = std::exchange(e.withdrawal, {});
    // An NPC that was culled or resumed goes on withdrawing from the same target, but without a
    // threat or a leg. The observation time falls back to its default, so a contact that is still
    // known is captured again.
    if (before.active && (reason == "culled" || reason == "resumed_after_gap"))
        e.withdrawal = {.active = true, .target = before.target, .reason = reason, .phase = withdrawal_phase::hold};
}

// Starting needs a contact and low health; going on needs neither a contact nor the same limit.
// With a health ratio of 0.3 and a margin of 0.2, a withdrawal starts at 0.3 or below and lasts
// until health exceeds 0.5.
bool ai_withdrawal_ready(const ai::execution_record& e)
{
    if (!ai_withdrawal_enabled(e) || e.combat.peek_return || ai_scene_assignments_force_shoot(e) || e.npc.hp <= 0)
        return false;
    if (e.withdrawal.active)
        return !has_recovered(e) && !makes_for_an_exit(e);
    return e.knowledge.valid && ai_health_ratio(e) <= e.config().abandonment.health_ratio;
}

bool ai_withdrawal_step(ai::execution_record& e)
{
    ai::withdrawal_record& withdrawal = e.withdrawal;
    const bool was_active = withdrawal.active;
    if (was_active && (!ai_withdrawal_enabled(e) || has_recovered(e))) {
        ai_withdrawal_reset(e);
        return true;
    }
    if (!was_active) {
        if (!ai_withdrawal_ready(e))
            return false;
        withdrawal.active = true;
        withdrawal.reason = "low_health";
        capture(withdrawal, ai_contact_focus(e));
    }
    // Pushed forward on each active step, so the cooldown counts from the last of them.
    withdrawal.until = e.now + e.config().abandonment.cooldown_seconds;
    follow_the_pursuer(e);
    return !was_active;
}

void ai_withdrawal_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    // Starts the withdrawal if no earlier step has done so, so that the first update finds a
    // threat.
    ai_withdrawal_step(e);
    ai_compat_callout(e.npc, "retreat");
}

bt_status ai_withdrawal_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::withdrawal_record& withdrawal = e.withdrawal;
    if (!ai_withdrawal_ready(e))
        return bt_status::success;
    if (e.npc.grenade_flash) {
        ai_commands_stop(e, slot.token);
        return bt_status::running;
    }
    if (can_fight(e)) {
        fight(e, slot);
        return bt_status::running;
    }
    if (withdrawal.phase == withdrawal_phase::fight)
        withdrawal.retry_at = 0;
    // This is the default for the step, which run_leg and plan_leg may replace. It has to follow
    // the test for a fight that has just ended.
    withdrawal.phase = withdrawal_phase::hold;
    if (!ai_human_can_shoot(e))
        ai_commands_reload(e, slot.token, false);
    if (data_of(slot).result && run_leg(e, slot))
        return bt_status::running;

    // Reached without a leg or after one was given up: the NPC stands, faces the threat and may
    // fire at a visible target even beyond the fight range, then plans the next leg if one is due.
    ai_commands_stop(e, slot.token);
    if (withdrawal.threat)
        ai_commands_aim(e, slot.token, withdrawal.threat->place);
    if (e.knowledge.visible)
        ai_commands_fire(e, slot.token);
    if (withdrawal.need_move && withdrawal.threat && e.now >= withdrawal.retry_at)
        plan_leg(e, slot);
    return bt_status::running;
}

void ai_withdrawal_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    // The request lives in e.withdrawal, so it survives the exit and a new leg can be planned
    // after the action is entered again.
    if (data_of(slot).result)  // the leg was interrupted, such as by a grenade or a hit
        e.withdrawal.need_move = true;
    ai_spatial_release(e);
    ai_human_action_exit(e, slot, reason);
}
