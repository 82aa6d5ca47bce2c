#pragma once
// The position search finds a place that serves a purpose and to which the NPC can walk. It draws on the budgets of the frame,
// so an action asks again in every frame while the answer is deferred, and then claims what was found (claims.h).

#include "ai/spatial/request.h"

// Searches with the contact focus as the threat.
ai::spatial_result ai_spatial_query(ai::execution_record& execution, ai::query_kind kind, ai::bt_token token);
// When the focus is the knowledge itself, the answer holds only until its next revision.
ai::spatial_result ai_spatial_query(
    ai::execution_record& execution, ai::query_kind kind, ai::bt_token token, const ai::contact& focus);
ai::spatial_result ai_spatial_query(
    ai::execution_record& execution, ai::query_kind kind, ai::bt_token token, const ai::threat_point& threat);

void ai_spatial_destroy(ai::execution_record& execution);  // gives up the claim, the request and the path

// Returns the anchor in the combat record, which is made anew when it is stale or on `reset`. Null when the profile doesn't use
// anchors, or when the threat or the NPC's knowledge of its enemy isn't valid.
const ai::approach_anchor* ai_spatial_approach_remember(
    ai::execution_record& execution, const ai::threat_point& threat, bool reset = false);
