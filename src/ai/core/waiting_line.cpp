#include "ai/core/waiting_line.h"

#include <algorithm>
#include <utility>

void ai::waiting_line::begin_frame(int budget)
{
    std::erase_if(line_, [](const waiter& entry) { return !entry.refused; });
    kept_ = 0;
    for (waiter& entry : line_) {
        entry.refused = false;
        entry.kept = std::min(entry.share, budget - kept_);
        kept_ += entry.kept;
    }
}

bool ai::waiting_line::admits(instance_id npc, int left, int share)
{
    // An NPC makes all its requests of a frame in one go, so the units kept for it can be released at the first of them. What
    // it doesn't take is free for the next NPC.
    auto own = std::ranges::find(line_, npc, &waiter::npc);
    if (own != line_.end()) {
        kept_ -= own->kept;
        own->share -= std::exchange(own->kept, 0);
        if (own->share == 0) {
            line_.erase(own);
            own = line_.end();
        }
    }
    if (left > kept_)
        return true;
    if (own == line_.end())
        line_.push_back({npc, share});
    else
        own->refused = true;
    return false;
}
