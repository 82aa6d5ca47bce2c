#pragma once
// Chooses which of the usable places a search returns, and the way there.

#include "ai/spatial/request.h"

constexpr double path_samples[] = {0.25, 0.5, 0.75, 1};  // the parts of a way at which its exposure is judged

// Returns the length of the way, plus a penalty for every sample that the threat sees or that is near a team-mate.
double ai_spatial_path_cost(const ai::spatial_request& request, const path& way);
// False when the way to a new angle leads too near to the threat. All other kinds pass.
bool ai_spatial_angle_path_safe(const ai::spatial_request& request, const path& way);

double ai_spatial_option_score(const ai::spatial_request& request, const ai::spatial_result& result);
// Draws one of the best options, so that the same fight does not always go the same way.
const ai::spatial_result& ai_spatial_choose_option(ai::execution_record& execution, const ai::spatial_request& request);
double ai_spatial_approach_score(
    const ai::spatial_request& request, const std::vector<ai::approach_neighbor>& neighbors, point place);

void ai_spatial_transfer_begin(ai::spatial_request& request, const ai::spatial_result& result);
// Goes on looking for a cheaper way. Returns the name of the budget that ran out, or nothing when `best` is final.
std::optional<std::string_view> ai_spatial_transfer_query(ai::execution_record& execution, ai::spatial_request& request);
