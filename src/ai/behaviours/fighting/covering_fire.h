#pragma once
// "covering_fire": a short burst at the contact, or near where it was, while a mate reloads or advances.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

// Brings up to date what decides about it: the pressure, and how long the NPC itself has been in the player's view.
bool ai_human_can_covering(ai::execution_record& e);

void ai_human_covering_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_covering_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_covering_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
