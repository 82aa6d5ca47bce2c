/*
 * Walks an NPC back to the centre of its home and rations the attempts. ai_human_should_return()
 * admits a try, entering sets its deadline, and ai_human_return() moves until arrival, failure or
 * that deadline.
 */
#include "ai/behaviours/daily_life/return_home.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/execution.h"

namespace {

constexpr int tries_in_a_row = 3;
constexpr double pause_after_tries = 5, least_seconds = 8;
constexpr double detour = 2;  // how much longer than the straight line the way may be

}

bool ai_human_at_home(const ai::execution_record& e) { return ai_human_distance(e, e.assignment.place) <= ai::at_place_px; }

bool ai_human_should_return(const ai::execution_record& e)
{
    // The retry time counts only from the third failure in a row; before that just the common
    // retry delay applies.
    const bool may_try = e.combat.return_failures < tries_in_a_row || e.now >= e.combat.return_retry_at;
    return ai_human_ready(e) && !e.routines.active && may_try && !ai_human_at_home(e);
}

void ai_human_return_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    const double px_a_second = ai_human_speed(e) * frames_a_second;
    // At 100 px a second, a home 1000 px away allows 2 * 1000 / 100 = 20 s. One 200 px away comes
    // to 4 s and is raised to 8, as is a speed of zero, which must not be divided by.
    const double travel = px_a_second > 0 ? detour * ai_human_distance(e, e.assignment.place) / px_a_second : 0;
    data_of(slot).until = e.now + std::max(least_seconds, travel);
    // The pause is over by now, so the count starts afresh and allows three more tries.
    if (e.combat.return_failures >= tries_in_a_row)
        e.combat.return_failures = 0;
}

ai::bt_status ai_human_return(ai::execution_record& e, ai::bt_slot& slot)
{
    const ai::path_status move = ai_commands_move(e, slot.token, e.assignment.place, ai_human_speed(e));
    if (move == ai::path_status::arrived) {
        e.combat.return_failures = 0;
        return ai::bt_status::success;
    }
    if (move != ai::path_status::failed && e.now < data_of(slot).until)
        return ai::bt_status::running;
    ++e.combat.return_failures;
    e.combat.return_retry_at = e.now + pause_after_tries;
    return ai::bt_status::failure;
}

ai::bt_status ai_human_wait(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_commands_stop(e, slot.token);
    return ai::bt_status::running;
}
