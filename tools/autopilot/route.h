#pragma once
// Ways for the local player's own body, through doorways too, and round anomalies where there is room.

#include "core/geometry.h"
#include "core/value.h"

#include <functional>
#include <optional>
#include <vector>

struct waypoint {
    point place;
    instance_id doorway = {};  // to be used there; the next waypoint lies beyond it
};

// To the first place that `has_arrived` accepts, which should lie near `goal`. None when there is no way, or none was found
// after looking at so many places.
std::optional<std::vector<waypoint>> find_route(
    point goal, const std::function<bool(point)>& has_arrived, int most_places, const std::vector<point>& avoided);
