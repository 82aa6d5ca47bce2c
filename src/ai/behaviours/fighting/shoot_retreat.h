#pragma once
// "shoot_retreat": a marksman fires a few shots and then regains the distance.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

bool ai_human_can_shoot_retreat(const ai::execution_record& e);

void ai_human_shoot_retreat_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_shoot_retreat_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_shoot_retreat_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
