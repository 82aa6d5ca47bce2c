#pragma once
// "assignment": an NPC that is sent after somebody runs to that target's true place. This ends when the NPC arrives, sees its
// contact or finds no way, and after 15 s at the latest.

#include "ai/behaviours/daily_life/home.h"
#include "ai/tree/behaviour_tree.h"
#include "engine/world/instance.h"

class npc;

namespace ai {

enum class order_kind { none, forced_hunt };

struct order_record {
    order_kind kind = order_kind::none;
    handle<> target = {};
    double until = 0, refresh_at = 0;
    point goal = {};
};

}

bool ai_assignments_pending(const ai::execution_record& e);
void ai_assignments_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_assignments_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_assignments_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
