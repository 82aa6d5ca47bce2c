#pragma once
// The timers of one instance, as the engine keeps them.

#include "engine/world/instance.h"

#include <array>
#include <cstdint>
#include <limits>

struct instance_timers {
    static constexpr std::int64_t idle = std::numeric_limits<std::int64_t>::min();
    // The frame in which each timer fires. While the instance sleeps, the number of timer phases until then.
    std::array<std::int64_t, timers_per_instance> due;
    instance_timers() { due.fill(idle); }
};
