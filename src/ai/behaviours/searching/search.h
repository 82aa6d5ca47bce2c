#pragma once
// "search": look round the place where the contact was lost, until it is time to forget it.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

bool ai_human_can_search(const ai::execution_record& e);

void ai_human_search_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_search(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_search_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
