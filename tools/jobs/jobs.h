#pragma once
// Work in processes of its own: a program holds one game, and a crash or a hang then costs no more than one job.

#include <functional>
#include <string>
#include <string_view>

#include <sys/types.h>

class job {
public:
    explicit job(const std::function<void()>& work);  // it begins at once, and ends with this process at the latest
    job(job&& other) noexcept;
    ~job();

    pid_t id() const { return id_; }
    void kill();

    // Waits for the end. Empty when the work returned, otherwise what it threw, or how the process ended.
    std::string fault();

    static constexpr std::string_view killed = "it was killed";

private:
    pid_t id_;
    int last_words_;  // a pipe
};

// Calls `work` with 0 to `count` - 1, each in a job. `tell` hears here of each that failed. True when none did.
bool run_jobs(int count, int at_a_time, const std::function<void(int)>& work,
    const std::function<void(int, const std::string& fault)>& tell);

int jobs_wanted();  // as many as there are cores, or as AUTOPILOT_JOBS says

// A job that doesn't call this again in time counts as hung, and is ended.
void expect_progress(unsigned within_seconds = 600);

void say(const std::string& line);  // whole, whatever the other jobs print
