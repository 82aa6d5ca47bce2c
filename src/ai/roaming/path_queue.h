#pragma once
// Roaming NPCs wait here for the search of their long ways. One way is searched in a step, and only when the fighters have not
// used up the frame's searches.

#include "ai/roaming/state.h"

// Sends all members but those who own a claim. They go at `speed_multiplier` times
// their alerted speed, or at their usual pace when it is 0.
void ai_roaming_group_send_to(ai::roaming_room_state& state, ai::roaming_group& group, point to, double speed_multiplier = 0);
void ai_roaming_member_send_to(ai::roaming_room_state& state, const ai::member_ref& member, point to, double speed = 0);
// True while a walk on which the member was sent alone waits for its search.
bool ai_roaming_departure_path_pending(const ai::roaming_room_state& state, const ai::member_ref& member);

void ai_roaming_serve_path_queue(ai::roaming_room_state& state);
bool ai_roaming_give_route(const ai::roaming_member& member, point to);  // searches at once; also true when it is there already
bool ai_roaming_npc_has_finished_route(const npc& who);

void ai_roaming_group_rest(const ai::roaming_room_state& state, ai::roaming_group& group, double seconds);
constexpr double roaming_retry_seconds = 5;  // for a group that has nowhere to go, or nobody to send
