#pragma once
// Work that takes several frames. Jobs run one at a time, in order. One with `async_allowed` starts at once and lets the job
// behind it run in the same frames.

#include "core/value.h"

#include <functional>

struct callback_job {
    std::function<void(callback_job&)> start;
    std::function<bool(callback_job&)> step;  // once a frame; true when the job is done
    std::function<void(callback_job&)> complete;
    bool async_allowed = false;
    ref<record> variables = make_ref<record>();  // for the job's own use
    bool started = false;
};

void callback(callback_job job);
void callback_process();  // every frame
