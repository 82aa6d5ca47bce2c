#pragma once
// The moments that are good for going round: the player is busy with a mate, a mate keeps firing, or nothing has happened for
// long.

#include "ai/behaviours/tactics/combat_memory.h"

class npc;

namespace ai {

struct maneuver_record {
    handle<> target = {};
    double progress_at = 0;  // the last sighting, shot or move
    point place = {};        // a move counts from here
    int chosen_step = -1;
    bool stalled = false;
    double bonus = 0;  // on the weight of a relocation
    relocation_reason reason = relocation_reason::none;
    handle<npc> ally = {};
    int wait_frame = 0;  // until then a mate's relocation goes first
};

}

void ai_human_maneuver_choose(ai::execution_record& e);                   // at the start of a decision
ai::relocation_reason ai_human_maneuver_reason(ai::execution_record& e);  // what was chosen, if it still holds
