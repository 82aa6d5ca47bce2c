#pragma once
// The weights of the drawn tactics: each tactic's own, scaled by what the NPC knows.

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
    // The tactic that a share of 0 to below 1 of the total falls on; none when rounding leaves it beyond the last.
    std::optional<tactic> at(double share) const;
};

}

ai::tactic_weights ai_human_tactic_weights(ai::execution_record& e, const ai::situation& facts);
