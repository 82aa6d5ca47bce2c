/*
 * Each function here invokes NOT_BUILT with the label "prepared approach" and reads none of its
 * arguments. The aggression is 0, the magazine is reported as not ready, and the update returns
 * success at once instead of running on.
 */
#include "ai/behaviours/prepared_approach.h"

#include "core/log.h"

double ai_human_aggression(ai::execution_record&)
{
    NOT_BUILT("prepared approach");
    return {};
}

bool ai_human_magazine_ready(ai::execution_record&)
{
    NOT_BUILT("prepared approach");
    return {};
}

void ai_human_prepare_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("prepared approach"); }

void ai_human_prepare_optional_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("prepared approach"); }

ai::bt_status ai_human_prepare_update(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("prepared approach");
    return ai::bt_status::success;
}

void ai_human_prepare_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("prepared approach"); }
