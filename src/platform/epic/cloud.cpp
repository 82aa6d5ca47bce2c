/*
 * Queues requests for cloud files and carries them out through the services, with a local staging
 * file between the text of a request and its transfer. A request that passes accept() becomes a
 * queue entry; pump(), which has to be called again and again, picks one that may start and keeps
 * it in pds_active_. The result comes back through the login's await() to answered(), which either
 * puts the entry back for another try or lets conclude() and finish() tell the requester. When no
 * result comes in time, time_out() ends the job and, except for a query, blocks its file for a
 * while.
 */
#include "platform/epic/cloud.h"

#include "core/clock.h"
#include "core/files.h"
#include "core/find.h"

#include <algorithm>
#include <cmath>

namespace epic {

namespace {

constexpr double PDS_TIMEOUT_MS = 60'000;
constexpr double PDS_MIN_INTERVAL_MS = 10'000;
constexpr double PDS_BUSY_RETRY_MS = 2000;
constexpr double PDS_CANCEL_GUARD_MS = 15'000;

std::string staging_folder() { return file_root_path(file_root::save) + "pds/"; }

}

// A refused request is finished here, so the caller only has to return. The staging folder has to
// exist before a transfer is queued.
bool cloud::accept(const cloud_request& request)
{
    if (!login_.may_sync()) {
        request->finish(false, "not logged in");
        return false;
    }
    create_folder(staging_folder());
    return true;
}

cloud::entry cloud::enqueue(const cloud_request& request, operation op)
{
    // The order number stays with the entry when put_back() moves it to the end of the queue, so
    // it tells the order of requests where the position no longer does.
    return pds_queue_.emplace_back(std::make_shared<pds_queue_entry>(pds_queue_entry{request, op, ++arrivals_}));
}

void cloud::exists(const cloud_request& request)
{
    if (accept(request))
        enqueue(request, operation::exists);
}

void cloud::read(const cloud_request& request)
{
    if (accept(request))
        enqueue(request, operation::read)->staging = staging_folder() + "dl_" + request->name;
}

void cloud::write(const cloud_request& request)
{
    if (!accept(request))
        return;
    // Only the last waiting change may take the new text. If a delete was requested after the
    // waiting write, merging would let that delete remove the new text, so a new entry is queued
    // behind it. A write that is already being sent is not in the queue and is not touched either.
    if (const entry waiting = last_change_of(request->name); waiting && waiting->op == operation::write) {
        waiting->req->text = request->text;
        // The merged request is kept, so that finish() can give it the result of the write that
        // carries its text.
        waiting->riders.push_back(request);
        return log(waiting->label(), " coalesced (+", waiting->riders.size(), " riders)");
    }
    const entry job = enqueue(request, operation::write);
    job->staging = staging_folder() + "up_" + request->name;
    // If the last write finished at 50,000 ms, one requested at 53,000 may start at 60,000; one
    // requested at 70,000 has no pause left.
    if (const auto* last = find_in(write_last_, request->name))
        job->not_before = *last + PDS_MIN_INTERVAL_MS;
}

void cloud::remove(const cloud_request& request)
{
    if (!accept(request))
        return;
    // The waiting writes would be undone by the delete, so they are dropped and their requests
    // fail. A write that is already being sent runs to its end first, because pump() starts
    // nothing beside it.
    std::erase_if(pds_queue_, [&](const entry& waiting) {
        if (waiting->op != operation::write || waiting->name() != request->name)
            return false;
        log(waiting->label(), " dropped for a delete");
        // A write that was tried and put back has left its staging file. That is deleted, unless an earlier write is being sent
        // from the same file.
        if (!pds_active_ || pds_active_->staging != waiting->staging)
            delete_file(waiting->staging);
        waiting->req->finish(false, "deleted");
        for (const cloud_request& rider : waiting->riders)
            rider->finish(false, "deleted");
        return true;
    });
    enqueue(request, operation::remove);
}

// Only the pauses are lifted: the entries still start one by one from pump(), and a file in
// cancelling_ stays blocked.
void cloud::flush()
{
    for (const entry& waiting : pds_queue_)
        waiting->not_before = 0;
}

// Among the writes and deletes of a file that still wait, returns the one that was requested last; null when none waits.
cloud::entry cloud::last_change_of(const std::string& name) const
{
    // The order numbers decide, since an entry that was put back stands at the end of the queue
    // although it was requested earlier.
    entry last;
    for (const entry& waiting : pds_queue_) {
        const bool changes = waiting->op == operation::write || waiting->op == operation::remove;
        if (changes && waiting->name() == name && (!last || waiting->order > last->order))
            last = waiting;
    }
    return last;
}

bool cloud::may_start(const pds_queue_entry& waiting) const
{
    // A timed-out transfer of the file may still be under way, which holds back requests of all
    // kinds for it, queries included.
    if (waiting.not_before > milliseconds() || cancelling_.contains(waiting.name()))
        return false;
    if (waiting.op == operation::exists || waiting.op == operation::read)
        return true;
    // A write with order 3 that was put back can stand behind a delete with order 4. The delete
    // finds the lower number and waits, so the two are not swapped.
    return std::ranges::none_of(pds_queue_, [&](const entry& other) {
        const bool changes = other->op == operation::write || other->op == operation::remove;
        return changes && other->name() == waiting.name() && other->order < waiting.order;
    });
}

void cloud::pump()
{
    const double now = milliseconds();
    if (pds_active_) {
        // A copy of the pointer is passed, because finish() clears pds_active_ while it still uses
        // its argument.
        if (now > pds_active_->started + PDS_TIMEOUT_MS)
            time_out(entry(pds_active_));
        return;
    }
    if (pds_queue_.empty())
        return;
    // The loop runs over a copy, because leave_cancelling() erases from the map itself.
    for (const auto& [name, since] : std::map(cancelling_))
        if (now - since >= PDS_CANCEL_GUARD_MS)
            leave_cancelling(name, join_text({PDS_CANCEL_GUARD_MS / 1000, "s elapsed"}));
    const auto due = std::ranges::find_if(pds_queue_, [this](const entry& waiting) { return may_start(*waiting); });
    if (due == pds_queue_.end())
        return;
    // The entry is copied out before the erase, which destroys the queue's own pointer.
    const entry job = *due;
    pds_queue_.erase(due);
    start(job);
}

void cloud::start(const entry& job)
{
    pds_active_ = job;
    job->started = milliseconds();
    job->status.reset();
    const std::string& user = login_.product_user_id();
    // Registers the handler for a request that was taken, or puts the job back for 2 s when the
    // services were busy. The handler holds the job by shared pointer, so a late answer still
    // finds it after the time-out.
    const auto await = [&](request_id identifier, const char* type) {
        if (identifier != busy)
            return login_.await(identifier, type, [this, job](int status, const value&) { answered(job, status); });
        put_back(job, PDS_BUSY_RETRY_MS);
        // Logged once per file until a job of that file finishes, as a busy spell can bring a
        // retry every 2 s.
        if (busy_logged_.insert(job->name()).second)
            log(job->label(), " busy; requeued");
    };
    switch (job->op) {
    case operation::exists: return await(services_.query_file(user, job->name()), query_file_result);
    case operation::read:
        // A leftover from an earlier try must not be taken for the new download.
        delete_file(job->staging);
        return await(services_.read_file(user, job->name(), job->staging), read_file_result);
    case operation::write:
        // The staging file is written anew at each start, so a retry sends the text that was
        // merged in while it waited.
        if (!write_file(job->staging, job->req->text))
            return finish(job, false, "write (staging)");
        return await(services_.write_file(user, job->name(), job->staging), write_file_result);
    case operation::remove: return await(services_.delete_file(user, job->name()), delete_file_result);
    }
}

void cloud::put_back(const entry& job, double wait)
{
    // Clearing the active entry lets pump() start other jobs during the wait.
    pds_active_ = nullptr;
    job->not_before = milliseconds() + wait;
    pds_queue_.push_back(job);
}

void cloud::answered(const entry& job, int status)
{
    // An answer shows that the services are done with the file, so the block ends early. This
    // comes before the check for finished jobs, since it is the late answers that matter here.
    if (job->op != operation::exists)
        leave_cancelling(job->name(), join_text({"completion ", status}));
    if (job->finished)
        return;
    if (status == invalid_auth) {
        login_.auth_heal(job->label());
        // The first invalid-auth answer gives the job one more try after 30 s, by which time the
        // new login should be in place. A second one is concluded as a failure.
        if (!std::exchange(job->auth_retried, true)) {
            put_back(job, login::AUTH_HEAL_DEBOUNCE_MS);
            return log(job->label(), " requeued after InvalidAuth");
        }
    }
    conclude(job, status);
}

void cloud::conclude(const entry& job, int status)
{
    job->status = status;
    // For a query, "not found" is a valid answer, and for a delete it means that nothing is left
    // to do. A read goes on to fail as "missing" below; for a write it is an error like the
    // others.
    if (status != success && (status != not_found || job->op == operation::write))
        return finish(job, false, join_text({job->op == operation::exists ? "query" : job->req->op, " (", status, ")"}));
    if (job->op == operation::exists) {
        job->req->exists = status == success;
    } else if (job->op == operation::read) {
        if (status == not_found)
            return finish(job, false, "missing");
        auto text = read_file(job->staging);
        if (!text)
            return finish(job, false, "read (staging)");
        job->req->text = std::move(*text);
    }
    finish(job, true);
}

// The file stays blocked for a while, so that a new transfer can't overlap the cancelled one, and a late delete can't remove a
// newer upload.
void cloud::time_out(const entry& job)
{
    // Only reads and writes have a staging file, so this tells the transfers, which can be
    // cancelled, from queries and deletes.
    if (!job->staging.empty()) {
        services_.cancel_transfer(job->name());
        log(job->label(), " timeout -> cancel_request");
    }
    if (job->op != operation::exists)
        cancelling_[job->name()] = milliseconds();
    finish(job, false, "timeout");
}

void cloud::finish(const entry& job, bool ok, const std::string& error)
{
    // From here on answered() ignores a late result, so the requester isn't told twice.
    job->finished = true;
    const std::string outcome = ok ? "ok" : join_text({"fail ", job->status ? value(*job->status) : value(error)});
    log(job->label(), " ", outcome, " ", std::floor(milliseconds() - job->started), "ms");
    if (!job->staging.empty())
        delete_file(job->staging);
    // Failed writes count too. The time is set before the requesters are told, so a write
    // requested from their callbacks already gets the pause.
    if (job->op == operation::write)
        write_last_[job->name()] = milliseconds();
    for (const cloud_request& rider : job->riders)
        rider->finish(ok, error);
    busy_logged_.erase(job->name());
    job->req->finish(ok, error);
    pds_active_ = nullptr;
}

void cloud::leave_cancelling(const std::string& name, const std::string& reason)
{
    // Most answers find no block to lift; then nothing is logged.
    if (cancelling_.erase(name) > 0)
        log("pds ", name, " left cancelling set: ", reason);
}

}
