#pragma once
// "peek_reposition": after peeks that found nothing to fire at, try another spot. It goes on as an adaptation move.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

bool ai_human_can_peek_reposition(const ai::execution_record& e);

void ai_human_peek_reposition_enter(ai::execution_record& e, ai::bt_slot& slot);
