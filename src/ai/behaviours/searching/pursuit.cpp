/*
 * Registers the loss of a contact and decides from it whether the NPC holds, may chase, or refuses
 * to pursue. ai_human_lost_contact_step keeps the loss record up to date; ai_human_should_hold
 * only reads that record, and ai_human_hold repeats its test on each update. The decision to
 * pursue is kept apart in `pursuit_allowed`, so a loss can be registered again without a new draw.
 */
#include "ai/behaviours/searching/pursuit.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/searching/investigation.h"
#include "ai/behaviours/tactics/openings.h"
#include "ai/behaviours/tactics/pressure.h"
#include "ai/core/execution.h"

namespace {

void register_loss(ai::execution_record& e)
{
    const auto& pursuit = e.config().pursuit;
    ai::lost_contact_record& lost = e.combat.lost_contact;
    lost.active = true;
    lost.target = e.knowledge.target;
    // The time since the last news counts towards the limit: with lost_contact_seconds at 6 and
    // news 2 seconds old, the search starts in 4 seconds. Older news than the limit gives the
    // present moment, never a time in the past.
    lost.search_at = e.now + std::max(0.0, pursuit.lost_contact_seconds - ai_human_contact_age(e));
    lost.chase_allowed = ai_random_chance(e.rng, pursuit.direct_chase_chance * pursuit.direct_chase_scale);

    // Half of the patience is the trait and half is chance, so the same NPC doesn't hold equally
    // long each time. Aggression then shortens the hold, from a factor of 1.5 down to 0.5.
    const double patience = (e.traits().patience + ai_profile_random(e.rng)) / 2;
    const double hold = mix(pursuit.hold_min_seconds, pursuit.hold_max_seconds, patience);
    lost.hold_until = e.now + hold * pursuit.hold_scale * mix(1.5, 0.5, ai_human_aggression(e));
}

// An NPC may be shot at when the time for its search is already over, and would forget the shooter at once. Instead that time
// starts anew, and the NPC decides again whether to pursue.
void start_over_on_fresh_news(ai::execution_record& e)
{
    double& search_until = e.perception.search_until;
    // A value of 0 or less means that no search time is set. Old news must not pass here, or an
    // expired search would be renewed at each step and never end.
    if (search_until <= 0 || !ai_bt_due(e.now, search_until) || ai_human_contact_age(e) > e.config().pursuit.lost_contact_seconds)
        return;
    search_until = e.knowledge.observed_at + ai_perception_memory_seconds(e);
    e.combat.pursuit_allowed.reset();
    // Clearing this makes the caller register the loss again in the same step, with new times and
    // a new draw for the chase.
    e.combat.lost_contact.active = false;
}

}

bool ai_human_pursuit_allowed(ai::execution_record& e)
{
    const auto& pursuit = e.config().pursuit;
    // The chance is drawn only when the aggression suffices, so a timid NPC uses up no random
    // number.
    if (!e.combat.pursuit_allowed.has_value())
        e.combat.pursuit_allowed =
            e.traits().aggression >= pursuit.chase_aggression_min && ai_random_chance(e.rng, pursuit.chase_chance);
    return *e.combat.pursuit_allowed;
}

// An undecided NPC hasn't refused. This function can't draw the decision itself, since the record
// is const here.
bool ai_human_pursuit_refused(const ai::execution_record& e) { return !e.combat.pursuit_allowed.value_or(true); }

bool ai_human_pursuit_committed(const ai::execution_record& e)
{
    const bool on_its_way = e.combat.chase_active || e.combat.preparing || e.investigation.active;
    return e.knowledge.valid && (ai_investigation_committed(e) || (!e.knowledge.visible && on_its_way));
}

void ai_human_lost_contact_step(ai::execution_record& e)
{
    ai::lost_contact_record& lost = e.combat.lost_contact;
    if (!e.knowledge.valid) {
        lost.active = false;
        lost.target = nullptr;
        lost.next_advance = 0;
    } else if (e.knowledge.visible) {
        // A glimpse during a committed investigation keeps the loss, so its times and its draw
        // still hold when the contact vanishes again.
        if (!ai_investigation_committed(e))
            lost.active = false;
    } else {
        start_over_on_fresh_news(e);
        if (!lost.active || lost.target != e.knowledge.target)
            register_loss(e);
        ai_team_support_step(e);
    }
}

bool ai_human_should_hold(const ai::execution_record& e)
{
    const ai::lost_contact_record& lost = e.combat.lost_contact;
    if (!ai_human_ready(e) || !e.knowledge.valid || e.knowledge.visible || !lost.active || e.combat.chase_active)
        return false;
    if (e.now >= lost.search_at || ai_human_withdrawing(e) || ai_human_pursuit_refused(e))
        return false;
    return !lost.chase_allowed || e.now < lost.hold_until || e.now < lost.next_advance || !ai_team_can_push(e);
}

ai::bt_status ai_human_hold(ai::execution_record& e, ai::bt_slot& slot)
{
    // This comes before the stop, so that an opening ends the action without new commands.
    if (ai_human_opening_ready(e))
        return ai::bt_status::success;
    ai_commands_stop(e, slot.token);
    if (!e.knowledge.valid || e.knowledge.visible)
        return ai::bt_status::success;
    ai_commands_aim(e, slot.token, ai_contact_focus(e).place);
    return ai_human_should_hold(e) ? ai::bt_status::running : ai::bt_status::success;
}
