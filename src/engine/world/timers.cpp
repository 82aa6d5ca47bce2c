#include "engine/world/timers.h"

#include "engine/world/frame.h"
#include "engine/world/world_parts.h"

#include <algorithm>
#include <queue>
#include <tuple>

namespace {
constexpr double longest_wait = 1e9;  // frames: half a year

struct due_timer {
    std::int64_t frame;
    std::uint64_t id;
    int number;
    friend bool operator>(const due_timer& a, const due_timer& b)
    {
        return std::tie(a.frame, a.id, a.number) > std::tie(b.frame, b.id, b.number);
    }
};

// All timers in the order in which they fire, so that those that wait cost nothing. A timer that was stopped or set again stays
// here until its frame comes. It is dropped then, because the instance no longer has this frame in `due`.
std::priority_queue<due_timer, std::vector<due_timer>, std::greater<>> waiting;

// The frame whose timer phase comes next.
std::int64_t next_frame() { return static_cast<std::int64_t>(frame_number()) + timers_have_run(); }
}

void instance::set_timer(int number, double frames)
{
    if (number < 0 || number >= timers_per_instance)
        trace_error("There is no timer ", number, ".");
    if (has_gone())
        return;
    if (!core_.timers)
        core_.timers = std::make_unique<instance_timers>();
    const double wait = frames > 1 ? std::min(round_up(frames), longest_wait) : 1;
    const std::int64_t due = static_cast<std::int64_t>(frame_number()) + static_cast<std::int64_t>(wait);
    core_.timers->due[number] = is_asleep() ? due - next_frame() : due;
    if (!is_asleep())
        waiting.push({due, core_.id.id, number});
}

void instance::stop_timer(int number)
{
    if (core_.timers && number >= 0 && number < timers_per_instance)
        core_.timers->due[number] = instance_timers::idle;
}

int instance::timer_left(int number) const
{
    if (!core_.timers || number < 0 || number >= timers_per_instance || core_.timers->due[number] == instance_timers::idle)
        return -1;
    const std::int64_t due = core_.timers->due[number] + (is_asleep() ? next_frame() : 0);
    return static_cast<int>(due - static_cast<std::int64_t>(frame_number()));
}

void run_due_timers()
{
    const auto now = static_cast<std::int64_t>(frame_number());
    while (!waiting.empty() && waiting.top().frame <= now) {
        const due_timer timer = waiting.top();
        waiting.pop();
        instance* i = find_instance(instance_id{timer.id});
        if (!i || !i->is_active() || core_of(*i).timers->due[timer.number] != timer.frame)
            continue;
        core_of(*i).timers->due[timer.number] = instance_timers::idle;
        i->on_timer(timer.number);
    }
}

void stop_timers_of(instance& i)
{
    for (std::int64_t& due : core_of(i).timers->due)
        if (due != instance_timers::idle)
            due = std::max<std::int64_t>(due - next_frame(), 0);  // due in this very phase, it fires after waking
}

void start_timers_of(instance& i)
{
    auto& due = core_of(i).timers->due;
    for (int number = 0; number < timers_per_instance; ++number)
        if (due[number] != instance_timers::idle) {
            due[number] += next_frame();
            waiting.push({due[number], i.id().id, number});
        }
}

void forget_timers() { waiting = {}; }
