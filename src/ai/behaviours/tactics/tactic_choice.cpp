/*
 * Picks the next tactic and writes it to the record with its reason. A choice first writes a
 * default, then goes through the special cases in a fixed order, where the first that applies
 * wins. It weighs the tactics only if none applied and the NPC isn't withdrawing.
 * ai_human_can_combat answers whether there is a fight to choose for, and a choice that finds
 * nothing is remembered until the next decision.
 */
#include "ai/behaviours/tactics/tactic_choice.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/scene_posts.h"
#include "ai/behaviours/fighting/covering_fire.h"
#include "ai/behaviours/fighting/grenade_tactic.h"
#include "ai/behaviours/fighting/shoot_retreat.h"
#include "ai/behaviours/moving/defense.h"
#include "ai/behaviours/moving/peek_reposition.h"
#include "ai/behaviours/moving/relocation.h"
#include "ai/behaviours/moving/scatter.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/behaviours/tactics/maneuver.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/behaviours/tactics/situation.h"
#include "ai/behaviours/tactics/tactic_weights.h"
#include "ai/behaviours/tactics/urgent_opening.h"
#include "ai/core/execution.h"

namespace {

using ai::tactic;

// Makes one choice. It starts with the default, which is to fire, or to hold the angle from outside the screen. A special case
// either keeps the default or sets its own tactic.
struct choice {
    ai::execution_record& e;
    ai::combat_record& combat = e.combat;
    // Both flags are worked out once, when the choice is built. has_a_shot reads off_screen, so it
    // must stay below it.
    const bool off_screen = !ai_commands_camera_step(e) && !e.commands.camera_fire.in_view;
    const bool has_a_shot = e.knowledge.visible && !off_screen;

    void begin()
    {
        // This goes straight into the record, so a case that calls keep settles for it.
        combat.tactic = off_screen ? tactic::hold_angle : tactic::shoot;
        combat.engaging = true;
        if (e.knowledge.visible)
            combat.decision_reason = "personal_sight";
        else
            combat.decision_reason = ai_human_contact_fresh(e) ? "recent_contact" : "committed_tactic";
        ai_human_maneuver_choose(e);
    }

    bool keep(std::string_view reason = {})
    {
        if (!reason.empty())
            combat.decision_reason = reason;
        return true;
    }

    bool take(tactic chosen, std::string_view reason = {})
    {
        combat.tactic = chosen;
        return keep(reason);
    }

    bool by_precedence()
    {
        if (ai_human_can_shoot_retreat(e))
            return take(tactic::shoot_retreat, "shoot_then_gain_distance");

        const bool flashed = ai_human_can_flash_push(e);
        const bool reloads = ai_human_can_reload_push(e);
        const bool heals = ai_human_can_heal_push(e);
        const bool expected = e.perception.expected && e.now < e.perception.expected_until;
        // With a shot at hand the default is to fire, so an expected target is fired at unless one
        // of the three openings outranks it.
        if (has_a_shot && expected && !flashed && !reloads && !heals)
            return keep();
        if (flashed)
            return take(tactic::flash_push, "observed_flash");
        // The flash push was ruled out above, so a blinded target within reach is shot at from
        // where the NPC stands.
        if (!off_screen && ai_human_flash_close(e))
            return keep("flash_in_range");
        if (has_a_shot && e.now < e.perception.close_ready_until)
            return keep("close_threat");
        if (ai_human_panics(e))
            return take(tactic::panic);
        if (has_a_shot && ai_human_defense_context(e) && combat.defense.mode == ai::defense_mode::fight)
            return keep("exposed_fight_back");
        if (ai_grenade_isolated_opportunity(e))
            return take(tactic::grenade, "isolated_cover_grenade");
        if (heals)
            return take(tactic::heal_push, "healing_opening");
        if (reloads) {
            const bool heard = combat.adaptation.reload_cue && combat.adaptation.reload_cue->heard;
            return take(tactic::reload_push, heard ? "heard_reload" : "observed_reload");
        }
        if (ai_human_can_covering(e))
            return take(tactic::covering_fire, "cover_ally");
        if ((has_a_shot && e.now < combat.scatter.fire_first_until) || ai_scene_assignments_force_shoot(e))
            return keep();

        // In a profile with routes, a relocation takes the place of a repeated scatter and of a new spot to peek from.
        const bool routes = e.config().relocation.route_enabled;
        // A first scatter is taken here even with routes. A repeated one that is skipped can still
        // count in the draw, where merge_angle_into_relocation raises the relocation weight for
        // it.
        if (ai_human_can_scatter(e) && !(combat.scatter.repeating && routes))
            return take(tactic::scatter);
        ai_human_recognize_cover(e);
        // True ends the choice without a call of take here, so the tactic is then whatever the
        // record holds after this call.
        if (ai_hunter_choose(e))
            return true;
        if (ai_human_can_peek_reposition(e) && !(routes && ai_human_relocation_weight(e, false) > 0))
            return take(tactic::peek_reposition);
        return false;
    }

    bool by_weight()
    {
        const ai::tactic_weights weights = ai_human_tactic_weights(e, ai_human_situation(e, off_screen));
        // Only the reason matters here, not the result. It stays in place when a later take brings
        // no reason of its own.
        keep(weights.reason);
        if (weights.total() <= 0) {
            // When nothing has any weight, an NPC without a shot waits at the angle. One with a
            // shot gives up the engagement, and the action fails.
            if (!has_a_shot)
                return take(tactic::hold_angle, off_screen ? "camera_fire_blocked" : "waiting_for_useful_action");
            combat.engaging = false;
            return false;
        }

        const tactic drawn = weights.at(ai_profile_random(e.rng)).value_or(combat.tactic);
        if (drawn == tactic::hold_angle && ai_random_chance(e.rng, weights.interception_share))
            return take(tactic::interception);
        if (drawn == tactic::relocation)
            return take(drawn, name_of(ai_human_relocation_reason(e)));
        if (drawn == tactic::defensive_reposition)
            return take(drawn, combat.defense.mode == ai::defense_mode::retreat ? "unsupported_retreat" : "unsupported_cover");
        return take(drawn);
    }

    bool make()
    {
        begin();
        if (by_precedence())
            return true;
        // A withdrawing NPC isn't weighed: it keeps the default while it sees its contact, and
        // otherwise the choice fails.
        return ai_human_withdrawing(e) ? e.knowledge.visible : by_weight();
    }
};

}

bool ai_human_contact_fresh(const ai::execution_record& e)
{
    const double grace = e.config().engagement.contact_grace_seconds;
    if (!e.knowledge.valid)
        return false;
    if (e.knowledge.visible || (e.knowledge.source == ai::contact_source::sight && ai_human_contact_age(e) <= grace))
        return true;
    const auto& report = e.team.support;
    // The report was already some seconds old when it was given, so both ages count. With a grace
    // of 3, a report of age 1 given 1.5 seconds ago makes 2.5 and is still fresh.
    return report && report->target == e.knowledge.target && report->age + ai_world_age(report->frame) <= grace;
}

bool ai_human_can_combat(ai::execution_record& e)
{
    if (!e.knowledge.valid || !ai_human_ready(e))
        return false;
    // Once engaged or committed, the NPC stays in the fight without a fresh reason. by_weight
    // clears engaging when it finds nothing to do.
    if (e.combat.engaging || e.combat.committed)
        return true;
    if (ai_human_can_flash_push(e) || (e.knowledge.visible && e.now < e.perception.close_ready_until))
        return true;
    // The two reasons above can break into a committed pursuit; those below can't.
    if (ai_human_pursuit_committed(e))
        return false;
    return ai_human_contact_fresh(e) || ai_hearing_active(e) || ai_hunter_intel_fresh(e) || ai_human_defense_recovery(e)
        || ai_human_opening_ready(e) || ai_human_relocation_weight(e, false) > 0;
}

ai::bt_status ai_human_choose_tactic(ai::execution_record& e, ai::bt_slot&)
{
    // A failure of this action starts no retry delay, so the tree comes back here in every
    // step. It is enough to choose anew at the next decision.
    if (e.combat.fruitless_decision == e.decision_count)
        return ai::bt_status::failure;
    if (choice{e}.make())
        return ai::bt_status::success;
    e.combat.fruitless_decision = e.decision_count;
    return ai::bt_status::failure;
}
