// Calls the functions for mods with missing, wrong and absurd arguments, and plays on. Run it in content/:
//
//     mod_sweep calls ROUNDS [SEED] [PREFIX...]   all functions, or those whose names begin so; a seed a round
//     mod_sweep objects                           creates every object that scripts may create, in the hub and on a raid
//
// Each round is a process of its own. When one fails or hangs, its last steps are shown, and all of them are kept in a file.

#include "jobs.h"
#include "sweeper.h"

#include "core/log.h"
#include "core/text.h"
#include "engine/world/kinds.h"

#include <unistd.h>

#include <deque>
#include <filesystem>
#include <fstream>
#include <iostream>

namespace {

constexpr unsigned seconds_of_patience = 60;  // for one call or one step of play

void show_last_steps(const std::string& file)
{
    constexpr std::size_t shown = 3;
    std::deque<std::string> last;
    std::ifstream steps(file);
    for (std::string line; std::getline(steps, line);) {
        last.push_back(line);
        if (last.size() > shown)
            last.pop_front();
    }
    for (const std::string& line : last)
        std::cout << "    " << line << "\n";
    std::cout << "    all steps: " << file << std::endl;
}

bool run_apart(const std::string& name, const std::function<void(sweep_orders)>& round)
{
    const std::string file =
        (std::filesystem::temp_directory_path() / ("mod_sweep_" + std::to_string(getpid()) + "_" + name + ".txt")).string();
    job sweep([&] {
        std::ofstream steps(file);
        const auto tell = [&](const std::string& step) {
            steps << step << std::endl;
            expect_progress(seconds_of_patience);
        };
        round({.tell = tell});
    });
    const std::string fault = sweep.fault();
    say(name + ": " + (fault.empty() ? "sound" : fault));
    if (fault.empty())
        std::filesystem::remove(file);
    else
        show_last_steps(file);
    return fault.empty();
}

bool sweep_calls(int rounds, int first_seed, std::span<const std::string> prefixes)
{
    bool sound = true;
    for (int seed = first_seed; seed < first_seed + rounds; ++seed)
        sound &= run_apart("seed_" + std::to_string(seed), [&](sweep_orders orders) {
            orders.seed = std::uint32_t(seed);
            sweeper sweep(functions_for_mods(prefixes), orders);
            sweep.run();
            std::cout << "Never accepted: " << join(sweep.calls().never_accepted(), " ") << std::endl;
        });
    return sound;
}

int count_kinds()
{
    const running_game game;
    return kind_count();
}

bool sweep_objects()
{
    constexpr int kinds_of_a_round = 100;
    const int kinds = count_kinds();
    bool sound = true;
    for (int first = 0; first < kinds; first += kinds_of_a_round)
        for (const bool on_raid : {false, true})
            sound &= run_apart((on_raid ? "raid_" : "hub_") + std::to_string(first), [&](sweep_orders orders) {
                std::cout << sweeper({}, orders).create_objects(on_raid, first, kinds_of_a_round) << std::flush;
            });
    return sound;
}

}

int main(int count, char** given)
{
    const std::vector<std::string> words(given + 1, given + count);
    if (words.size() == 1 && words[0] == "objects")
        return sweep_objects() ? 0 : 1;
    if (words.size() >= 2 && words[0] == "calls") {
        const int seed = words.size() > 2 ? std::stoi(words[2]) : 1;
        return sweep_calls(std::stoi(words[1]), seed, std::span(words).subspan(std::min<std::size_t>(3, words.size()))) ? 0 : 1;
    }
    std::cerr << "mod_sweep calls ROUNDS [SEED] [PREFIX...]\nmod_sweep objects\n";
    return 2;
}
