#pragma once
// The round of a group: it walks, waits for its stragglers, rests and sets out again; after a fight it gathers.

#include "ai/roaming/state.h"

void ai_roaming_check_next_group(ai::roaming_room_state& state);  // one in each step, in turn
