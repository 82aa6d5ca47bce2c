#pragma once
// "hit_reaction": after a moment of surprise, an NPC that can't answer a hit runs out of the shooter's line of fire.

#include "ai/core/bridge.h"
#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

void ai_human_hit_schedule(ai::execution_record& e, const ai::hostile_event& event, double age);
bool ai_human_hit_step(ai::execution_record& e);  // true when a reaction is due, and needs a decision
bool ai_human_hit_due(const ai::execution_record& e);

// "panic" has an enter of its own, and shares the rest.
void ai_human_hit_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_hit_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_hit_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
