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

    // Whether the NPC may have one of the `left` units. If not, it waits for `share` of them, for as long as it asks in every
    // frame.
    bool admits(instance_id npc, int left, int share);

private:
    struct waiter {
        instance_id npc;
        int share = 0;        // that it is still owed
        int kept = 0;         // for it in this frame
        bool refused = true;  // in this frame
    };

    std::vector<waiter> line_;  // the longest wait first
    int kept_ = 0;              // for those that have yet to ask in this frame
};

}
