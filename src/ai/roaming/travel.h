#pragma once
// Keeps the groups moving. A group walks, waits for its stragglers, rests and sets out again. After a fight it gathers.

#include "ai/roaming/state.h"

void ai_roaming_check_next_group(ai::roaming_room_state& state);  // one in each step, in turn
