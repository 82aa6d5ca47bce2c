#pragma once
// "peek": wait behind cover, step out, fire a short burst or only look, and step back.

#include "ai/behaviours/tactics/situation.h"
#include "ai/tree/behaviour_tree.h"

double ai_human_peek_weight(const ai::execution_record& e, const ai::situation& facts);
bool ai_human_peeks_failed(const ai::execution_record& e);  // true after so many failures in a row that this spot is no good

void ai_human_peek_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_peek(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_peek_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
