#pragma once
// "suppression_cover": an NPC that stands in the open while bullets keep passing close runs for cover, as an adaptation move.

#include "ai/core/bridge.h"
#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

void ai_human_near_miss(ai::execution_record& e, const ai::hostile_event& event, double age);
bool ai_human_can_suppress(const ai::execution_record& e);

void ai_human_suppression_enter(ai::execution_record& e, ai::bt_slot& slot);
