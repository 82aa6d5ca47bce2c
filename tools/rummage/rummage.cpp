// rummage [ACTIONS] [SEED], run in content/: see rummager.h. Every 10,000 actions are a new game with the next seed, in a process
// of its own; AUTOPILOT_JOBS limits the cores.

#include "jobs.h"
#include "rummager.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr int actions_a_game = 10'000;

// All the games write what they did into one file.
std::map<std::string, int> add_up(std::FILE* results)
{
    std::map<std::string, int> total;
    char outcome[100];
    std::rewind(results);
    for (int times = 0; std::fscanf(results, "%d %99[^\n]", &times, outcome) == 2;)
        total[outcome] += times;
    return total;
}

}

int main(int count, char** words)
{
    const int actions = count > 1 ? std::atoi(words[1]) : 200'000, first_seed = count > 2 ? std::atoi(words[2]) : 1;
    std::FILE* const results = std::tmpfile();
    const auto play = [&](int game) {
        expect_progress();
        rummager player(std::uint32_t(first_seed + game));
        const std::string fault = player.run(std::min(actions_a_game, actions - game * actions_a_game));
        for (const auto& [outcome, times] : player.done)
            std::fprintf(results, "%d %s\n", times, outcome.c_str());
        if (!fault.empty())
            trace_error(fault);
    };
    const auto tell = [&](int game, const std::string& fault) { say(join_text({"Seed ", first_seed + game, ": ", fault})); };
    const bool sound = run_jobs((actions + actions_a_game - 1) / actions_a_game, jobs_wanted(), play, tell);
    for (const auto& [outcome, times] : add_up(results))
        say(join_text({outcome, ": ", times}));
    say(join_text({actions, " actions. ", sound ? "Nothing was created or lost." : "The books don't balance."}));
    return sound ? 0 : 1;
}
