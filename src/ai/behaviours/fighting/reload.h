#pragma once
// "reload": near the enemy an NPC first makes for cover, or at least backs off, and reloads on the way.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
}

bool ai_human_need_reload(const ai::execution_record& e);

void ai_human_reload_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_reload(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_reload_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);

// Chooses the first phase. An action that has called it may run `ai_human_reload` as a part of its own update.
void ai_human_reload_prepare(ai::execution_record& e, ai::bt_slot& slot);
