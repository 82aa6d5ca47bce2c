#pragma once
// The rules of each kind of search: where its candidates lie, what they must offer, and how long the way may be.

#include "ai/spatial/request.h"

namespace ai {

enum class answer_mode : std::uint8_t {
    direct,   // the first usable candidate
    refined,  // the same, by the safest way
    pooled    // one of the best of five, by the safest way
};

struct query_rules {
    std::string_view name;
    int limit;  // of candidates; see ai_spatial_candidate_limit
    point (*candidate)(spatial_request& request, int index);
    answer_mode answer = answer_mode::direct;
    bool hidden = false;          // the place must stay out of the threat's sight while the NPC goes there
    bool draws_side = false;      // left or right first, by chance
    bool avoids_patches = false;  // avoids places that the NPC has given up a moment ago
};
const query_rules& rules_of(query_kind kind);

}

int ai_spatial_candidate_limit(const ai::spatial_request& request);
double ai_spatial_separation(const ai::spatial_request& request);  // the least distance from the claims of others, in px

// Tests the candidate that was made last, the one before the request's cursor. For an interception this also sets the request's
// watch point.
bool ai_spatial_candidate_valid(ai::execution_record& execution, ai::spatial_request& request, point place);
bool ai_spatial_path_valid(const ai::spatial_request& request, const path& way);

constexpr int retreat_fan_size = 28;  // a retreat goes through its fan twice: for a hidden place, then for any
