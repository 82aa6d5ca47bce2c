#pragma once
// Lets groups react to gunfire, also when it is far off. Aggressive groups run to a fight that is going on, patient ones wait at
// a distance, and scavengers come when it has gone quiet.

#include "ai/roaming/state.h"

bool ai_roaming_group_consider_noise(ai::roaming_room_state& state, ai::roaming_group& group);  // true when it set out
void ai_roaming_noise_forget_old_spots(ai::roaming_room_state& state);
