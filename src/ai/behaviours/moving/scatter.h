#pragma once
// "scatter": people who stand bunched spread out when a fight begins, and now and then again, as an adaptation move. The
// untrained may panic instead.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

void ai_human_scatter_step(ai::execution_record& e);
void ai_human_scatter_schedule_repeat(ai::execution_record& e);
bool ai_human_can_scatter(const ai::execution_record& e);
bool ai_human_panics(const ai::execution_record& e);

void ai_human_scatter_enter(ai::execution_record& e, ai::bt_slot& slot);
