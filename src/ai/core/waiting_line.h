#pragma once
// Shares one of the room's budgets fairly. NPCs step in the same order in every frame, so the first would always be served and
// the last of a big fight never. An NPC that finds the budget spent joins a line instead, and each frame keeps a share back for
// those that have waited longest.

#include "core/value.h"

#include <vector>

namespace ai {

class waiting_line {
public:
    void begin_frame(int budget);

    // True when the NPC may have one of the `left` units. If not, it joins the line to wait for `share` units. It leaves the
    // line when these have been kept back for it, or after a frame in which it was refused nothing.
    bool admits(instance_id npc, int left, int share);

private:
    struct waiter {
        instance_id npc;
        int share = 0;        // the units that it still waits for
        int kept = 0;         // how many of them are kept back for it in this frame
        bool refused = true;  // in this frame it asked for a unit in vain, perhaps after it got some
    };

    std::vector<waiter> line_;  // the longest wait first
    int kept_ = 0;              // units kept back for those that have yet to ask in this frame
};

}
