#pragma once
// Finds the moments that are good for going round the player: the player is busy with a
// mate, a mate keeps firing, or nothing has happened for long.

#include "ai/behaviours/tactics/combat_memory.h"

class npc;

namespace ai {

struct maneuver_record {
    handle<> target = {};
    double progress_at = 0;  // the last sighting, shot or move
    point place = {};        // where the NPC was then; a move is measured from here
    int chosen_step = -1;
    bool stalled = false;
    double bonus = 0;  // raises the weight of a relocation
    relocation_reason reason = relocation_reason::none;
    handle<npc> ally = {};
    int wait_frame = 0;  // until then a mate's relocation goes first
};

}

void ai_human_maneuver_choose(ai::execution_record& e);                         // called at the start of each choice of a tactic
ai::relocation_reason ai_human_maneuver_reason(const ai::execution_record& e);  // the reason that was chosen, if it still holds
