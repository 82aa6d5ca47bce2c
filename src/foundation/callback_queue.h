#pragma once
// Work that takes several frames. Jobs run one at a time, in order; those that allow it run beside them.

#include "core/value.h"

#include <functional>

struct callback_job {
    std::function<void(callback_job&)> start;
    std::function<bool(callback_job&)> step;  // once a frame; true when the job is done
    std::function<void(callback_job&)> complete;
    bool async_allowed = false;
    ref<record> variables = make_ref<record>();  // the job's own
    bool started = false;
};

void callback(callback_job job);
void callback_process();  // every frame
