#pragma once
// "chase": one leg towards where the contact was lost. It also carries out the tactic "advance".

#include "ai/behaviours/tactics/situation.h"
#include "ai/tree/behaviour_tree.h"

bool ai_human_can_chase(const ai::execution_record& e);
double ai_human_advance_weight(const ai::execution_record& e, const ai::situation& facts);

void ai_human_chase_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_chase(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_chase_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
