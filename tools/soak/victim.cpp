#include "victim.h"

#include "rehearser.h"
#include "sittings.h"

#include "core/files.h"
#include "core/log.h"
#include "core/text.h"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <cstring>

namespace {

constexpr std::string_view fuse_is_lit = "The fuse is lit";

struct stage_row {
    stage which;
    double share;            // of the kills
    double percent_in_save;  // these wait for the next save
};
// clang-format off
constexpr stage_row stages[] = {
    {stage::stash,     10, 40},
    {stage::trader,    30, 50},
    {stage::departure, 10, 50},
    {stage::raid,      25,  0},
    {stage::result,    25, 50},
};
// clang-format on

// From the stage's first promise to the first one of a later stage, or to the end.
int some_frame_of(stage wanted, const std::string& script, random_source& dice)
{
    int first = 0, last = 0;
    for (const std::string& line : split(script, "\n")) {
        const std::size_t said = line.find(" say ");
        if (said == std::string::npos)
            continue;
        last = std::stoi(line);
        const std::optional<promise> made = promise::from_line(line.substr(said + std::strlen(" say ")));
        if (made && made->now > wanted)
            break;
        if (made && made->now == wanted && first == 0)
            first = last;
    }
    return int(dice.whole(first, last));
}

[[noreturn]] void become_the_program(const std::filesystem::path& home, int log)
{
    prctl(PR_SET_PDEATHSIG, SIGKILL);  // it would play on for ever
    dup2(log, STDERR_FILENO);
    setenv("XDG_DATA_HOME", home.c_str(), 1);
    setenv("MORVAST_SCRIPT", (home / "script").c_str(), 1);
    setenv("MORVAST_HEADLESS", "recorded", 1);
    execl(MORVAST_PROGRAM, MORVAST_PROGRAM, nullptr);
    _exit(127);
}

// A line that the kill cut short is none.
std::optional<std::string> next_line(std::FILE* from)
{
    std::string line;
    for (int letter = 0; (letter = std::fgetc(from)) != EOF; line += char(letter))
        if (letter == '\n')
            return line;
    return std::nullopt;
}

}

last_words play_and_kill(const std::string& script, const std::filesystem::path& home, std::uint32_t seed)
{
    // A save takes from a tenth of a millisecond to several, by the disk; so every order of magnitude gets its share.
    constexpr double shortest_delay = 10, longest_delay = 3000;  // microseconds
    random_source dice(seed);
    const stage_row& target = *dice.pick_weighted(stages, &stage_row::share);
    const bool waits_for_a_save = dice.chance(target.percent_in_save);
    const double delay = shortest_delay * std::pow(longest_delay / shortest_delay, dice.unit());
    const std::string fuse = join_text({some_frame_of(target.which, script, dice), " say ", fuse_is_lit, "\n"});

    int ends[2];
    if (!write_file(home / "script", script + fuse) || pipe(ends) != 0)
        trace_error("The script could not be handed over");
    const pid_t program = fork();
    if (program < 0)
        trace_error("The program could not be started");
    if (program == 0)
        become_the_program(home, ends[1]);
    close(ends[1]);

    last_words heard;
    std::FILE* const log = fdopen(ends[0], "r");
    bool lit = false, killed = false;
    while (const std::optional<std::string> line = next_line(log)) {
        lit = lit || *line == fuse_is_lit;
        if (!killed && (*line == end_of_round || (lit && (!waits_for_a_save || line->starts_with("DB: Saving"))))) {
            usleep(useconds_t(delay));
            killed = kill(program, SIGKILL) == 0;
        }
        const std::optional<promise> made = promise::from_line(*line);
        if (made && heard.made.outcomes.empty())
            heard.log.clear();
        if (made)
            heard.made = *made;
        else
            heard.log.push_back(*line);
    }
    std::fclose(log);
    int status = 0;
    waitpid(program, &status, 0);
    if (!killed || !WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL)
        trace_error(
            "The program did not wait to be killed: ", how_it_ended(status), ". ", heard.log.empty() ? "" : heard.log.back());
    return heard;
}
