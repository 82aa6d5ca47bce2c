#pragma once
// Badly wounded members leave their group and walk to the nearest exit. They are
// removed from the map while the player can't see them.

#include "ai/roaming/state.h"

void ai_roaming_member_depart(ai::roaming_room_state& state, const ai::member_ref& member);  // after it was taken from its group
void ai_roaming_departures_step(ai::roaming_room_state& state);
