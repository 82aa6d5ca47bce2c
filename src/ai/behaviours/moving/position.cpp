/*
 * Scores three position tactics and carries out the chosen one. Entry copies the tactic and the
 * threat into the slot and sets a deadline. Each step then either asks for a place or, once the
 * slot holds a result, walks there while aiming at the contact. Exit gives up the place and puts a
 * cooldown on the tactic. It also clears the committed flag that entry raised, so the two have to
 * come in pairs.
 */
#include "ai/behaviours/moving/position.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/spatial/claims.h"

namespace {

using ai::tactic;

constexpr double search_seconds = 8, spare_seconds = 1;
constexpr double cooldown_after_success = 0.5, cooldown_otherwise = 1;

struct position_scratch {
    ai::query_kind kind = ai::query_kind::reposition;
    bool permit = true;  // false for a push without a lease
    bool run = false;
    std::optional<double> arrived_at;
};

// Worked out once, at entry. Later the NPC may count as in cover because of this very move, and
// the answer would change. settle_in_cover relies on the kind to tell a change of cover from a
// first search for it.
ai::query_kind place_for(const ai::execution_record& e, tactic chosen)
{
    if (chosen == tactic::cover)
        return ai_human_in_cover(e) ? ai::query_kind::cover_move : ai::query_kind::cover;
    if (chosen != tactic::push)
        return ai::query_kind::reposition;
    const bool hunts = ai_hunter_enabled(e) && e.combat.hunter.intent == ai::hunter_intent::pressure;
    return hunts ? ai::query_kind::advance : ai::query_kind::push;
}

// True when the NPC should run. It can't fire while it runs, so it walks when it sees its contact. Even then it runs to cover,
// and for a push from out of range.
bool should_run(ai::execution_record& e, tactic chosen)
{
    return chosen == tactic::cover || !e.knowledge.visible
        || (chosen == tactic::push && !ai_commands_in_effective_range(e, e.knowledge.place));
}

// Runs on each step after arrival. The first one fixes the arrival time and the later ones keep
// it, so the wait isn't restarted. A patience of 0.5 makes the NPC stay for 0.5 seconds before the
// tactic counts as done.
ai::bt_status settle_in_cover(ai::execution_record& e, ai::action_data& data)
{
    auto& own = data.own<position_scratch>();
    e.combat.cover = data.result->place;
    if (own.kind == ai::query_kind::cover_move)
        e.combat.angle_failed = false;
    own.arrived_at = own.arrived_at.value_or(e.now);
    return e.now - *own.arrived_at >= mix(0.25, 0.75, e.traits().patience) ? ai::bt_status::success : ai::bt_status::running;
}

}

double ai_human_cover_weight(const ai::execution_record& e, const ai::situation& facts)
{
    // In sight of the contact, any NPC out of cover wants some. Out of sight, only one whose cover
    // gave no useful angle wants to change it. A risk tolerance of 0.25 leaves three quarters of
    // the configured weight.
    const bool wanted = facts.visible ? !facts.in_cover : facts.in_cover && e.combat.angle_failed && facts.may_move;
    return wanted ? e.config().tactics.cover_weight * (1 - e.traits().risk_tolerance) : 0;
}

double ai_human_push_weight(const ai::execution_record& e, const ai::situation& facts)
{
    const auto& config = e.config();
    if (!facts.visible || !facts.may_move || config.spacing.enabled || !facts.may_approach)
        return 0;
    // With a weapon range of 400 and a ratio of 0.5, a push is worth something only beyond 200.
    // The team is asked only after that.
    const bool far = facts.distance > e.combat.weapon_range * config.tactics.push_range_ratio;
    return far && ai_team_can_push(e) ? config.tactics.push_weight * facts.aggression : 0;
}

double ai_human_reposition_weight(const ai::execution_record& e, const ai::situation& facts)
{
    if (!facts.visible || !facts.may_move || e.config().strafe.enabled)
        return 0;
    return e.config().tactics.reposition_weight * e.traits().reposition_preference;
}

// The wound must belong to the present target and its retreat must be recent. When the special
// call is turned down, the plain one is tried, so the push can still be announced.
void ai_human_push_callout(ai::execution_record& e)
{
    const auto& wound = e.perception.wound;
    const bool backs_off =
        wound && wound->target == e.knowledge.target && e.now - wound->retreat_at <= e.config().vulnerability.memory_seconds;
    if (!backs_off || !ai_compat_callout(e.npc, "push_weak_target"))
        ai_compat_callout(e.npc, "push");
}

void ai_human_position_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::action_data& data = data_of(slot);
    e.combat.committed = true;
    // The steps and the exit read this copy. The cooldown then falls on the tactic that was begun,
    // whatever the combat record says by that time.
    data.tactic = e.combat.tactic;
    data.threat = threat_at(ai_contact_focus(e));
    data.until = e.now + search_seconds;

    auto& own = data.own<position_scratch>();
    own.kind = place_for(e, data.tactic);
    if (data.tactic == tactic::push) {
        // A refused push isn't announced, and the first step ends it as a failure.
        own.permit = ai_team_begin_push(e, slot.token);
        if (own.permit)
            ai_human_push_callout(e);
    }
}

ai::bt_status ai_human_position(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::action_data& data = data_of(slot);
    auto& own = data.own<position_scratch>();
    // A hunter that breaks off a push for its risk reports success, which earns the shorter
    // cooldown and avoids the handling of failures.
    if (data.tactic == tactic::push && ai_hunter_enabled(e) && ai_hunter_risk_bad(e))
        return ai::bt_status::success;
    if (!own.permit || !ai_human_contact_is(e, data.threat.target) || e.now >= data.until)
        return ai::bt_status::failure;
    ai_commands_aim(e, slot.token, ai_contact_focus(e).place);

    // A deferred search is asked again on the next step until the deadline from entry runs out. An
    // answer without a result fails at once.
    if (!data.result) {
        if (ai_human_take_place(e, slot, own.kind) == ai::query_status::deferred)
            return ai::bt_status::running;
        if (!data.result)
            return ai::bt_status::failure;
        // The gait is chosen once for the whole trip, as the travel time below depends on it. A
        // place found at time 10 that takes 3 seconds to reach moves the deadline to 14.
        own.run = should_run(e, data.tactic);
        data.until = e.now + ai_commands_travel_seconds(e, *data.result, own.run) + spare_seconds;
    }
    const ai::place_status place = ai_spatial_progress(e, slot, *data.result);
    if (place != ai::place_status::valid)
        return place == ai::place_status::waiting ? ai::bt_status::running : ai::bt_status::failure;

    const ai::path_status move = ai_human_go_to_place(e, slot, own.run, 1);
    // Cover returns before the fire command, so the NPC doesn't shoot on its way there. For the
    // other tactics arrival is the end, without a wait.
    if (data.tactic == tactic::cover)
        return move == ai::path_status::arrived ? settle_in_cover(e, data) : ai_human_status_of(move);
    if (move != ai::path_status::failed && e.knowledge.visible)
        ai_commands_fire(e, slot.token);
    return ai_human_status_of(move);
}

void ai_human_position_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    const tactic done = data_of(slot).tactic;
    e.combat.committed = false;
    ai_human_give_up_place(e);
    // A success at time 20 blocks the tactic until 20.5, any other end until 21. A successful peek
    // may be chosen again at once.
    if (reason != ai::reasons::success)
        e.combat.cooldowns[done] = e.now + cooldown_otherwise;
    else
        e.combat.cooldowns[done] = e.now + (done == tactic::peek ? 0 : cooldown_after_success);
    // After a failure the NPC would pause, and stand idle in plain view of its enemy. The reason "reselect" starts no pause.
    const bool in_plain_view = reason == ai::reasons::failure && e.knowledge.visible;
    ai_human_action_exit(e, slot, in_plain_view ? "reselect" : reason);
}
