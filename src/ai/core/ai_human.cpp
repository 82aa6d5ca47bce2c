// Runs one frame of one person, and ends the AI's work when the person dies, sleeps or changes its state.

#include "ai/core/ai_human.h"

#include "ai/behaviours/fighting/hit_reaction.h"
#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/moving/scatter.h"
#include "ai/behaviours/moving/suppression.h"
#include "ai/behaviours/searching/investigation.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/behaviours/tactics/tactic_choice.h"
#include "ai/behaviours/tactics/urgent_opening.h"
#include "ai/core/execution.h"
#include "ai/core/preparation.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/query.h"
#include "npc/weighted_ai/weighted_ai.h"

using namespace ai;

namespace {

// The contact as it was before the senses ran in this frame.
struct earlier_contact {
    bool valid, visible, fresh;
    handle<> target;
};

// Each NPC decides in one step out of decision_steps, and its phase shifts which one. With 10
// steps and a phase of 3, step 8 decides, as 8 - 1 + 3 = 10, and then 18 and 28.
bool decision_is_scheduled(const execution_record& e)
{
    return (e.step - 1 + e.decision_phase) % e.config().schedule.decision_steps == 0;
}

// Drops decisions about the last contact, as they don't hold for the next one.
void drop_decisions(combat_record& combat)
{
    combat.tactic = tactic::shoot;
    combat.pursuit_allowed.reset();
    combat.lost_contact.active = false;
}

// A contact that follows none is no change, unless the perception resumed in this very step.
bool target_has_changed(const execution_record& e, const earlier_contact& before)
{
    return e.knowledge.valid && ((before.valid && before.target != e.knowledge.target) || e.perception.resumed_step == e.step);
}

void turn_to_new_target(execution_record& e)
{
    // The abort comes first, while the cover and the tactic for the old target are still in the
    // record.
    ai_bt_abort(e.tree_context, "target_changed");
    // Copied before the reset, so that cues which already concern the new target can be put back
    // afterwards.
    const adaptation_record noticed = e.combat.adaptation;
    ai_human_adapt_reset(e);
    for (const auto cue : {&adaptation_record::flash_cue, &adaptation_record::reload_cue, &adaptation_record::heal_cue})
        if (noticed.*cue && (noticed.*cue)->target == e.knowledge.target)
            e.combat.adaptation.*cue = noticed.*cue;
    e.combat.cover.reset();
    drop_decisions(e.combat);
    e.combat.blocked_until = 0;
    e.cover_assessment.reset();
}

// True when the running action only looks for the target, and so ends when the target comes into sight.
bool is_ended_by_sight(execution_record& e)
{
    using enum action;
    const action running = e.running();
    switch (running) {
    case hold_angle:
    case interception:
    case search:
    case hold_position: return true;
    case investigate:
    case chase: return !ai_investigation_committed(e);
    // An angle that isn't looked for nearby goes on, even when there is a chance to fire.
    case find_angle: return ai_investigation_fire_opportunity(e) && e.running_data()->gain_local;
    case prepare_advance: {
        // The data belongs to the running action, so it may be read as such only inside the case
        // of that action.
        const action_data& data = *e.running_data();
        // Sight ends the preparation only if the contact was hidden at its start and the NPC still
        // assesses or is busy with its magazine. In the grenade and reload modes it goes on.
        return !ai_investigation_committed(e) && data.hidden
            && (data.mode == prepare_mode::assess || data.mode == prepare_mode::magazine);
    }
    default: return false;
    }
}

// Ends an action that only looks for the target once it is in sight. True when the NPC must decide at once.
bool react_to_sight(execution_record& e, const earlier_contact& before)
{
    // A contact that was visible before counts again only when there is an investigation plan and
    // a chance to fire.
    if (!e.knowledge.visible || (before.visible && !(e.investigation.plan && ai_investigation_fire_opportunity(e))))
        return false;
    if (is_ended_by_sight(e))
        ai_bt_abort(e.tree_context, "sight_reacquired");
    if (!before.valid)
        e.combat.blocked_until = 0;
    // Also true when no action was ended, since the sight alone calls for a decision.
    return true;
}

// True when the NPC must decide at once. The tests that change the record run whatever the earlier ones said.
bool react_to_changes(execution_record& e, const earlier_contact& before)
{
    // Only the frame in which the contact turns fresh counts. While it stays fresh, this is false.
    bool urgent = !before.fresh && ai_human_contact_fresh(e);
    if (urgent)
        e.combat.blocked_until = 0;
    // `|=` evaluates its right side even when `urgent` is already true, which `||` would not do.
    urgent |= ai_human_can_scatter(e);
    // Suppression is asked about only when no opening is ready.
    urgent |= ai_human_opening_ready(e) || ai_human_can_suppress(e);
    urgent |= ai_human_urgent_opening(e);
    urgent |= react_to_sight(e, before);
    urgent |= ai_human_hit_step(e);
    return urgent || ai_compat_danger(e) || e.npc.force_moving_towards_player;
}

// Updates everything that the NPC knows. True when the tree must decide anew.
bool take_in_the_world(execution_record& e)
{
    ai_commands_sample_motion(e);
    e.npc.NPCrecoil.IncreaseRadius(e.npc.NPCrecoil.radius_decreasing_value);
    ai_compat_step(e);
    // Must be taken before the bridge, the senses and the team run, because the comparisons below
    // need the state from before them.
    const earlier_contact before{e.knowledge.valid, e.knowledge.visible, ai_human_contact_fresh(e), e.knowledge.target};
    // Runs in every frame that starts without a contact, so a new one doesn't inherit the last
    // tactic.
    if (!before.valid) {
        drop_decisions(e.combat);
        e.combat.lost_contact.next_advance = 0;
    }
    ai_bridge_step(e);
    ai_perception_step(e);
    ai_hearing_step(e);
    ai_team_step(e);
    // The answer is kept rather than returned, as the steps below must run in any case.
    bool decide = ai_withdrawal_step(e);
    ai_commands_camera_step(e);
    // Comes before the hunter, lost contact, scatter and defence steps, so that they work on a
    // record already cleared for the new target.
    if (target_has_changed(e, before)) {
        turn_to_new_target(e);
        decide = true;
    }
    ai_hunter_step(e);
    ai_human_lost_contact_step(e);
    ai_human_scatter_step(e);
    ai_human_defense_step(e);
    // The call stands on the left because `||` would skip it, and the changes it makes to the
    // record, whenever `decide` is already true.
    return react_to_changes(e, before) || decide;
}

// Doesn't itself touch the tactic, the cover or blocked_until, which other functions here reset.
void reset_combat(execution_record& e, bt_reason reason)
{
    combat_record& combat = e.combat;
    ai_human_adapt_reset(e);
    combat.hunter = {};
    combat.hunter_reload = false;
    ai_withdrawal_cancel(e, reason);
    combat.scatter.pending = false;
    combat.scatter.panic = false;
    combat.engaging = false;
    combat.defense.mode = defense_mode::none;
    combat.defense.unsupported_at = -1;
}

void let_go(execution_record& e, bt_reason reason)
{
    // The tree goes first, while the combat record, the commands and the spatial data are still in
    // place for the action that ends.
    if (e.active)
        ai_bt_abort(e.tree_context, reason);
    e.perception.previous.clear();
    e.bridge.hit.pending = false;
    e.bridge.hit.active = false;
    reset_combat(e, reason);
    e.perception.flash.reset();
    e.perception.tracking = {};
    ai_investigation_reset(e);
    ai_commands_cancel(e);
    ai_spatial_release(e);
    ai_team_cancel(e);
    ai_grenade_cancel(e);
    ai_routines_cancel(e);
    // These four reasons are matched by their text. Any other, such as "external_owner", only
    // releases the spatial data and keeps it for later.
    if (reason == "dead" || reason == "destroyed" || reason == "cleanup" || reason == "setup_changed")
        ai_spatial_destroy(e);
}

void ai_human_suspend(execution_record& e, forget_reason reason)
{
    ai_routes_suspend(e);
    // The cancel may be skipped as a repeat or put off while the tree is busy. The cover, the
    // perception and the events are cleared below in either case.
    ai_human_cancel(e.npc, name_of(reason));
    e.combat.cover.reset();
    ai_perception_forget(e, reason);
    e.bridge.events.clear();
}

// Replaces the record, so a reference to the old one must not be used after this call. The cancel
// needs the old record and therefore comes before the reset.
void prepare_anew(npc& self)
{
    ai_human_cancel(self, "setup_changed");
    self.ai_execution.reset();
    self.ai_status = key("setup_changed");
    self.ai_prepared = false;
    ai_human_prepare(self);
}

}

void ai_human_before_step(npc& self)
{
    // May leave the NPC without a record, which the next test handles.
    ai_human_prepare(self);
    if (!self.ai_execution)
        return;
    execution_record& e = *self.ai_execution;
    ++e.step;
    // After frame 10, frame 11 is the next in line. Frame 12 means that the NPC missed one, so its
    // knowledge is out of date.
    if (ai_world_frame() > e.bridge.last_frame + 1)
        ai_human_suspend(e, forget_reason::resumed_after_gap);
    e.bridge.last_frame = ai_world_frame();
    ai_routes_resume(e);
    // Death is tested first, so that no new record is prepared for a dead person whose weapon has
    // changed, too.
    if (self.hp <= 0)
        ai_human_cancel(self, "dead");
    else if (self.npc_id != e.npc_id || self.arma_now != e.weapon)
        prepare_anew(self);
    else if (self.state != npc_state::human_general)
        ai_human_cancel(self, "external_owner");
}

bool ai_human_dispatch(npc& self)
{
    const bool is_ours = self.state == npc_state::human_general;
    // Without a record, a person in the AI's state that the AI supports is halted and still counts
    // as driven. Any other is left to the caller.
    if (!self.ai_execution) {
        if (!is_ours || !ai_human_supported(self))
            return false;
        ai_halt(self);
        leave_weighted_ai(self);
        return true;
    }
    execution_record& e = *self.ai_execution;
    // A dead person counts as driven, though nothing runs for it.
    if (self.hp <= 0)
        return true;
    if (!is_ours)
        return false;
    // Stores the step and compares the one stored before, so a second dispatch within a step does
    // nothing.
    if (std::exchange(e.last_dispatch_step, e.step) == e.step)
        return true;

    // From here on a cancel works again even if its reason is the same as the last one.
    e.cancelled_for = {};
    // The senses run before the tree's tick, so they get the time one step ahead of the tree's
    // clock.
    e.now = e.tree_context.now + step_seconds;
    // The world is taken in first, as `||` would otherwise skip it in the frames of scheduled
    // decisions.
    const bool decides = take_in_the_world(e) || decision_is_scheduled(e);
    e.decision_count += decides;
    ai_bt_tick(e.tree_context, e.step, decides);
    // A cancel that came while the tree was busy is carried out now, after the tick, and takes the
    // place of the cover step.
    if (e.deferred_cancel.empty())
        ai_cover_step(e);
    else
        ai_human_cancel(self, std::exchange(e.deferred_cancel, {}));
    return true;
}

void ai_human_cancel(npc& self, std::string_view reason)
{
    if (!self.ai_execution)
        return;
    execution_record& e = *self.ai_execution;
    // A mod's handler of a shot may destroy the shooter. The instance, and so the record, lasts until the end of the frame.
    if (e.tree_context.busy) {
        // The first reason wins; later ones in the same tick are dropped.
        if (e.deferred_cancel.empty())
            e.deferred_cancel = reason;
    } else if (std::exchange(e.cancelled_for, reason) != reason) {  // a scene asks in every frame
        // Reached once for a run of equal reasons, until a dispatch clears cancelled_for.
        let_go(e, reason);
    }
}

void ai_human_before_cull(const rectangle& area, bool all)
{
    // A person whose box still overlaps the area keeps running, unless all are asked for.
    for (npc& person : each_npc())
        if (person.ai_execution && (all || !area.overlaps(person.bounding_box())))
            ai_human_suspend(*person.ai_execution, forget_reason::culled);
}
