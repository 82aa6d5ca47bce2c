/*
 * Gets an NPC ready before it advances, in stages whose current one is kept as the mode in the
 * slot. Entry decides whether there is anything to prepare, and the update calls the function for
 * the mode. Success lets the advance go on. Failure stops it, and the `reselect` flag tells the
 * exit whether that stands for a new choice or a real failure. The combat record carries
 * `preparing` and `preparing_reload` while this lasts, and the exit clears both.
 */
#include "ai/behaviours/moving/prepared_approach.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/fighting/reload.h"
#include "ai/behaviours/moving/combat_move.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "items/armed_weapon.h"

using ai::bt_status;
using ai::prepare_mode;

namespace {

constexpr double longest_preparation = 12;  // seconds

struct preparation {
    handle<> target;
    bool reselect = false;  // it ends with a new choice, and without the retry delay
    double wait_until = 0;  // for the assessment of the target's cover
};

void enter(ai::execution_record& e, ai::bt_slot& slot, bool forward)
{
    ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    // A flash push is ruled out before pursuit is asked about. Without `preparing` the mode is
    // done from the start, and the first update succeeds if the contact is still the same.
    e.combat.preparing = forward && e.combat.tactic != ai::tactic::flash_push && ai_human_pursuit_allowed(e);
    data.mode = e.combat.preparing ? prepare_mode::assess : prepare_mode::done;
    data.hidden = !e.knowledge.visible;
    // Assigning the whole record also sets `reselect` back to false, so nothing is left from an
    // earlier run.
    data.own<preparation>() = {.target = e.knowledge.target, .wait_until = e.now + e.config().grenade.assessment_wait_seconds};
}

// A reload or heal push goes without the grenade but still has its magazine looked at. For the
// others the contact must be out of sight, known by more than a clue and remembered recently
// enough, and the NPC must have grenades left.
bool may_throw(const ai::execution_record& e)
{
    const ai::tactic tactic = e.combat.tactic;
    const auto& rules = e.config().grenade;
    const bool is_in_a_hurry =
        tactic == ai::tactic::flash_push || tactic == ai::tactic::reload_push || tactic == ai::tactic::heal_push;
    return !is_in_a_hurry && rules.enabled && rules.isolated_priority && e.config().cover_assessment.enabled
        && !e.knowledge.visible && !ai_contact_focus(e).is_clue() && ai_investigation_player(e)
        && e.npc.grenade_amount_thrown < e.npc.grenade_amount_max && e.now >= e.grenade.retry_at
        && ai_human_contact_age(e) <= rules.memory_seconds && npc_get_prob_grenade_throw(e.npc_id) > 0;
}

// True when a contact that was hidden at the start can be fired at by now. The NPC then chooses anew.
bool has_better_to_do(ai::execution_record& e, const ai::action_data& data)
{
    // Only the assessment is broken off for this. A throw or a reload that has begun runs on.
    return data.mode == prepare_mode::assess && data.hidden && ai_investigation_fire_opportunity(e);
}

// The modes follow each other: assess, grenade, magazine, reload. Each of these functions does the work of one mode. When that is
// done, or there is none, it begins the next mode in the same step.
bt_status reload(ai::execution_record& e, ai::bt_slot& slot)
{
    const bt_status status = ai_human_reload(e, slot);
    if (status == bt_status::running)
        return bt_status::running;
    // Both outcomes stop the advance, but only a finished reload asks for a new choice. A failed
    // one leaves with the plain reason "failure".
    data_of(slot).own<preparation>().reselect = status == bt_status::success;
    return bt_status::failure;
}

bt_status look_at_magazine(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    data.mode = prepare_mode::magazine;
    // Enough rounds end the chain here. That is a success if nothing was thrown, but after a
    // grenade it is a failure with `reselect` set.
    if (ai_human_magazine_ready(e))
        return data.own<preparation>().reselect ? bt_status::failure : bt_status::success;
    data.mode = prepare_mode::reload;
    e.combat.preparing_reload = true;
    e.combat.decision_reason = "low_magazine_before_advance";
    ai_human_reload_prepare(e, slot);
    return reload(e, slot);
}

bt_status throw_grenade(ai::execution_record& e, ai::bt_slot& slot)
{
    if (ai_grenade_update(e, slot) == bt_status::running)
        return bt_status::running;
    // Whatever ended the throw, the grenade state is cleared and a new choice is asked for. The
    // magazine is still looked at first.
    ai_grenade_cancel(e);
    data_of(slot).own<preparation>().reselect = true;
    return look_at_magazine(e, slot);
}

bt_status assess_cover(ai::execution_record& e, ai::bt_slot& slot)
{
    if (!may_throw(e))
        return look_at_magazine(e, slot);
    // The NPC stands still while the assessment is out of date, but no longer than the wait set at
    // entry. After that the test below has to do with what is known.
    if (!ai_cover_current(e) && e.now < data_of(slot).own<preparation>().wait_until) {
        ai_commands_stop(e, slot.token);
        return bt_status::running;
    }
    if (!ai_grenade_isolated_opportunity(e) || !ai_grenade_start(e, slot, false))
        return look_at_magazine(e, slot);
    data_of(slot).mode = prepare_mode::grenade;
    e.combat.decision_reason = "grenade_before_advance";
    return throw_grenade(e, slot);
}

}

// An ally's support can only lower the demand, since the smaller of both settings counts. With a
// capacity of 30, a ratio of 0.25 gives 7.5, rounded up to 8, and a limit of 10 leaves it at 8. A
// ratio of 0.5 would give 15, which the limit cuts to 10.
int ai_human_rounds_for_advance(const ai::profile_config& config, int capacity, bool supported)
{
    const auto& rules = config.magazine;
    const double ratio = supported ? std::min(rules.solo_ratio, rules.supported_ratio) : rules.solo_ratio;
    const int most = supported ? std::min(rules.solo_rounds_max, rules.supported_rounds_max) : rules.solo_rounds_max;
    return std::min({capacity, most, std::max(1, static_cast<int>(round_up(capacity * ratio)))});
}

bool ai_human_magazine_ready(const ai::execution_record& e)
{
    const npc& self = e.npc;
    // An NPC that can't shoot isn't ready even when the magazine check is switched off.
    if (!ai_human_can_shoot(e))
        return false;
    if (!e.config().magazine.enabled)
        return true;
    // A size of 0 counts as 1, so the demand isn't cut to 0 by the capacity.
    const int capacity = std::max(1, item_weapon_get_modded_magazine_size(self.arma_now, self.mod_container));
    return self.ammo_now >= ai_human_rounds_for_advance(e.config(), capacity, ai_team_advancing_ally(e));
}

void ai_human_prepare_enter(ai::execution_record& e, ai::bt_slot& slot) { enter(e, slot, true); }

void ai_human_prepare_optional_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    // Spacing can also lead away from the contact, so its direction is worked out here. A move
    // that doesn't close in gets the mode done and passes straight through.
    const bool closes_in = e.combat.tactic == ai::tactic::spacing
        && ai_human_spacing_direction(e, ai_human_distance(e, e.knowledge.place)) == ai::spacing_direction::close_in;
    enter(e, slot, e.combat.tactic == ai::tactic::push || closes_in);
}

bt_status ai_human_prepare_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    preparation& own = data.own<preparation>();
    // Tested before the mode, so a change of contact stops the advance even when there was nothing
    // to prepare.
    if (!ai_human_contact_is(e, own.target))
        return bt_status::failure;
    if (data.mode == prepare_mode::done)
        return bt_status::success;
    // The 12 seconds run from the start of the slot and cover all the stages together, not each
    // one.
    if (e.now - slot.started_at >= longest_preparation)
        return bt_status::failure;
    if (has_better_to_do(e, data)) {
        own.reselect = true;
        return bt_status::failure;
    }
    ai_commands_aim(e, slot.token, ai_contact_focus(e).place);
    switch (data.mode) {
    case prepare_mode::assess: return assess_cover(e, slot);
    case prepare_mode::grenade: return throw_grenade(e, slot);
    case prepare_mode::reload: return reload(e, slot);
    default: return look_at_magazine(e, slot);
    }
}

void ai_human_prepare_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    ai::action_data& data = data_of(slot);
    // Needed when the throw is cut short from outside. A throw that ends by itself has been
    // cancelled by throw_grenade already, and the mode has moved on.
    if (data.mode == prepare_mode::grenade)
        ai_grenade_cancel(e);
    ai_spatial_release(e);
    e.combat.preparing = false;
    e.combat.preparing_reload = false;
    e.combat.hunter_reload = false;

    // Kept across the common exit and put back after a success, so that the move that follows
    // starts with the same state of engagement.
    const bool was_engaging = e.combat.engaging;
    // Only a failure can turn into "reselect". An interruption keeps its own reason, even when a
    // grenade has been thrown.
    const bool reselects = reason == ai::reasons::failure && data.own<preparation>().reselect;
    ai_human_action_exit(e, slot, reselects ? "reselect" : reason);
    if (reason == ai::reasons::success)
        e.combat.engaging = was_engaging;
}
