// From the start of the program to the first picture of the menu, without the video and without anybody who looks at it. Frames
// that are done early last as long as a player would see them.

#include "game/boot/boot.h"
#include "core/files.h"
#include "core/log.h"
#include "engine/system/devices.h"
#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "engine/world/instance.h"
#include "game/boot/start_up.h"
#include "measure.h"
#include "world/location.h"

#include <cstdlib>
#include <string>

namespace {

// Takes the game through its start stage by stage under a clock, adds the stages up to one total
// and lists the slowest dozen. Each call of timed runs a piece of work, appends a named entry to
// times and returns the length for the sum. The window comes first, then the devices, the
// platform, the start-up steps, and frames until the menu is there, with one more for its picture.
struct step_time {
    std::string name;
    double milliseconds;
};
std::vector<step_time> times;

template <typename Work> double timed(const std::string& name, Work work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    const double took = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    times.push_back({name, took});
    return took;
}

// Without a logo_screen the cast yields null, and the frame counts as the way into the menu.
std::string phase_now()
{
    const auto* boot = dynamic_cast<const logo_screen*>(first(kind_by_name("logo_screen")));
    return boot ? std::string("boot: ") + boot->phase_name() : "into the menu";
}

}

int main()
{
    constexpr double frame = 1000.0 / 60;
    begin_benchmark();
    const char* saves = std::getenv("XDG_DATA_HOME");
    set_file_root(file_root::save, std::string(saves ? saves : "/tmp") + "/boot/");

    double total = timed("window", [] { open_window({.mode = display_mode::headless}); });
    total += timed("devices", [] { start_up_devices(sound_output::card); });
    total += timed("platform", [] { platform_start_up(); });
    for (const start_up_step& step : start_up_steps())
        total += timed(step.name, step.body);
    // The phase is read before each step, so a frame is booked under the phase in which it began.
    // The total takes at least 16.7 ms a frame: one of 4 ms adds 16.7, one of 30 adds 30. The list
    // keeps the 4.
    for (std::string now = phase_now(); !is_in_menu(); now = phase_now())
        total += std::max(frame, timed(now, step_frame));
    total += std::max(frame, timed("first picture of the menu", step_frame));
    print_figure("boot", total, "ms");

    std::ranges::stable_sort(times, std::greater(), &step_time::milliseconds);
    for (std::size_t i = 0; i < 12 && i < times.size(); ++i)
        std::printf("  %7.1f ms  %s\n", times[i].milliseconds, times[i].name.c_str());
    shut_down_game();
    shut_down_devices();
    close_window();
}
