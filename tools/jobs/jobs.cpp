/*
 * Runs work in forked child processes and reports how each one ended. The child sends the text of
 * an exception through a pipe and leaves with a code other than 0; the parent waits for it, then
 * reads the pipe or describes the signal. run_jobs keeps a limited number of such children going
 * and collects them as they end. The id in a job doubles as its state: 0 means there is no child
 * left to wait for and no pipe to close.
 */
#include "jobs.h"

#include "core/log.h"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <iostream>
#include <map>
#include <thread>
#include <utility>

namespace {

constexpr std::size_t longest_last_words = 4096;  // a pipe takes as many bytes without a reader

// Needed before fork, or the child would inherit unwritten text and print it a second time, and
// before _exit, which flushes nothing.
void flush_output()
{
    std::cout.flush();
    std::fflush(nullptr);
}

// The child's whole life. The kernel kills it when its parent dies. It ends with 0 after success,
// 1 when the exception's text went into the pipe, 2 when that write failed; fault() takes anything
// but 0 as a failure.
[[noreturn]] void run_and_exit(const std::function<void()>& work, int last_words)
{
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    int code = 0;
    try {
        work();
    } catch (const std::exception& fault) {
        const std::string_view what = std::string_view(fault.what()).substr(0, longest_last_words);
        code = write(last_words, what.data(), what.size()) >= 0 ? 1 : 2;
    }
    flush_output();
    // Unlike exit, this runs no exit handlers and no destructors of statics, which the child
    // merely copied from its parent.
    _exit(code);
}

std::string describe_end(int wait_status)
{
    if (!WIFSIGNALED(wait_status))
        return join_text({"it ended with the code ", WEXITSTATUS(wait_status)});
    switch (const int signal = WTERMSIG(wait_status)) {
    case SIGKILL: return std::string(job::killed);
    case SIGALRM: return "it hung";
    default: return std::string("it crashed: ") + strsignal(signal);
    }
}

}

job::job(const std::function<void()>& work)
{
    int ends[2];
    if (pipe(ends) != 0)
        trace_error("A job got no pipe");
    flush_output();
    id_ = fork();
    if (id_ == 0) {
        close(ends[0]);
        run_and_exit(work, ends[1]);
    }
    // With the parent's writing end closed, a read from an empty pipe finds the end of the file
    // once the child is gone, instead of waiting.
    close(ends[1]);
    last_words_ = ends[0];
    if (id_ < 0) {
        close(last_words_);
        trace_error("A job could not be started");
    }
}

// The 0 left in `other` makes its destructor return at once, so the child isn't killed and the
// pipe isn't closed twice.
job::job(job&& other) noexcept : id_(std::exchange(other.id_, 0)), last_words_(other.last_words_) {}

job::~job()
{
    if (id_ == 0)
        return;
    // fault() is called for its side effects: it reaps the killed child and closes the pipe.
    kill();
    fault();
}

void job::kill()
{
    // An id of 0 would send the signal to the whole process group.
    if (id_ > 0)
        ::kill(id_, SIGKILL);
}

std::string job::fault()
{
    int status = 0;
    // Call this once for a job. Setting the id to 0 tells the destructor that nothing is left to
    // do.
    waitpid(std::exchange(id_, 0), &status, 0);
    std::string what(longest_last_words, '\0');
    // Reading after the end can't block the child, since its text was cut to a length the pipe
    // holds.
    const ssize_t length = status == 0 || WIFSIGNALED(status) ? 0 : read(last_words_, what.data(), what.size());
    close(last_words_);
    if (status == 0)
        return "";
    what.resize(std::size_t(std::max<ssize_t>(0, length)));
    return what.empty() ? describe_end(status) : what;
}

// Starts jobs while there is room, otherwise waits for one to end. `at_a_time` must be at least 1,
// or there would be nothing to wait for.
bool run_jobs(int count, int at_a_time, const std::function<void(int)>& work,
    const std::function<void(int, const std::string& fault)>& tell)
{
    struct numbered_job {
        int number;
        job process;
    };
    std::map<pid_t, numbered_job> running;
    bool sound = true;
    for (int begun = 0; begun < count || !running.empty();) {
        if (begun < count && std::ssize(running) < at_a_time) {
            // The reference to `begun` is harmless: fork happens inside the constructor, so the
            // child has its own copy from before the increment below.
            job next([&] { work(begun); });
            // Read before the move, which sets the id in `next` to 0.
            const pid_t id = next.id();
            running.emplace(id, numbered_job{begun++, std::move(next)});
            continue;
        }
        siginfo_t ended{};
        // WNOWAIT leaves the ended child in place for the waitpid in fault(). P_ALL sees other
        // children too, so the caller must have none.
        waitid(P_ALL, 0, &ended, WEXITED | WNOWAIT);
        auto found = running.extract(ended.si_pid);
        if (!found)
            trace_error("A process ended that is none of the jobs");
        if (const std::string fault = found.mapped().process.fault(); !fault.empty()) {
            tell(found.mapped().number, fault);
            sound = false;
        }
    }
    return sound;
}

int jobs_wanted()
{
    const char* const wanted = std::getenv("AUTOPILOT_JOBS");
    // atoi gives 0 for text that is no number, and hardware_concurrency may give 0 when it can't
    // tell; either becomes 1.
    return std::max(1, wanted ? std::atoi(wanted) : int(std::thread::hardware_concurrency()));
}

// Each call replaces the alarm before it. When it runs out, SIGALRM ends the process, which
// describe_end calls a hang.
void expect_progress(unsigned within_seconds) { alarm(within_seconds); }

void say(const std::string& line) { std::cout << line + "\n" << std::flush; }
