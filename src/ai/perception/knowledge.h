#pragma once
// All news of an enemy comes in here, and every contact ends here. Some earlier contacts are kept, to be taken up again.

#include "ai/perception/contact.h"

class npc;

namespace ai {

struct execution_record;

enum class forget_reason : std::uint8_t {
    // After these the NPC falls back on an earlier contact.
    observed_dead,
    invalid_target,
    memory_expired,
    search_complete,
    investigation_complete,
    // After these it knows of no enemy.
    hub,
    target_destroyed,
    culled,
    resumed_after_gap,
    count
};
std::string_view name_of(forget_reason reason);

}

// Sets up `execution.perception`, and returns the empty knowledge for the caller to store.
ai::knowledge_record ai_perception_create(ai::execution_record& execution);
int ai_perception_interval(const ai::execution_record& execution);  // steps between two looks for new enemies

// Takes in news of an enemy. False, and nothing changes, when the news is older than the contact or makes no sense, or when it
// would change the target again too soon.
bool ai_perception_observe(ai::execution_record& execution, handle<> target, point place, ai::contact_source source,
    double observed_at, double uncertainty = 0);
void ai_perception_forget(ai::execution_record& execution, ai::forget_reason reason);

// True when the NPC counts `other` as an enemy. Hit points play no part, so that a dead enemy can stay the contact until the NPC
// sees that it is dead. Null and sleeping instances never count.
bool ai_perception_hostile(const npc& self, const instance* other);
inline bool ai_perception_hostile(const npc& self, handle<> other) { return ai_perception_hostile(self, other.active()); }

void ai_perception_previous_remove(ai::execution_record& execution, handle<> target);
bool ai_perception_resume_previous(ai::execution_record& execution);  // true when an earlier contact was taken back

// True when the time for a search has begun, and is over.
bool ai_perception_search_over(const ai::execution_record& execution);
double ai_perception_memory_seconds(const ai::execution_record& execution);  // how long an unseen contact is kept
