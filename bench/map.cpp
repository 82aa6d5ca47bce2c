// What building a map costs: processor time from entering the raid's room until the map waits for the player, the median of five
// seeds. Of a map that was restarted only the last attempt counts.

#include "measure.h"
#include "survey.h"

#include <sys/resource.h>

#include <ctime>

namespace {

double processor_milliseconds() { return 1000.0 * double(std::clock()) / CLOCKS_PER_SEC; }

struct cost {
    double whole = 0, longest_frame = 0;
};

cost cost_of(map_survey& game, area_id area, int seed)
{
    cost spent;
    const auto timed = [&](auto frame) {
        const double start = processor_milliseconds();
        frame();
        const double length = processor_milliseconds() - start;
        spent = {spent.whole + length, std::max(spent.longest_frame, length)};
    };
    timed([&] { game.leave_for(area, seed); });
    for (int state = 0; state < map_generator::waiting_for_player; state = raid_map()->state) {
        timed([&] { game.step(); });
        if (raid_map()->state < state)
            spent = {};
    }
    timed([&] { game.step(); });  // the NPCs search their routes
    return spent;
}

cost median_cost(map_survey& game, area_id area)
{
    std::vector<double> wholes, frames;
    for (int seed = 1; seed <= 5; ++seed) {
        const cost spent = cost_of(game, area, seed);
        wholes.push_back(spent.whole);
        frames.push_back(spent.longest_frame);
    }
    std::ranges::sort(wholes);
    std::ranges::sort(frames);
    return {wholes[2], frames[2]};
}

}

int main()
{
    begin_benchmark();
    map_survey game;
    cost most;
    for (const area_id area : all_maps) {
        const cost spent = median_cost(game, area);
        if (area == area_id::forest)
            print_figure("map.forest", spent.whole, "ms");
        most = {std::max(most.whole, spent.whole), std::max(most.longest_frame, spent.longest_frame)};
    }
    print_figure("map.largest", most.whole, "ms");
    print_figure("map.longest_frame", most.longest_frame, "ms");
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    print_figure("map.memory", double(used.ru_maxrss) / 1024, "MB");
}
