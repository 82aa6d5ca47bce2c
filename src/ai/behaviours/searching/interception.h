#pragma once
// "interception": step to a spot from which the NPC sees where the contact may come out again, and wait there.

#include "ai/behaviours/tactics/situation.h"
#include "ai/tree/behaviour_tree.h"

bool ai_human_can_intercept(const ai::execution_record& e);
double ai_human_interception_weight(const ai::execution_record& e, const ai::situation& facts);

void ai_human_intercept_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_intercept(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_intercept_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
