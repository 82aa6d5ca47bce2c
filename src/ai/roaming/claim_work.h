#pragma once
// The work that the living owner of a claim does for it in one step.

#include "ai/roaming/claims.h"

bool ai_roaming_claim_warn_player(ai::roaming_room_state& state, ai::roaming_claim& claim);  // true while it goes on
bool ai_roaming_claim_loot_body(ai::roaming_room_state& state, ai::roaming_claim& claim);    // true when it is done
void ai_roaming_claim_say_warning(const ai::roaming_room_state& state, ai::roaming_claim& claim);
void ai_roaming_claim_turn_on(npc& owner, const instance& thief);
void ai_roaming_claim_end_duty(npc& owner);  // the owner may idle again
