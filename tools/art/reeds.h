#pragma once
// Plants with long blades that stand in deep water.

#include "canvas.h"

#include <vector>

namespace reeds {

struct clump {
    double x, foot, half, tall;
};

// The far clumps come first. The wind leans all of them the same way, and each stands on its head below its foot, so that nobody
// takes them for land. Some blades end in plumes, if they have any.
void stand_in_water(canvas& c, const std::vector<clump>& clumps, const ramp& blades, const ramp* plumes = nullptr);

}
