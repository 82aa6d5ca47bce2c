#pragma once
// The badly wounded limp to the nearest exit, and are taken off the map where the player can't see it.

#include "ai/roaming/state.h"

void ai_roaming_member_depart(ai::roaming_room_state& state, const ai::member_ref& member);  // after it was taken from its group
void ai_roaming_departures_step(ai::roaming_room_state& state);
