/*
 * Decides when an NPC in a fight may spread out from its allies, and when it panics instead.
 * ai_human_scatter_step keeps the scatter record in e.combat: it draws the chances when a contact
 * begins and may roll again later. ai_human_can_scatter and ai_human_panics only read that record,
 * so the step has to run before them. ai_human_scatter_enter uses up the pending mark and leaves
 * the movement to the adaptation code.
 */
#include "ai/behaviours/moving/scatter.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/scene_posts.h"
#include "ai/behaviours/moving/adaptation.h"
#include "ai/behaviours/searching/pursuit.h"
#include "ai/core/execution.h"

namespace {

// The list has one value per tier; the tiers from the third up share `trained`.
double by_training(const ai::execution_record& e, double rookie, double intermediate, double trained)
{
    return ai::by_tier(e.config().training, {rookie, intermediate, trained, trained, trained, trained});
}

double scatter_scale(const ai::execution_record& e)
{
    return by_training(e, e.config().scatter.rookie_scale, e.config().scatter.intermediate_scale, 1);
}

bool reacts_to_a_hit(const ai::execution_record& e) { return e.bridge.hit.pending || e.bridge.hit.active; }

bool has_target_in_sights(const ai::execution_record& e)
{
    if (!e.knowledge.visible || !ai_human_can_shoot(e) || ai_human_distance(e, e.knowledge.place) > e.combat.weapon_range)
        return false;
    return ai_human_aim_error(e) <= e.config().scatter.fire_angle_degrees;
}

// Facing the target or reacting to a hit rules out panic, and panic in turn rules out the opening
// scatter. The switch `enabled` holds back the scatter but not the panic. With an opening chance
// of 0.6 and a rookie scale of 0.5, a rookie that does not panic scatters with a chance of 0.3.
void begin_encounter(ai::execution_record& e)
{
    const auto& config = e.config().scatter;
    ai::scatter_record& scatter = e.combat.scatter;
    const bool facing = has_target_in_sights(e);
    const double panic_chance = by_training(e, config.panic_rookie_chance, config.panic_intermediate_chance, 0);
    scatter.encounter = true;
    scatter.repeating = false;
    scatter.panic = !facing && !reacts_to_a_hit(e) && ai_random_chance(e.rng, panic_chance);
    scatter.pending = !scatter.panic && config.enabled && ai_random_chance(e.rng, config.opening_chance * scatter_scale(e));
    // Zero means no wait at all, as must_wait compares the time with it.
    scatter.fire_first_until = facing ? e.now + config.fire_first_seconds : 0;
    scatter.until = e.now + config.window_seconds;
    ai_human_scatter_schedule_repeat(e);
}

void roll_repeat(ai::execution_record& e)
{
    const auto& config = e.config().scatter;
    // The next roll is scheduled before the checks, so that a failed one also waits a full
    // interval instead of being tried again on the next step.
    ai_human_scatter_schedule_repeat(e);
    if (!config.enabled || ai_human_contact_age(e) > config.repeat_memory_seconds || !ai_team_nearby_ally(e))
        return;
    if (!ai_random_chance(e.rng, config.repeat_chance * scatter_scale(e)))
        return;
    e.combat.scatter.pending = true;
    e.combat.scatter.repeating = true;
    e.combat.scatter.until = e.now + config.window_seconds;
}

// The opening scatter leaves an NPC that faces the enemy time to fire first. A
// repeated one interrupts neither a burst nor a move.
bool must_wait(const ai::execution_record& e)
{
    if (!e.combat.scatter.repeating)
        return e.now < e.combat.scatter.fire_first_until;
    // The contact age is tested again here, since time may have passed between the roll and the
    // start of the move.
    return e.running() == ai::action::shoot || e.combat.committed || e.now < e.combat.movement_until
        || ai_human_contact_age(e) > e.config().scatter.repeat_memory_seconds;
}

}

void ai_human_scatter_schedule_repeat(ai::execution_record& e)
{
    const auto& config = e.config().scatter;
    e.combat.scatter.next_repeat = e.now + ai_random_range(e.rng, config.repeat_min_seconds, config.repeat_max_seconds);
}

// Losing the contact clears the whole record, so the next contact draws its chances anew. While a
// scatter move is active a due repeat is put off, not dropped.
void ai_human_scatter_step(ai::execution_record& e)
{
    ai::scatter_record& scatter = e.combat.scatter;
    if (!e.knowledge.valid)
        scatter = {};
    else if (!scatter.encounter)
        begin_encounter(e);
    else if (e.now >= scatter.next_repeat && e.combat.adaptation.active != ai::adaptation_kind::scatter)
        roll_repeat(e);
}

bool ai_human_panics(const ai::execution_record& e)
{
    return e.combat.scatter.panic && e.now < e.combat.scatter.until && !reacts_to_a_hit(e);
}

bool ai_human_can_scatter(const ai::execution_record& e)
{
    const auto& config = e.config().scatter;
    const ai::scatter_record& scatter = e.combat.scatter;
    // A running move stays allowed, although ai_human_scatter_enter has already cleared the
    // pending mark that is tested below.
    if (e.combat.adaptation.active == ai::adaptation_kind::scatter)
        return true;
    if (!config.enabled || !scatter.pending || e.now >= scatter.until || !e.knowledge.valid || !ai_human_ready(e))
        return false;
    if (ai_human_pursuit_committed(e) || e.combat.peek_return || ai_scene_assignments_force_shoot(e) || ai_human_withdrawing(e))
        return false;
    if (!ai_human_can_shoot(e) || must_wait(e) || ai_human_distance(e, e.knowledge.place) < config.min_target_distance_px)
        return false;
    const ai::execution_record* const ally = ai_team_nearby_ally(e);
    // An opening scatter needs the ally within the cluster radius; for a repeated one the nearby
    // ally is enough.
    return ally && ai_team_push_capacity(e, ai::lease_kind::scatter)
        && (scatter.repeating || ai_human_distance(e, ally->npc.position()) <= config.cluster_radius_px);
}

void ai_human_scatter_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_adapt_enter(e, slot, ai::adaptation_kind::scatter);
    e.combat.scatter.pending = false;
    // The lease is requested only now, so it can still be refused after the capacity check; the
    // move is then marked to be skipped.
    data_of(slot).own<ai::adaptation_move>().skip = !ai_team_begin_push(e, slot.token, ai::lease_kind::scatter);
}
