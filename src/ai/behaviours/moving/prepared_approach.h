#pragma once
// "prepare_advance" runs before every move towards the contact: a grenade at isolated cover first, then a look at the magazine.
// A preparation that threw or reloaded asks for a new choice instead of going on.

#include "ai/tree/behaviour_tree.h"

namespace ai {
struct execution_record;
struct profile_config;
}

bool ai_human_magazine_ready(const ai::execution_record& e);  // true when there are enough rounds for an advance
int ai_human_rounds_for_advance(const ai::profile_config& config, int capacity, bool supported);

void ai_human_prepare_enter(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_prepare_optional_enter(ai::execution_record& e, ai::bt_slot& slot);  // prepares only a move that closes in
ai::bt_status ai_human_prepare_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_prepare_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
