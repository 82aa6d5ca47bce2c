#pragma once
// A way round the threat in two or three legs, to a place on another side that sees it. It is planned within the budgets of the
// frame, like a position search.

#include "ai/spatial/request.h"

namespace ai {

struct route_plan {
    spatial_request request;
    query_status status = query_status::deferred;
    double speed = 0;        // px a frame
    double seconds = 0;      // how long the way should take
    double max_seconds = 0;  // how long it may take at most

    // The attempt that is being tested. The one that passes is the route.
    int cursor = 0;
    std::vector<point> points = {};
    std::vector<spatial_result> results = {};  // one for each leg; its `expires` must be renewed before it is claimed
    std::size_t leg = 0;
    bool checked = false;  // the leg's end has passed its tests
    double length = 0;
};

}

ai::route_plan ai_spatial_route_create(
    ai::execution_record& execution, ai::bt_token token, const ai::threat_point& threat, double speed);
ai::query_status ai_spatial_route_query(ai::execution_record& execution, ai::route_plan& plan);
// True when the path keeps as far from the threat as the route has to.
bool ai_spatial_route_safe(const ai::execution_record& execution, const path& way, const ai::spatial_request& request);
