#pragma once
// The long ways of roaming NPCs. One is searched in a step, and only with what the fighters have left of the frame's searches.

#include "ai/roaming/state.h"

// Members who own a claim stay behind. Without a multiplier, which is of the alerted speed, they walk at their ease.
void ai_roaming_group_send_to(ai::roaming_room_state& state, ai::roaming_group& group, point to, double speed_multiplier = 0);
void ai_roaming_member_send_to(ai::roaming_room_state& state, const ai::member_ref& member, point to, double speed = 0);
bool ai_roaming_departure_path_pending(const ai::roaming_room_state& state, const ai::member_ref& member);  // any of its own

void ai_roaming_serve_path_queue(ai::roaming_room_state& state);
bool ai_roaming_give_route(const ai::roaming_member& member, point to);  // at once; true also when it is there already
bool ai_roaming_npc_has_finished_route(const npc& who);

void ai_roaming_group_rest(const ai::roaming_room_state& state, ai::roaming_group& group, double seconds);
constexpr double roaming_retry_seconds = 5;  // for a group that has nowhere to go, or nobody to send
