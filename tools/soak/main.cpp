// The long runs that show the game to be sound (docs/soak.md). Run it in content/:
//
//     soak raids COUNT [SEED] [MAP]    whole rounds of the autopilot, on all maps in turn unless MAP gives a number
//     soak random FRAMES [SEED]        keys and buttons at random
//     soak kills COUNT [SEED]          SIGKILL at the stash, the trader, the departure, on raids and on the result screen
//
// AUTOPILOT_JOBS limits the cores. The last line names the seed with which the next piece begins.

#include "endurance.h"
#include "jobs.h"
#include "kills.h"

#include "core/log.h"

#include <algorithm>
#include <iostream>

namespace {

constexpr int raids_a_sitting = 25, kills_a_sitting = 20, frames_a_seed = 200'000;

int run(sitting all, int seeds_a_sitting, const std::function<void(sitting)>& play)
{
    const int sound = play_sittings(all, seeds_a_sitting, jobs_wanted(), play);
    say(join_text({sound, " of ", all.seeds, " seeds were sound. The next is ", double(all.first_seed) + all.seeds, "."}));
    return sound == all.seeds ? 0 : 1;
}

}

int main(int count, char** words)
{
    const auto number = [&](int position, int otherwise) { return position < count ? std::atoi(words[position]) : otherwise; };
    const int size = number(2, 0);
    const std::string mode = size > 0 ? words[1] : "";
    const auto seed = std::uint32_t(number(3, 1));
    if (mode == "raids") {
        const auto map = count > 4 ? std::optional(area_id(number(4, 1))) : std::nullopt;
        return run({seed, size}, raids_a_sitting, [&](sitting part) { play_raids(part, map); });
    }
    if (mode == "random")
        return run({seed, (size - 1) / frames_a_seed + 1}, 1, [&](sitting part) {
            const int before = int(part.first_seed - seed) * frames_a_seed;
            play_at_random(part.first_seed, std::min(frames_a_seed, size - before));
        });
    if (mode == "kills")
        return run({seed, size}, kills_a_sitting, [](sitting part) { kill_again_and_again(part); });
    std::cerr << "soak raids COUNT [SEED] [MAP] | random FRAMES [SEED] | kills COUNT [SEED]\n";
    return 2;
}
