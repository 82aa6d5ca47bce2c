/*
 * Drives the game loop: step_frame runs one frame's phases in a fixed order, and run_frames
 * repeats it and sleeps between frames. Both share frame_loop, which holds the settings, the
 * registered tasks and the timings. The time spent on drawing goes back to the pace keeper, which
 * has a say in whether the next frame is drawn.
 */
#include "engine/world/frame.h"

#include "core/clock.h"
#include "engine/space/space.h"
#include "engine/system/devices.h"
#include "engine/system/scripted_run.h"
#include "engine/system/window.h"
#include "engine/world/depth_pictures.h"
#include "engine/world/instance.h"
#include "engine/world/pace.h"
#include "engine/world/rooms.h"
#include "engine/world/world_parts.h"

#include <algorithm>
#include <chrono>
#include <thread>
#include <utility>

namespace {
struct frame_task {
    frame_function id;
    std::function<void()> body;
};

struct {
    std::uint64_t frame = 0;
    // False only from the start of a frame until just before its due timers run.
    bool timers_have_run = true;
    bool drawing = true, seen = true;
    pace::span drawing_took{};
    int frames_to_hide = 0;
    double rate = frames_a_second;
    frame_function last_task = 0;
    std::vector<frame_task> tasks;
    frame_profile profile{};
} frame_loop;

// The index and the copied body matter: a push_back may move the vector, and a task that stops
// itself clears the stored function while it runs. A task added during the pass still runs in it.
void run_tasks()
{
    // A task may add and stop others while it runs.
    for (std::size_t at = 0; at < frame_loop.tasks.size(); ++at)
        if (const auto body = frame_loop.tasks[at].body)
            body();
    // Stopped tasks go only after the loop, as erasing earlier would shift the indices.
    std::erase_if(frame_loop.tasks, [](const frame_task& task) { return !task.body; });
}

// Notes how long each phase of the frame took.
class phase_clock {
public:
    // Each phase begins where the last one ended, so no time is lost between them. The profile has
    // nine places, so a frame must call this nine times; a new phase needs a larger array.
    pace::span ended(const char* phase)
    {
        const auto now = pace::clock::now();
        const pace::span took = now - std::exchange(last_, now);
        frame_loop.profile[next_++] = {phase, std::chrono::duration<double, std::milli>(took).count()};
        return took;
    }

private:
    pace::clock::time_point last_ = pace::clock::now();
    std::size_t next_ = 0;
};

void run_handlers(handler phase, void (instance::*body)())
{
    each_in_phase(static_cast<int>(phase), [body](instance& i) { (i.*body)(); });
}
}

std::uint64_t frame_number() { return frame_loop.frame; }
bool timers_have_run() { return frame_loop.timers_have_run; }
void set_drawing(bool on) { frame_loop.drawing = on; }
void hide_frames(int count) { frame_loop.frames_to_hide = count; }
// The floor of 1 keeps the division 1 / rate in run_frames finite.
void set_frame_rate(double steps_a_second) { frame_loop.rate = std::max(1.0, steps_a_second); }
const frame_profile& last_frame_profile() { return frame_loop.profile; }
double frame_rate() { return frame_loop.rate; }

frame_function every_frame(std::function<void()> body)
{
    // Ids start at 1 and go on rising after start_up_world clears the list, so an old id can't
    // stop a newer task.
    frame_loop.tasks.push_back({++frame_loop.last_task, std::move(body)});
    return frame_loop.last_task;
}

void stop_every_frame(frame_function which)
{
    // Only empties the body, because run_tasks may be walking the list. A task stopped before its
    // turn is skipped.
    for (frame_task& task : frame_loop.tasks)
        if (task.id == which)
            task.body = nullptr;
}

void step_frame()
{
    phase_clock phases;
    ++frame_loop.frame;
    frame_loop.timers_have_run = false;
    start_device_frame();
    // Comes before the tasks, so a move made by a task counts as movement of this frame.
    note_previous_positions();
    run_tasks();
    phases.ended("start");

    run_handlers(handler::begin_step, &instance::on_begin_step);
    phases.ended("begin_step");
    frame_loop.timers_have_run = true;
    run_due_timers();
    phases.ended("timers");
    run_handlers(handler::step, &instance::on_step);
    phases.ended("step");
    run_motion();
    phases.ended("motion");
    run_collisions();
    phases.ended("collision");
    run_handlers(handler::end_step, &instance::on_end_step);
    phases.ended("end_step");
    // The screens of a room that ends may be closed already.
    const bool hidden = room_change_waits() || frame_loop.frames_to_hide > 0 || !frame_loop.seen;
    // Lowered after `hidden` is worked out: hide_frames(2) during a step hides this frame and the
    // next.
    frame_loop.frames_to_hide = std::max(0, frame_loop.frames_to_hide - 1);
    if (frame_loop.drawing && !hidden && window_size().y > 0)
        draw_frame();
    frame_loop.drawing_took = phases.ended("draw");

    step_depth_pictures();
    advance_animations();
    // Follows the animations, whose end handlers may still destroy instances.
    free_destroyed();
    change_room();
    phases.ended("end");
}

void run_frames()
{
    scripted_run script;
    pace keeper(pace::clock::now());
    while (!game_has_ended()) {
        // Whoever lets the game run as fast as it can wants to see how fast it draws.
        frame_loop.seen = keeper.shows_next() || frame_loop.rate > frames_a_second;
        step_frame();
        script.frame_is_over();
        if (window_mode() != display_mode::window)
            continue;  // nobody watches
        // The length of one frame: a rate of 100 gives 10 ms.
        const auto frame = std::chrono::duration_cast<pace::span>(std::chrono::duration<double>(1 / frame_loop.rate));
        std::this_thread::sleep_until(keeper.next(pace::clock::now(), frame_loop.drawing_took, frame));
    }
}

// The frame number, the rate and the drawing switch keep their values.
void start_up_world()
{
    clean_up_instances(true);
    free_destroyed();
    forget_timers();
    leave_rooms();
    frame_loop.tasks.clear();
}

void shut_down_world()
{
    run_handlers(handler::game_end, &instance::on_game_end);
    start_up_world();
}
