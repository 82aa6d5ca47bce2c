/*
 * Keeps the jobs in order and moves them on once per call of callback_process. An ordinary job
 * spends one call on its start and is stepped from the next, holding back those behind it until it
 * ends.
 */
#include "foundation/callback_queue.h"
#include "core/lifetime.h"

#include <memory>
#include <vector>

namespace {

run_state<std::vector<std::shared_ptr<callback_job>>> jobs;

void start(callback_job& job)
{
    job.started = true;
    if (job.start)
        job.start(job);
}

// Runs the job's step. True when the job has ended.
bool step(callback_job& job)
{
    if (!job.step(job))
        return false;
    if (job.complete)
        job.complete(job);
    return true;
}

}

void callback(callback_job job)
{
    jobs->push_back(std::make_shared<callback_job>(std::move(job)));
    // Holds the job by itself, since its start may add jobs and so move the list's elements.
    const auto added = jobs->back();
    if (added->async_allowed)
        start(*added);
}

void callback_process()
{
    if (jobs->empty())
        return;
    for (const auto& job : std::vector(*jobs)) {  // a copy: jobs may add others
        const bool waits = !job->async_allowed && !job->started;
        if (waits)
            start(*job);
        else if (step(*job))
            std::erase(*jobs, job);
        if (!job->async_allowed)
            return;
    }
}
