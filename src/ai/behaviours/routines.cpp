/*
 * Each function here invokes NOT_BUILT with the label "routines" and reads none of its arguments.
 * The queries and the calls that report whether something was done answer false, so a caller sees
 * no routine ready, no text said and no arms started. The label of a routine is an empty view, and
 * the update returns success on its first call.
 */
#include "ai/behaviours/routines.h"

#include "core/log.h"

std::string_view ai::label_of(routine_kind)
{
    NOT_BUILT("routines");
    return {};
}

void ai_routines_create(ai::execution_record&) { NOT_BUILT("routines"); }

void ai_routines_cancel(ai::execution_record&) { NOT_BUILT("routines"); }

bool ai_routines_ready(ai::execution_record&)
{
    NOT_BUILT("routines");
    return {};
}

void ai_routines_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("routines"); }

ai::bt_status ai_routines_update(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("routines");
    return ai::bt_status::success;
}

void ai_routines_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("routines"); }

bool ai_routines_animation_step(activity_arms&)
{
    NOT_BUILT("routines");
    return {};
}

void ai_routines_scan(ai::execution_record&, ai::bt_token, double) { NOT_BUILT("routines"); }

bool ai_routines_visible(const ai::execution_record&, const instance*, double)
{
    NOT_BUILT("routines");
    return {};
}

bool ai_routines_text(ai::execution_record&, npc_line)
{
    NOT_BUILT("routines");
    return {};
}

bool ai_routines_start_arms(ai::execution_record&, ai::routine_kind, ai::bt_token)
{
    NOT_BUILT("routines");
    return {};
}
