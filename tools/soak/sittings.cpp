#include "sittings.h"

#include "core/log.h"
#include "engine/world/frame.h"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <iostream>
#include <map>

namespace {

constexpr int fault_was_told = 3;  // an exit code

void tell_fault(sitting part, const std::string& what)
{
    say(join_text({"FAULT in the sitting from seed ", double(part.first_seed), ": ", what}));
}

[[noreturn]] void sit(sitting part, const std::function<void(sitting)>& play)
{
    prctl(PR_SET_PDEATHSIG, SIGKILL);  // a run that is ended leaves nothing playing
    setenv("MORVAST_SEED", std::to_string(part.first_seed).c_str(), 1);
    expect_progress();
    try {
        play(part);
    } catch (const std::exception& fault) {
        tell_fault(part, fault.what());
        _exit(fault_was_told);
    }
    _exit(0);
}

}

int play_sittings(sitting all, int seeds_a_sitting, int jobs, const std::function<void(sitting)>& play)
{
    std::map<pid_t, sitting> running;
    int begun = 0, sound = 0;
    while (begun < all.seeds || !running.empty()) {
        if (begun < all.seeds && std::ssize(running) < jobs) {
            const sitting part{all.first_seed + std::uint32_t(begun), std::min(seeds_a_sitting, all.seeds - begun)};
            begun += part.seeds;
            std::cout.flush();
            const pid_t child = fork();
            if (child == 0)
                sit(part, play);
            if (child < 0)
                tell_fault(part, "it could not be started");
            else
                running[child] = part;
            continue;
        }
        int status = 0;
        const auto ended = running.extract(wait(&status));
        if (ended && status == 0)
            sound += ended.mapped().seeds;
        else if (ended && !(WIFEXITED(status) && WEXITSTATUS(status) == fault_was_told))
            tell_fault(ended.mapped(), how_it_ended(status));
    }
    return sound;
}

void expect_progress(unsigned within_seconds) { alarm(within_seconds); }

std::string how_it_ended(int wait_status)
{
    if (!WIFSIGNALED(wait_status))
        return join_text({"it ended with the code ", WEXITSTATUS(wait_status)});
    return WTERMSIG(wait_status) == SIGALRM ? "it hung" : std::string("it crashed: ") + strsignal(WTERMSIG(wait_status));
}

void say(const std::string& line) { std::cout << line + "\n" << std::flush; }

void draw_now_and_then()
{
    constexpr int frames_between_pictures = 13;  // a prime, so that it falls in step with no animation
    every_frame([] { set_drawing(frame_number() % frames_between_pictures == 0); });
}
