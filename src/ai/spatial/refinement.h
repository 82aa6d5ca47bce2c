#pragma once
// Which of the usable places a search hands out, and by which way.

#include "ai/spatial/request.h"

constexpr double path_samples[] = {0.25, 0.5, 0.75, 1};  // the parts of a way at which its exposure is judged

// The length, and more for every sample in the threat's sight or beside a team-mate.
double ai_spatial_path_cost(const ai::spatial_request& request, const path& way);
bool ai_spatial_angle_path_safe(const ai::spatial_request& request, const path& way);  // a new angle is not sought by closing in

double ai_spatial_option_score(const ai::spatial_request& request, const ai::spatial_result& result);
// One of the best by chance, so that the same fight does not always go the same way.
const ai::spatial_result& ai_spatial_choose_option(ai::execution_record& execution, const ai::spatial_request& request);
double ai_spatial_approach_score(
    const ai::spatial_request& request, const std::vector<ai::approach_neighbor>& neighbors, point place);

void ai_spatial_transfer_begin(ai::spatial_request& request, const ai::spatial_result& result);
// Goes on looking for a cheaper way. Answers the budget that stopped it, or nothing when `best` is final.
std::optional<std::string_view> ai_spatial_transfer_query(ai::execution_record& execution, ai::spatial_request& request);
