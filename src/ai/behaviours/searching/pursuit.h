#pragma once
// Decides whether an NPC goes after a contact that it has lost. In the action
// "hold_position" it first stands and aims for a moment.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

bool ai_human_pursuit_allowed(ai::execution_record& e);          // decided by chance at the first call for each contact
bool ai_human_pursuit_refused(const ai::execution_record& e);    // true when the NPC has decided against it
bool ai_human_pursuit_committed(const ai::execution_record& e);  // true while it makes for a contact that it can't fight yet

void ai_human_lost_contact_step(ai::execution_record& e);

bool ai_human_should_hold(const ai::execution_record& e);
ai::bt_status ai_human_hold(ai::execution_record& e, ai::bt_slot& slot);
