/*
 * Lets an NPC guess where its known enemy is while it cannot see them, from footsteps and from
 * reloads or medicine just begun. `ai_hearing_step` keeps the timer and tries the target's actions
 * first, then the last footstep; both paths draw on the same hearing budget and end in
 * `make_clue`. The clue lies in `perception.hearing`, beside the knowledge, which hearing reads
 * but does not change. Whether a clue still counts is not stored: `ai_hearing_fresh` works it out
 * anew at every use. `ai_hearing_share` copies a clue to a team-mate, and the copy is not passed
 * on again.
 */
#include "ai/perception/hearing.h"

#include "ai/behaviours/moving/withdrawal.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/core/execution.h"
#include "ai/perception/actors.h"
#include "ai/perception/player_signals.h"
#include "ai/spatial/places.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"
#include "engine/world/rooms.h"
#include "player/item_arms.h"
#include "world/location.h"

namespace {

using ai::contact_clue;
using ai::contact_source;
using ai::execution_record;
using ai::target_action;

bool is_withdrawing(const execution_record& execution) { return execution.withdrawal.active && ai_withdrawal_enabled(execution); }

bool memory_lasts(const execution_record& execution)
{
    return execution.now - execution.knowledge.observed_at < ai_perception_memory_seconds(execution);
}

// True when a sound came long enough after the last news of the contact to count. What was
// seen counts for more than what was heard a moment later.
bool is_newer_than_sight(const execution_record& execution, int frame)
{
    // The age is taken off the present time to get the moment of the sound. At time 20, a sound
    // 0.5 s old dates from 19.5; with a last observation at 19 and a priority of 1 s it does not
    // count, as it would have to come after 20.
    return execution.now - ai_world_age(frame)
        > execution.knowledge.observed_at + execution.config().hearing.sight_priority_seconds;
}

// When the frame's budget is spent the NPC listens again in its next step.
bool take_budget(execution_record& execution)
{
    if (ai_world_take_hearing())
        return true;
    // Overwrites the longer wait that `ai_hearing_step` has just set, so that step must set its
    // timer before it listens.
    execution.perception.hearing.next_at = execution.now + ai::step_seconds;
    execution.perception.hearing.reason = "deferred";
    return false;
}

// The ear is never exact: the new clue lies somewhere around the sound.
contact_clue& make_clue(execution_record& execution, contact_source source, handle<> target, point sound, double uncertainty)
{
    constexpr double least_error = 0.35, margin = 4;
    const double angle = ai_profile_random(execution.rng) * 360;
    // The guess is shifted by 0.35 to 1 times the uncertainty: for 100 px it lies 35 to 100 px
    // off. The true place thus stays within the circle that the clue describes.
    const point guess = sound + step_towards(angle, mix(least_error, 1, ai_profile_random(execution.rng)) * uncertainty);

    ai::hearing_record& hearing = execution.perception.hearing;
    hearing.update_at = execution.now + execution.config().hearing.update_seconds;
    // Replaces the old clue as a whole, so nothing of it, such as `shared`, carries over. The
    // caller must still fill in `frame`, `serial` and `revision`; without the frame
    // `ai_hearing_fresh` cannot judge the age.
    contact_clue& clue = hearing.clue.emplace();
    clue.valid = true;
    clue.source = source;
    clue.target = target;
    // A guess beyond the edge is pulled back into the room: with a width of 1000, x ends up
    // between 4 and 995.
    clue.place = {
        std::clamp(guess.x, margin, room_width() - margin - 1), std::clamp(guess.y, margin, room_height() - margin - 1)};
    clue.uncertainty = uncertainty;
    clue.lifetime = execution.config().hearing.memory_seconds;
    clue.escape_direction = direction(execution.knowledge.place, clue.place);
    return clue;
}

// Takes every action other than healing for a reload, so it must be given a clue that has an
// action.
void offer_opening(execution_record& execution, const contact_clue& clue)
{
    const auto kind = clue.action == target_action::heal ? ai::adaptation_kind::heal_push : ai::adaptation_kind::reload_push;
    ai_human_opportunity_notice(
        execution, kind, clue.target, clue.place, ai_world_age(clue.frame), clue.shared, clue.lifetime, true);
}

// Returns what the target has begun to do since the last sample.
target_action sample_actions(execution_record& execution, const instance& target)
{
    // The new sample is compared with the old one, which `ai_hearing_note_actions` then
    // overwrites; the order matters. If medicine and a reload begin in the same sample, the
    // medicine is reported, and the reload is noted as known and not announced afterwards.
    ai::hearing_record& hearing = execution.perception.hearing;
    const bool followed = hearing.action_target == target, reloading = ai::is_reloading_actor(target);
    ai::medication medicine = ai_perception_medication(target);
    target_action begun = target_action::none;
    // Compares pointers, not contents. The record shares ownership of the last medicine, so its
    // address cannot be taken by the next one while it is remembered here.
    if (medicine && (!followed || medicine != hearing.medicine))
        begun = target_action::heal;
    else if (reloading && !ai_hearing_follows_reload(execution, target))
        begun = target_action::reload;

    // A cue ends with its action, even when nothing new has begun.
    if (!reloading)
        execution.combat.adaptation.reload_cue.reset();
    if (!medicine)
        execution.combat.adaptation.heal_cue.reset();
    // The move leaves `medicine` empty, so this has to follow the last test of it.
    ai_hearing_note_actions(hearing, target, reloading, std::move(medicine));
    return begun;
}

// Unlike a footstep, a begun action does not wait for `update_at`; it replaces a present clue at
// once. It also sets `update_at`, which keeps a footstep handled later in the same step from
// overwriting it.
void ai_hearing_actions(execution_record& execution, const instance& target)
{
    const ai::profile_config& profile = execution.config();
    const auto& config = profile.hearing;
    const point ear = execution.npc.position();
    const double away = distance(ear, target.position());
    // The budget is asked last, so an NPC that is too far away or has given up does not use it up
    // for others. Leaving here takes no sample either: a reload begun out of range can still count
    // as new once the target comes near.
    if (!config.actions_enabled || ai_perception_search_over(execution) || !memory_lasts(execution)
        || away > config.action_radius_px || !take_budget(execution))
        return;
    const bool behind_wall = !ai_spatial_clear_line(ear, target.position());
    if (behind_wall && away > config.action_radius_px * config.wall_range_multiplier)
        return;
    const target_action action = sample_actions(execution, target);
    if (action == target_action::none)
        return;

    const bool heals = action == target_action::heal;
    const double uncertainty = config.walk_uncertainty_px + (behind_wall ? config.wall_uncertainty_px : 0);
    contact_clue& clue = make_clue(execution, contact_source::heard_action, target, target.position(), uncertainty);
    clue.action = action;
    clue.frame = ai_world_frame();
    clue.serial = clue.frame;
    clue.revision = -1'000'000 - clue.frame;  // apart from the revisions of footsteps and of the knowledge
    // A clue to an action lasts no longer than the opening it offers. With a memory of 8 s and an
    // opening of 3 s it lasts 3 s.
    clue.lifetime =
        std::min(clue.lifetime, heals ? profile.heal_push.opportunity_seconds : profile.reload_push.opportunity_seconds);
    execution.perception.hearing.reason = heals ? "heard_heal" : "heard_reload";
    offer_opening(execution, clue);
}

// A step near the present clue keeps it alive without moving it, so that the NPC does not start its search again.
bool reinforce(execution_record& execution, const ai::footstep& step, double uncertainty)
{
    std::optional<contact_clue>& clue = execution.perception.hearing.clue;
    // An ally's clue is not reinforced, so the NPC's own hearing can replace it with a clue of its
    // own.
    if (!ai_hearing_fresh(execution, clue) || clue->source != contact_source::footstep || clue->shared)
        return false;
    const double off = distance(clue->place, step.place);
    if (off > std::max(execution.config().hearing.update_distance_px, clue->uncertainty))
        return false;
    // Age is counted from this frame, so the clue's lifetime starts again. Its place and revision
    // stay as they were.
    clue->frame = step.frame;
    clue->serial = step.serial;
    // The circle must still reach the real step. If the step would give 60 px but lies 90 px from
    // the clue, the uncertainty becomes 90.
    clue->uncertainty = std::max(uncertainty, off);
    return true;
}

void hear(execution_record& execution, const ai::footstep& step, bool behind_wall)
{
    const auto& config = execution.config().hearing;
    ai::hearing_record& hearing = execution.perception.hearing;
    const double uncertainty =
        (step.running ? config.run_uncertainty_px : config.walk_uncertainty_px) + (behind_wall ? config.wall_uncertainty_px : 0);
    // Set before any of the branches, so that a step counts as heard even when the target is in
    // sight or no clue comes of it.
    hearing.ready = {step.target, step.place, step.frame};
    if (execution.knowledge.visible || !is_newer_than_sight(execution, step.frame)) {
        hearing.reason = "audible_visual";
    } else if (reinforce(execution, step, uncertainty)) {
        // Reinforcing is tried before the `update_at` test and is not held back by it. A step that
        // neither reinforces nor may make a new clue yet is dropped.
        hearing.reason = "reinforced";
    } else if (execution.now >= hearing.update_at) {
        contact_clue& clue = make_clue(execution, contact_source::footstep, step.target, step.place, uncertainty);
        clue.frame = step.frame;
        clue.serial = step.serial;
        // Serial 7 gives -9, while an action in frame 7 gives -1,000,007.
        clue.revision = -2 - step.serial;  // apart from the revisions of the knowledge
        clue.running = step.running;
        hearing.reason = behind_wall ? "heard_muffled" : "heard";
    }
}

void listen_to(execution_record& execution, const ai::footstep& step)
{
    const auto& config = execution.config().hearing;
    ai::hearing_record& hearing = execution.perception.hearing;
    const point ear = execution.npc.position();
    const double radius = step.running ? config.run_radius_px : config.walk_radius_px, away = distance(ear, step.place);
    // The cheap tests of age and distance come before the budget, and the line through the walls
    // is tested after it.
    if (ai_world_age(step.frame) > config.event_max_age_seconds) {
        hearing.reason = "old_or_visual";
    } else if (away > radius) {
        hearing.reason = "too_far";
    } else if (!take_budget(execution)) {
        // Leaves `last_serial` alone, so the same footstep is tried again at the next listening.
        // The other branches mark it as dealt with, even when it was not heard.
        return;
    } else if (const bool behind_wall = !ai_spatial_clear_line(ear, step.place);
               behind_wall && away > radius * config.wall_range_multiplier) {
        hearing.reason = "muffled";
    } else {
        hear(execution, step, behind_wall);
    }
    hearing.last_serial = step.serial;
}

// True when the listener itself has noticed, in that frame or later, that the target does something else than the clue says.
bool knows_better(const ai::hearing_record& hearing, const contact_clue& clue, int since_frame)
{
    return hearing.action_target == clue.target && hearing.sampled_frame >= since_frame && hearing.action != clue.action;
}

bool talk_to_each_other(const execution_record& sender, const execution_record& receiver)
{
    // The stricter of the two limits applies, and the less cooperative of the two must reach it.
    // Limits of 0.3 and 0.5 with teamwork of 0.6 and 0.4 fail, as 0.4 is below 0.5. The sender
    // alone needs to be able to talk.
    const double least_teamwork =
        std::max(sender.config().hearing.share_teamwork_min, receiver.config().hearing.share_teamwork_min);
    return sender.npc.can_talk && std::min(sender.traits().teamwork, receiver.traits().teamwork) >= least_teamwork
        && ai_team_members(sender, receiver);
}

// An NPC that withdraws may have no valid contact any more, yet it still listens for the one it
// withdraws from.
handle<> ai_hearing_target(const execution_record& execution)
{
    if (execution.knowledge.valid)
        return execution.knowledge.target;
    return is_withdrawing(execution) ? execution.withdrawal.target : nullptr;
}

// `ai_hearing_step` ignores visibility, so that `ready` is kept up to date while the target is in
// sight. `ai_hearing_fresh` does not, so a clue has no effect as long as the target is seen.
bool ai_hearing_eligible(const execution_record& execution, bool ignore_visibility = false)
{
    if (!execution.config().hearing.enabled || (execution.knowledge.visible && !ignore_visibility) || execution.npc.grenade_flash)
        return false;
    const player* const target = ai::player_of(ai_hearing_target(execution).active());
    return target && !is_in_hub() && ai_perception_hostile(execution.npc, target);
}

}

bool ai_hearing_fresh(const execution_record& execution, const std::optional<contact_clue>& clue)
{
    // The listener's own memory limits a shared clue as well: a lifetime of 6 s from the sender
    // and a memory of 4 s here give 4 s. Comparing the targets rejects a clue about an enemy that
    // is no longer the contact.
    return clue && ai_world_age(clue->frame) <= std::min(clue->lifetime, execution.config().hearing.memory_seconds)
        && is_newer_than_sight(execution, clue->frame) && !ai_perception_search_over(execution)
        && (!execution.knowledge.valid || memory_lasts(execution)) && clue->target == ai_hearing_target(execution)
        && ai_hearing_eligible(execution);
}

bool ai_hearing_active(const execution_record& execution) { return ai_hearing_source(ai_contact_focus(execution)); }

void ai_hearing_step(execution_record& execution)
{
    ai::hearing_record& hearing = execution.perception.hearing;
    if (execution.now < hearing.next_at || !ai_hearing_eligible(execution, true))
        return;
    hearing.next_at = execution.now + execution.config().hearing.listen_seconds;
    const handle<> target = ai_hearing_target(execution);
    // `active()` cannot be null here, as `ai_hearing_eligible` has just found a player behind the
    // same handle.
    if (execution.knowledge.valid && !execution.knowledge.visible)
        ai_hearing_actions(execution, *target.active());
    const ai::footstep* const step = ai_hearing_last_footstep(target);
    if (step && step->serial > hearing.last_serial)
        listen_to(execution, *step);
}

bool ai_hearing_share(const execution_record& sender, execution_record& receiver)
{
    const std::optional<contact_clue>& clue = sender.perception.hearing.clue;
    ai::hearing_record& hearing = receiver.perception.hearing;
    // A shared clue is not handed on, so a sound travels from its hearer and not along a chain of
    // NPCs. A receiver with a clue as recent or newer keeps its own.
    if (!clue || clue->shared || receiver.now < hearing.update_at || (hearing.clue && hearing.clue->frame >= clue->frame))
        return false;
    // Testing freshness for the receiver also makes sure that it has the same target, does not see
    // it and has no later sighting.
    if (!ai_hearing_fresh(sender, clue) || !ai_hearing_fresh(receiver, clue) || !talk_to_each_other(sender, receiver))
        return false;
    const bool is_action = clue->source == contact_source::heard_action;
    const bool actions_count = sender.config().hearing.actions_enabled && receiver.config().hearing.actions_enabled;
    if (is_action && (!actions_count || knows_better(hearing, *clue, clue->frame)))
        return false;

    // The guessed place is copied, not guessed anew, so both NPCs go by the same spot.
    hearing.clue = clue;
    hearing.clue->shared = true;
    hearing.update_at = receiver.now + receiver.config().hearing.update_seconds;
    hearing.reason = "ally_sound";
    // The sender's sample from the clue's own frame belongs to the making of the clue, so it
    // cannot contradict it; a later one can. For a clue of frame 100 that means from 101 on. In
    // that case the receiver still gets the place, but no opening.
    if (is_action && !knows_better(sender.perception.hearing, *clue, clue->frame + 1))
        offer_opening(receiver, *hearing.clue);
    return true;
}

ai::medication ai_perception_medication(const instance& who)
{
    const player* const person = ai::player_of(&who);
    return person && person->arms_holder && !person->arms_holder->destroyed && person->arms_holder->is_medication()
        ? person->arms_holder
        : nullptr;
}

bool ai_hearing_follows_reload(const execution_record& execution, const instance& target)
{
    // Without the age limit, a flag left from an old sample would hide a new reload. With an
    // opening of 3 s, a sample 5 s old no longer counts.
    const ai::hearing_record& hearing = execution.perception.hearing;
    return hearing.reload_active && hearing.action_target == target
        && ai_world_age(hearing.sampled_frame) <= execution.config().reload_push.opportunity_seconds;
}

void ai_hearing_note_actions(ai::hearing_record& hearing, const instance& target, bool reloading, ai::medication medicine)
{
    hearing.action_target = target;
    hearing.reload_active = reloading;
    // Medicine outranks a reload in `action`, but `reload_active` keeps the reload apart, so one
    // that goes on after the medicine is not announced again.
    hearing.action = reloading ? target_action::reload : target_action::none;
    if (medicine)
        hearing.action = target_action::heal;
    hearing.medicine = std::move(medicine);
    hearing.sampled_frame = ai_world_frame();
}

void ai_hearing_draw(const execution_record& execution)
{
    if (!ai_hearing_active(execution))
        return;
    // Relies on the test above: a focus with a heard source is taken to come from this clue, as
    // `ai_perception_observe` keeps such sources out of the knowledge.
    const contact_clue& clue = *execution.perception.hearing.clue;
    const draw_scope scope;
    drawing().colour = rgb(0, 255, 255);
    drawing().alpha = 0.5;
    draw_circle(clue.place, clue.uncertainty, true);
    draw_circle(clue.place, 3);
    drawing().alpha = 1;
    std::string label = clue.shared ? "heard (ally)" : "heard";
    if (clue.action != target_action::none)
        label.append(" ").append(name_of(clue.action));
    draw_text(clue.place + point{5, 0}, label);
}
