#pragma once
// An NPC without a mate beside it judges ten times a second how near the threat is and whether a wall screens it, and falls back
// when that is the better choice.

#include "ai/behaviours/tactics/situation.h"
#include "ai/tree/behaviour_tree.h"
#include "engine/world/instance.h"

#include <string_view>

namespace ai {

struct execution_record;

enum class defense_mode { none, watch, fight, retreat, cover, count };

struct defense_record {
    handle<> target;
    double unsupported_at = -1;  // below 0 while a mate supports it
    double next_probe = 0, checked_at = -1000;
    defense_mode mode = defense_mode::none;
    bool is_protected = false;  // a wall stands close by, towards the threat
    bool close = false;         // the threat is nearer than is comfortable
    std::string_view reason = "initial";
};

}

void ai_human_defense_step(ai::execution_record& e);
// True when the mode has been worked out a moment ago and still applies.
bool ai_human_defense_context(const ai::execution_record& e);
// True when the mode keeps the NPC in the fight although it doesn't see the contact.
bool ai_human_defense_recovery(const ai::execution_record& e);
bool ai_human_defense_protected(const ai::execution_record& e, point place, point threat);
// Makes the place where the NPC stands its cover, if a wall screens it from a contact that is out of sight.
void ai_human_recognize_cover(ai::execution_record& e);

// "defensive_reposition"
double ai_human_defense_weight(const ai::execution_record& e, const ai::situation& facts);
void ai_human_defense_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_human_defense_move(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_defense_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
