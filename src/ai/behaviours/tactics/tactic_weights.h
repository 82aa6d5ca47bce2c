#pragma once
// The weights by which a tactic is drawn. Each tactic has a weight of its own, which is scaled by what the NPC knows.

#include "ai/behaviours/tactics/situation.h"
#include "ai/behaviours/tactics/tactics.h"

#include <optional>

namespace ai {

struct execution_record;

struct tactic_weights {
    tactic_table of;
    // Holding and intercepting are both ways to wait, so they share the weight of "hold_angle" and are told apart by a second
    // draw.
    double interception_share = 0;
    std::string_view reason;  // empty when nothing notable has shaped them

    double total() const;
    // Returns the tactic at `share` of the total, from 0 to below 1. There is none
    // when rounding puts the share beyond the last tactic.
    std::optional<tactic> at(double share) const;
};

}

// The record keeps what is found out for them: where a grenade would go, and how much cover there is around the NPC.
ai::tactic_weights ai_human_tactic_weights(ai::execution_record& e, const ai::situation& facts);
