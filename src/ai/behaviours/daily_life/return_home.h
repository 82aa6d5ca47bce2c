#pragma once
// "return_assignment" and "idle": when all is over, the NPC goes back to its post, and waits there.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

bool ai_human_at_home(const ai::execution_record& e);
bool ai_human_should_return(const ai::execution_record& e);

void ai_human_return_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_return(ai::execution_record& e, ai::bt_slot& slot);

ai::bt_status ai_human_wait(ai::execution_record& e, ai::bt_slot& slot);
