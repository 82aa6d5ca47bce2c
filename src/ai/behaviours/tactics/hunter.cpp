/*
 * Keeps a sampled picture of the player's condition in `combat.hunter` and turns it into a tactic.
 * ai_hunter_step refreshes the picture at intervals and passes new reloads and healing on as
 * openings, while ai_hunter_confirm_hit stamps the time of a hit between samples. ai_hunter_choose
 * trusts the picture while ai_hunter_intel_fresh holds, and then builds a `plan` for a single
 * decision. The plan itself is thrown away, but its intent stays in the intel, so that later
 * decisions keep to one course for a while. The intel belongs to one target and is wiped when the
 * contact changes.
 */
#include "ai/behaviours/tactics/hunter.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/fighting/peek.h"
#include "ai/behaviours/moving/relocation.h"
#include "ai/behaviours/moving/withdrawal.h"
#include "ai/behaviours/searching/interception.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/core/ai_signals.h"
#include "ai/core/execution.h"
#include "ai/perception/actors.h"
#include "player/item_arms.h"
#include "player/player.h"
#include "world/location.h"

namespace {

using ai::hunter_intent;
using ai::tactic;

// The player counts as fleeing when the distance to where the hunter stood a moment ago has grown by so many px.
constexpr double fleeing_px = 12, motion_renewed_after = 0.6, motion_valid_for = 0.8;
constexpr double same_spot_px = 32;

// Drops the intel when the hunter has another target.
void follow_contact(ai::execution_record& e)
{
    if (e.combat.hunter.target == e.knowledge.target)
        return;
    // The whole record goes, with its hit time, peek count and intent, so that nothing learnt
    // about one target steers the fight with another.
    e.combat.hunter = {};
    e.combat.hunter.target = e.knowledge.target;
}

// Returns the player whose condition the hunter can sample now, or null.
const player* sampled_player(const ai::execution_record& e)
{
    const auto& config = e.config().hunter;
    const player* const prey = ai::player_of(e.knowledge.target.active());
    if (!prey || is_in_hub() || e.npc.grenade_flash || !ai_perception_hostile(e.npc, prey) || prey->hp <= 0)
        return nullptr;
    if (ai_human_contact_age(e) > config.intel_memory_seconds || ai_perception_search_over(e))
        return nullptr;
    // The radius is measured to where the player really is, not to the remembered contact, which
    // may lie elsewhere.
    return ai_human_distance(e, prey->position()) <= config.intel_radius_px ? prey : nullptr;
}

// Notices go out on a change, not on a state: a reload that lasts five samples is reported once,
// at the first. The old values in the intel are therefore compared before they are overwritten. A
// cue that still waits is dropped as soon as the sample shows that its action is over.
void sample_hands(ai::execution_record& e, const player& prey)
{
    ai::hunter_intel& intel = e.combat.hunter;
    ai::adaptation_record& adaptation = e.combat.adaptation;
    const point place = ai_contact_focus(e).place;
    if (!prey.reloading)
        adaptation.reload_cue.reset();
    else if (!intel.reloading)
        ai_human_reload_notice(e, intel.target, place, 0, false);
    intel.reloading = prey.reloading;

    const ai::medication medicine = ai_perception_medication(prey);
    if (medicine) {
        const double seconds_left = std::max(0, medicine->medication_frames_left()) * ai::step_seconds;
        // The medicines themselves are compared, so a change straight from one to another counts
        // as a new opening. The time left caps the window of the notice.
        if (medicine != intel.medicine)
            ai_human_opportunity_notice(e, ai::adaptation_kind::heal_push, intel.target, place, 0, false, seconds_left);
        // The end of the cue can move forward but not back. With 1.5 s of healing left at time 10,
        // a cue that ran until 12 now ends at 11.5.
        if (adaptation.heal_cue)
            adaptation.heal_cue->until = std::min(adaptation.heal_cue->until, e.now + seconds_left);
    } else
        adaptation.heal_cue.reset();
    intel.medicine = medicine;
}

// Distances are taken from the spot where the hunter stood at the reference time, so its own
// walking does not look like flight. If the player was 200 px from that spot and is now 213 px
// away, the growth of 13 px reaches fleeing_px. A reference older than motion_valid_for proves
// nothing and gives false.
void sample_motion(ai::execution_record& e, point prey)
{
    ai::hunter_intel& intel = e.combat.hunter;
    const double age = e.now - intel.motion_at;
    intel.fleeing = age <= motion_valid_for && distance(intel.origin, prey) - intel.distance >= fleeing_px;
    // The reference is renewed after the test above. The other way round, the growth would be 0
    // whenever a renewal fell due.
    if (age >= motion_renewed_after) {
        intel.motion_at = e.now;
        intel.origin = e.npc.position();
        intel.distance = distance(intel.origin, prey);
    }
}

// True when the hunter has fired lately, and has not relocated since.
bool had_exchange(ai::execution_record& e)
{
    const ai::combat_memory* const memory = ai_human_memory(e);
    return memory && memory->shot.at > memory->consumed_at && e.now - memory->shot.at <= e.config().hunter.intel_memory_seconds;
}

// One decision. The members are initialised in the order in which they are declared, so `weak` has
// to stay below `intel`, `config` and `recent_hit`, which it reads. `intel` is a reference: an
// intent that is set here outlives the plan.
struct plan {
    ai::execution_record& e;
    ai::hunter_intel& intel = e.combat.hunter;
    const ai::tuning::hunter_tuning& config = e.config().hunter;
    const bool recent_hit = e.now - intel.hit_at <= config.hit_memory_seconds;
    // Bleeding or a recent hit raises the limit for a weak player. With limits of 0.3 and 0.5, for
    // example, a ratio of 0.4 is weak just while one of the two applies, and 0.25 is weak in
    // either case.
    const bool weak = intel.hp_ratio <= config.low_health_ratio
        || ((intel.bleeding || recent_hit) && intel.hp_ratio <= config.bleeding_health_ratio);
    const bool exchange = had_exchange(e);

    bool rested(tactic which) const { return e.now >= e.combat.cooldowns[which]; }

    // Returns true so that it can end a chain of conditions: the tactic is set when all the tests
    // before it have passed.
    bool take(tactic chosen, std::string_view reason)
    {
        e.combat.tactic = chosen;
        e.combat.decision_reason = reason;
        return true;
    }

    void intend(hunter_intent intent)
    {
        intel.intent = intent;
        intel.intent_until = e.now + config.intent_seconds;
    }

    // With relocate_after_burst this is false, whatever the exchange looks like, and the decision
    // goes on to review_intent.
    bool is_winning() const
    {
        return !config.relocate_after_burst && e.knowledge.visible && recent_hit && !weak && ai_commands_camera_step(e)
            && ai_commands_in_effective_range(e, e.knowledge.place);
    }

    // Keeps the present intent until its time is up, unless something stronger overtakes it. A
    // fleeing player is no such thing: a relocation that is still running is not dropped for an
    // interception.
    void review_intent()
    {
        const bool must_relocate = exchange && config.relocate_after_burst;
        const bool spent =
            e.now >= intel.intent_until || intel.intent == hunter_intent::none || intel.intent == hunter_intent::recover;
        // The second half compares two truths: it holds when the player has become weak under
        // another intent, and also when the player has recovered while the hunter still presses.
        const bool overtaken =
            (must_relocate && intel.intent != hunter_intent::relocate) || weak != (intel.intent == hunter_intent::pressure);
        if (!spent && !overtaken)
            return;
        // The order is the priority. A profile that must move after a burst does so even against a
        // weak player, and flight counts when neither of these applies.
        if (must_relocate)
            intend(hunter_intent::relocate);
        else if (weak)
            intend(hunter_intent::pressure);
        else if (intel.fleeing)
            intend(hunter_intent::intercept);
        else
            intend(exchange ? hunter_intent::relocate : hunter_intent::none);
    }

    // Interception is tried first. If it is impossible, the same intent falls back to a push or an
    // advance under the same reason.
    bool close_in()
    {
        if (!ai_human_pursuit_allowed(e) || !ai_team_can_push(e) || e.npc.ammo_now <= 0)
            return false;
        const bool intercepts = intel.intent == hunter_intent::intercept;
        const std::string_view reason = intercepts ? "hunter_intercept" : "hunter_pressure";
        if (intercepts && ai_human_can_intercept(e))
            return take(tactic::interception, reason);
        const bool far =
            ai_human_distance(e, ai_contact_focus(e).place) > e.config().pursuit.stop_distance_px + ai::stop_slack_px;
        // Inside the stopping distance there is nothing to close, so no tactic is taken. An
        // advance on an unseen player waits for the cooldown of the push, too.
        return far && rested(tactic::push) && take(e.knowledge.visible ? tactic::push : tactic::advance, reason);
    }

    bool follow_up_exchange()
    {
        const bool may_peek = ai_human_in_cover(e) && !ai_human_peeks_failed(e) && rested(tactic::peek);
        // The chance is drawn last, so no random number is used up when a peek is impossible or
        // the limit is reached.
        if (may_peek && intel.cover_peeks < config.cover_peek_limit && ai_random_chance(e.rng, config.cover_peek_chance))
            return take(tactic::peek, "hunter_cover_peek");
        if (intel.intent == hunter_intent::relocate && ai_human_relocation_weight(e, false) > 0)
            return take(tactic::relocation, "hunter_change_angle");
        // This peek is the fallback when no relocation was taken. It ignores the limit and the
        // lost draw, and leaves the standing decision reason as it is.
        if (may_peek)
            return take(tactic::peek, e.combat.decision_reason);
        return e.knowledge.visible && e.config().strafe.enabled && rested(tactic::strafe)
            && take(tactic::strafe, "hunter_mobile_exchange");
    }

    // The hunter's own danger comes before any gain, and a winning exchange before any change of
    // plan. False leaves `combat.tactic` untouched.
    bool choose()
    {
        if (ai_hunter_risk_bad(e)) {
            // The intent is set even when cover is not taken, because the NPC is in it already or
            // the tactic is resting. review_intent treats `recover` as spent, so it does not
            // linger once the danger is over.
            intend(hunter_intent::recover);
            return !ai_human_in_cover(e) && rested(tactic::cover) && take(tactic::cover, "hunter_recover");
        }
        if (is_winning()) {
            intel.intent = hunter_intent::none;
            return take(tactic::shoot, "hunter_winning_exchange");
        }
        review_intent();
        // These two intents end here even if close_in finds nothing to do; the moves that follow
        // an exchange are not tried in its place.
        if (intel.intent == hunter_intent::pressure || intel.intent == hunter_intent::intercept)
            return close_in();
        return exchange && follow_up_exchange();
    }
};

}

bool ai_hunter_enabled(const ai::execution_record& e) { return e.config().hunter.enabled; }
bool ai_hunter_sprint_reload(const ai::execution_record& e) { return ai_hunter_enabled(e) && e.config().hunter.sprint_reload; }

bool ai_hunter_intel_fresh(const ai::execution_record& e)
{
    const auto& config = e.config().hunter;
    const ai::hunter_intel& intel = e.combat.hunter;
    // Twice the interval lets one sample come late. With an interval of 0.25 s, the intel lasts
    // 0.5 s.
    return config.enabled && ai_human_contact_is(e, intel.target) && !is_in_hub() && !e.npc.grenade_flash
        && e.now - intel.sampled_at <= 2 * config.sample_seconds && ai_human_contact_age(e) <= config.intel_memory_seconds;
}

bool ai_hunter_risk_bad(ai::execution_record& e)
{
    return ai_health_ratio(e) <= e.config().hunter.safe_health_ratio || ai_human_pressure_high(e);
}

void ai_hunter_forget_distant_peeks(ai::execution_record& e)
{
    if (ai_human_distance(e, e.combat.hunter.peek_place) > same_spot_px)
        e.combat.hunter.cover_peeks = 0;
}

void ai_hunter_confirm_hit(instance_id hunter, const instance& player, double damage)
{
    const npc* const self = handle<npc>(hunter).active();
    if (damage <= 0 || !self || !self->ai_execution || self->hp <= 0 || self->state != npc_state::human_general)
        return;
    ai::execution_record& e = *self->ai_execution;
    if (!ai_hunter_enabled(e) || !ai_human_contact_is(e, player) || !ai_perception_hostile(*self, &player))
        return;
    // The hit is stamped after the record is bound to the present target. Otherwise the next
    // ai_hunter_step could wipe the record, and the hit with it.
    follow_contact(e);
    e.combat.hunter.hit_at = e.now;
}

void ai_hunter_step(ai::execution_record& e)
{
    if (!ai_hunter_enabled(e))
        return;
    ai::hunter_intel& intel = e.combat.hunter;
    if (!e.knowledge.valid) {
        intel = {};
        return;
    }
    follow_contact(e);
    if (e.now < intel.next_sample)
        return;
    // Set before the player is looked at, so a failed sample waits for the full interval as well.
    intel.next_sample = e.now + e.config().hunter.sample_seconds;

    const player* const prey = sampled_player(e);
    if (!prey) {
        // Sets the sample time far back, which makes ai_hunter_intel_fresh fail at once. The other
        // readings keep their old values and must not be read without that check.
        intel.sampled_at = ai::long_ago;
        intel.intent = hunter_intent::none;
        intel.fleeing = false;
        return;
    }
    // The divisor is at least 1, so a maximum of 0 cannot divide by zero. 60 of 80 points give
    // 0.75.
    intel.hp_ratio = std::clamp(prey->hp / std::max(1.0, prey->hp_max), 0.0, 1.0);
    intel.bleeding = prey->bleed > 0;
    sample_hands(e, *prey);
    sample_motion(e, prey->position());
    intel.sampled_at = e.now;
    intel.sample_frame = ai_world_frame();
}

bool ai_hunter_choose(ai::execution_record& e)
{
    if (!ai_hunter_intel_fresh(e) || ai_human_pursuit_committed(e) || ai_human_withdrawing(e) || e.now < e.combat.movement_until)
        return false;
    // Must run before the plan, which compares the peek count with its limit.
    ai_hunter_forget_distant_peeks(e);
    return plan{e}.choose();
}
