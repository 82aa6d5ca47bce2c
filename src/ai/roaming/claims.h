#pragma once
// An NPC that kills a person claims the body: it warns the player off, walks over and loots the body.
// A claim ends when that is done, when the player opens the body in spite of the warning, when its
// time is up, or when its owner is gone and there is no heir.

#include "ai/roaming/looting.h"
#include "ai/roaming/state.h"

namespace ai {

// The progress of the present owner. An heir begins anew.
struct claim_progress {
    std::optional<int> owner_warning_end_step, warning_said_step;
    bool owner_warning_done = false;
    std::optional<int> loot_started_step;
    bool looting_line_said = false;
    loot_plan plan;
    std::size_t loot_taken_count = 0;
    double loot_seconds_per_item = 0;
    int next_move_step = 0;
};

struct roaming_claim : claim_progress {
    handle<container> body;
    point place;
    roaming_group* group = nullptr;  // null when the first owner was in none
    faction_id owner_faction = "";
    member_ref owner_member;
    bool warned = false;  // the player has tried to open the body
    int next_say_step = 0, expires_step = 0;
};

}

bool ai_roaming_claims_enabled();
bool ai_roaming_claim_create(container& body, npc& claimer);  // false when it is claimed already, or that NPC can't own one
// Claims the recent bodies round the group's destination.
void ai_roaming_group_scavenge_bodies(ai::roaming_room_state& state, ai::roaming_group& group);
void ai_roaming_claims_step(ai::roaming_room_state& state);

std::string_view ai_roaming_loot_profile_key(const npc& looter);  // the name of its rules for looting
