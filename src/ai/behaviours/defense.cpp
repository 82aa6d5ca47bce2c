/*
 * Answers each defence call by reporting NOT_BUILT; where control goes on past that, the questions
 * give false, so callers see no context, recovery or protection.
 */
#include "ai/behaviours/defense.h"

#include "core/log.h"

void ai_human_defense_step(ai::execution_record&) { NOT_BUILT("defense"); }

bool ai_human_defense_context(ai::execution_record&)
{
    NOT_BUILT("defense");
    return {};
}

bool ai_human_defense_recovery(ai::execution_record&)
{
    NOT_BUILT("defense");
    return {};
}

bool ai_human_defense_protected(const ai::execution_record&, point, point)
{
    NOT_BUILT("defense");
    return {};
}

void ai_human_recognize_cover(ai::execution_record&) { NOT_BUILT("defense"); }

void ai_human_defense_enter(ai::bt_context&, ai::bt_slot&) { NOT_BUILT("defense"); }

// Success ends the action at its first step, where running would hold the tree here.
ai::bt_status ai_human_defense_move(ai::bt_context&, ai::bt_slot&)
{
    NOT_BUILT("defense");
    return ai::bt_status::success;
}

void ai_human_defense_exit(ai::bt_context&, ai::bt_slot&, ai::bt_reason) { NOT_BUILT("defense"); }
