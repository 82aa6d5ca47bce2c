#pragma once
// How long each step of building took for the latest map; debug mode shows it, also back in the hub.

#include <string_view>
#include <vector>

namespace worldgen {

struct step_time {
    std::string_view step;
    double milliseconds;
};

const std::vector<step_time>& step_times();  // in the order of building; empty before the first raid

}
