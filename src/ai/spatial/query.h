#pragma once
// The position search: which place serves a purpose, and can the NPC walk there? It draws on the budgets of the frame, so an
// action asks again in every frame while the answer is deferred, and then claims what was found (claims.h).

#include "ai/spatial/request.h"

// Against the contact focus.
ai::spatial_result ai_spatial_query(ai::execution_record& execution, ai::query_kind kind, ai::bt_token token);
// When the focus is the knowledge itself, the answer holds only until its next revision.
ai::spatial_result ai_spatial_query(
    ai::execution_record& execution, ai::query_kind kind, ai::bt_token token, const ai::contact& focus);
ai::spatial_result ai_spatial_query(
    ai::execution_record& execution, ai::query_kind kind, ai::bt_token token, const ai::threat_point& threat);

void ai_spatial_destroy(ai::execution_record& execution);  // gives up the claim, the request and the path

// The anchor in the combat record, renewed when it is stale or on `reset`. Null when the profile keeps none.
const ai::approach_anchor* ai_spatial_approach_remember(
    ai::execution_record& execution, const ai::threat_point& threat, bool reset = false);
