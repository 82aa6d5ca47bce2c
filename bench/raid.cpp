// What a frame of a raid by the autopilot costs the processor: logic, and everything that is drawn, as calls and not as pixels.

#include "autopilot.h"
#include "measure.h"

#include "core/text.h"
#include "engine/world/frame.h"

#include <numeric>

namespace {

struct raid_times {
    std::vector<double> frames;  // in order of length
    frame_profile phases{};

    // Needs sorted frames, at least one of them, and a share from 0 to 1. The index is rounded
    // down: of 1001 frames, 0.99 picks number 990 and 1 the longest.
    double at(double share) const { return frames[std::size_t(share * double(frames.size() - 1))]; }
};

raid_times time_raid(autopilot& pilot, area_id area)
{
    raid_times times;
    pilot.depart(area, 1);
    // Adds the last frame's phases to the running sums and keeps their total as that frame's
    // length. It writes to the local times by reference, so it has to be stopped before this
    // function returns; stopping it before the way home also keeps that out of the figures.
    const frame_function watch = every_frame([&] {
        double whole = 0;
        for (std::size_t i = 0; i < times.phases.size(); ++i) {
            const phase_time& phase = last_frame_profile()[i];
            times.phases[i] = {phase.name, times.phases[i].milliseconds + phase.milliseconds};
            whole += phase.milliseconds;
        }
        times.frames.push_back(whole);
    });
    pilot.play_raid({.containers = 6, .long_way = true, .hardy = true});
    stop_every_frame(watch);
    pilot.come_home();
    std::ranges::sort(times.frames);
    return times;
}

}

int main()
{
    begin_benchmark();
    autopilot pilot;
    const raid_times forest = time_raid(pilot, area_id::forest);
    print_figure("raid.frame", forest.at(0.5), "ms");
    print_figure("raid.frame.p99", forest.at(0.99), "ms");
    print_figure("raid.frame.worst", forest.at(1), "ms");
    const double total = std::accumulate(forest.frames.begin(), forest.frames.end(), 0.0);
    // The total is made of the same phases, so the shares add up to 100%.
    for (const phase_time& phase : forest.phases)
        print_figure(("raid.share." + replace_all(phase.name, " ", "_")).c_str(), 100 * phase.milliseconds / total, "%");
    pilot.run_errands();
    print_figure("raid.city.frame", time_raid(pilot, area_id::city).at(0.5), "ms");
}
