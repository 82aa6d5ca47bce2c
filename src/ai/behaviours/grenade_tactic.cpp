/*
 * Holds the entry points of the grenade tactic. Each one calls `NOT_BUILT` with the tactic's name
 * and touches none of its arguments; the functions with a bool result answer false, and the weight
 * is zero.
 */
#include "ai/behaviours/grenade_tactic.h"

#include "core/log.h"

bool ai_grenade_ready(ai::execution_record&)
{
    NOT_BUILT("grenade tactic");
    return {};
}

double ai_grenade_weight(ai::execution_record&)
{
    NOT_BUILT("grenade tactic");
    return {};
}

bool ai_grenade_isolated_opportunity(ai::execution_record&)
{
    NOT_BUILT("grenade tactic");
    return {};
}

bool ai_grenade_destination_safe(ai::execution_record&, point, double)
{
    NOT_BUILT("grenade tactic");
    return {};
}

void ai_grenade_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("grenade tactic"); }

// Answers success and not running, so a tree that has entered the action is done with it in the
// same step.
ai::bt_status ai_grenade_update(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("grenade tactic");
    return ai::bt_status::success;
}

void ai_grenade_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("grenade tactic"); }

bool ai_grenade_start(ai::execution_record&, ai::bt_slot&, bool)
{
    NOT_BUILT("grenade tactic");
    return {};
}

void ai_grenade_cancel(ai::execution_record&) { NOT_BUILT("grenade tactic"); }

bool ai_grenade_animation_step(arms_grenade&)
{
    NOT_BUILT("grenade tactic");
    return {};
}

bool ai_grenade_valid(const arms_grenade&)
{
    NOT_BUILT("grenade tactic");
    return {};
}

void ai_grenade_commit(const arms_grenade&) { NOT_BUILT("grenade tactic"); }
