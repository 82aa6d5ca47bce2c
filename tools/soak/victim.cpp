#include "victim.h"

#include "jobs.h"
#include "rehearser.h"

#include "core/files.h"
#include "core/log.h"
#include "core/text.h"
#include "foundation/save_files.h"

#include <fcntl.h>
#include <sys/inotify.h>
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
    dup2(log, STDERR_FILENO);
    setenv("XDG_DATA_HOME", home.c_str(), 1);
    setenv("MORVAST_SCRIPT", (home / "script").c_str(), 1);
    setenv("MORVAST_HEADLESS", "recorded", 1);
    execl(MORVAST_PROGRAM, MORVAST_PROGRAM, nullptr);
    _exit(127);
}

struct file_event {
    const char* folder;
    std::uint32_t what;
};
// clang-format off
constexpr file_event steps_of_a_save[] = {
    {"backup", IN_CREATE},    // the old state has got a second name
    {"",       IN_CREATE},    // the new file is empty
    {"",       IN_MODIFY},    // it is written
    {"",       IN_MOVED_TO},  // it has replaced the old one
    {"backup", IN_DELETE},    // the backups are moving on
    {"backup", IN_MOVED_TO},  // the save is complete, and the frame is not
};
// clang-format on

// A save is over before this process could wake up, so the system sends the signal itself.
void kill_at(file_event event, int inotify, pid_t program)
{
    if (fcntl(inotify, F_SETOWN, program) != 0 || fcntl(inotify, F_SETSIG, SIGKILL) != 0 || fcntl(inotify, F_SETFL, O_ASYNC) != 0
        || inotify_add_watch(inotify, db_path(event.folder).c_str(), event.what) < 0)
        trace_error("The saves can't be watched");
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
    constexpr double longest_delay = 1000;  // microseconds
    random_source dice(seed);
    const stage_row& target = *dice.pick_weighted(stages, &stage_row::share);
    const bool waits_for_a_save = dice.chance(target.percent_in_save);
    const std::string fuse = join_text({some_frame_of(target.which, script, dice), " say ", fuse_is_lit, "\n"});

    int ends[2];
    if (!write_file(home / "script", script + fuse) || pipe(ends) != 0)
        trace_error("The script could not be handed over");
    job program([&] { become_the_program(home, ends[1]); });
    close(ends[1]);

    last_words heard;
    std::FILE* const log = fdopen(ends[0], "r");
    const int wire = inotify_init();
    bool lit = false;
    while (const std::optional<std::string> line = next_line(log)) {
        lit = lit || *line == fuse_is_lit || *line == end_of_round;
        if (*line == fuse_is_lit && waits_for_a_save) {
            kill_at(*dice.pick(steps_of_a_save), wire, program.id());
        } else if (*line == fuse_is_lit || *line == end_of_round) {
            usleep(useconds_t(dice.real(longest_delay)));
            program.kill();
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
    close(wire);
    if (const std::string end = program.fault(); !lit || end != job::killed)
        trace_error("The program did not wait to be killed: ", end, ". ", heard.log.empty() ? "" : heard.log.back());
    return heard;
}
