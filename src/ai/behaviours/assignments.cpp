/*
 * Defines the assignment functions, which report NOT_BUILT("assignments"). Both questions then
 * answer false, and the update returns `success`, so it never asks to be run again.
 */
#include "ai/behaviours/assignments.h"

#include "core/log.h"

bool ai_assignments_supported(const npc&)
{
    NOT_BUILT("assignments");
    return {};
}

bool ai_assignments_pending(ai::execution_record&)
{
    NOT_BUILT("assignments");
    return {};
}

void ai_assignments_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("assignments"); }

ai::bt_status ai_assignments_update(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("assignments");
    return ai::bt_status::success;
}

void ai_assignments_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("assignments"); }
