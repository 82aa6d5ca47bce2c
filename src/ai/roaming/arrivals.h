#pragma once
// Brings new groups in from the edges of the map while the raid goes on, singly or in clusters.

#include "ai/roaming/state.h"

void ai_roaming_arrivals_setup(ai::roaming_room_state& state);  // plans them by the raid's preset and character
void ai_roaming_arrivals_step(ai::roaming_room_state& state);   // makes one NPC at most
