#pragma once
// An NPC claims the place that its search has found, so that the searches of others keep away from it. On the way there it
// checks the place in every frame.

#include "ai/spatial/request.h"

namespace ai {

struct claim {
    handle<npc> owner;
    bt_token token = no_token;
    point place;
    double separation = default_separation;
    int expires = 0;  // a frame; put off whenever the owner finds the place still good, or only busy
};

enum class place_status : std::uint8_t { valid, waiting, busy, invalid };

}

// An NPC holds one claim at most. A refusal leaves the earlier claim and the pending request alone.
bool ai_spatial_claim(ai::execution_record& execution, const ai::spatial_result& result, ai::bt_token token);
void ai_spatial_release(ai::execution_record& execution);  // gives up the claim and the pending request

const ai::claim* ai_spatial_claim_of(const ai::execution_record& execution);  // null without one, or when it has lapsed
bool ai_spatial_claim_free(const ai::execution_record& execution, point place, double separation = ai::default_separation);

// Tells whether a place that was found is still good. It never returns `waiting`. With
// `cover_check` it tests the cover to which a peek returns.
ai::place_status ai_spatial_status(
    const ai::execution_record& execution, const ai::spatial_result& result, bool cover_check = false);
inline bool ai_spatial_validate(ai::execution_record& execution, const ai::spatial_result& result, bool cover_check = false)
{
    return ai_spatial_status(execution, result, cover_check) == ai::place_status::valid;
}
// The same, but the NPC stops and waits a moment for a busy place to clear.
ai::place_status ai_spatial_progress(
    ai::execution_record& execution, ai::bt_slot& slot, const ai::spatial_result& result, bool cover_check = false);

// For an NPC on its way to the place in the slot's result. When the tracking clue says that the target is somewhere else, this
// searches for a new place, over several frames if need be, and sends the NPC there instead. An action does this only once.
// True in the frame in which the NPC turns to the new place.
bool ai_spatial_tracking_correct(ai::execution_record& execution, ai::bt_slot& slot, ai::query_kind kind, bool run,
    double min_seconds, double extra_seconds = 0);
