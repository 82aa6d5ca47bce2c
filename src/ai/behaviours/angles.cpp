/*
 * Defines the handlers for holding and gaining an angle and for entering panic. Each one reports
 * NOT_BUILT("angles"), and the two that return a status then give `success`, not `running`.
 */
#include "ai/behaviours/angles.h"

#include "core/log.h"

ai::bt_status ai_human_hold_angle(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("angles");
    return ai::bt_status::success;
}

void ai_human_hold_angle_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("angles"); }

void ai_human_gain_angle_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("angles"); }

ai::bt_status ai_human_gain_angle(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("angles");
    return ai::bt_status::success;
}

void ai_human_gain_angle_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("angles"); }

void ai_human_panic_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("angles"); }
