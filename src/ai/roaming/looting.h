#pragma once
// Carries out plans for looting: on a body, entry by entry, or on the loser of a fight off screen, at once. What is taken goes
// into the looter's bag, so the player finds it there.

#include "ai/roaming/loot_plan.h"

class container;

namespace ai {

// The equipment that the loser's body will not have.
struct stripped_equipment {
    bool weapon = false, armor = false, backpack = false;
};

}

ai::loot_plan ai_loot_body_plan(
    npc& who, const container& body, const ai::roaming_loot_config& config, std::string_view profile_key);
bool ai_loot_body_take(
    npc& who, const container& body, const ai::loot_plan_entry& entry);  // false when it has gone, or the bag is full

ai::stripped_equipment ai_loot_take_from_npc(
    npc& winner, npc& loser, const ai::roaming_loot_config& config, std::string_view profile_key);
