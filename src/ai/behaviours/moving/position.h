#pragma once
// "position" carries out three tactics: "cover" hides, "push" comes closer, "reposition" finds another spot to fire from.

#include "ai/behaviours/tactics/situation.h"
#include "ai/tree/behaviour_tree.h"

double ai_human_cover_weight(const ai::execution_record& e, const ai::situation& facts);
double ai_human_push_weight(const ai::execution_record& e, const ai::situation& facts);
double ai_human_reposition_weight(const ai::execution_record& e, const ai::situation& facts);

void ai_human_position_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_position(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_position_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);

void ai_human_push_callout(ai::execution_record& e);
