// watch_traffic [MINUTES] [MAP] [SEED], run in content/: half an hour on each map that has roaming groups, or on one. It prints
// what the groups did, and fails on anything that traffic_watch.h calls a fault.

#include "traffic_watch.h"

#include "ai/roaming/roaming_start.h"

#include <iostream>

int main(int count, char** words)
{
    const auto number = [&](int place, int otherwise) { return place < count ? std::atoi(words[place]) : otherwise; };
    bool sound = true;
    traffic_watch watch;
    for (const area_id area : all_maps) {
        const bool is_wanted = number(2, 0) == 0 || number(2, 0) == static_cast<int>(area);
        if (!is_wanted || area == area_id::power_plant || area == area_id::prologue)
            continue;
        watch.enter(area, static_cast<std::uint32_t>(number(3, 1)));
        watch.tour(number(1, 30));
        std::cout << "== " << ai_roaming_map_name(area) << "\n" << watch.report() << std::endl;
        for (const std::string& fault : std::exchange(watch.faults, {})) {
            std::cout << "FAULT: " << fault << std::endl;
            sound = false;
        }
    }
    return sound ? 0 : 1;
}
