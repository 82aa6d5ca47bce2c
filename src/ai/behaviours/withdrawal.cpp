/*
 * Gives every withdrawal call a neutral answer after a NOT_BUILT notice with the same topic: an
 * empty name, a ratio of zero, and false for the tests. So ai_withdrawal_step doesn't ask for a
 * new decision in the NPC's frame, and ai_withdrawal_update reports success at its first call.
 */
#include "ai/behaviours/withdrawal.h"

#include "core/log.h"

std::string_view ai::name_of(withdrawal_phase)
{
    NOT_BUILT("withdrawal");
    return {};
}

double ai_health_ratio(const ai::execution_record&)
{
    NOT_BUILT("withdrawal");
    return {};
}

bool ai_withdrawal_enabled(const ai::execution_record&)
{
    NOT_BUILT("withdrawal");
    return {};
}

bool ai_withdrawal_step(ai::execution_record&)
{
    NOT_BUILT("withdrawal");
    return {};
}

void ai_withdrawal_reset(ai::execution_record&) { NOT_BUILT("withdrawal"); }

void ai_withdrawal_cancel(ai::execution_record&, ai::bt_reason) { NOT_BUILT("withdrawal"); }

bool ai_withdrawal_ready(ai::execution_record&)
{
    NOT_BUILT("withdrawal");
    return {};
}

void ai_withdrawal_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("withdrawal"); }

ai::bt_status ai_withdrawal_update(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("withdrawal");
    return ai::bt_status::success;
}

void ai_withdrawal_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("withdrawal"); }
