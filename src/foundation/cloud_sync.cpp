#include "foundation/cloud_sync.h"

#include "core/clock.h"
#include "core/data_formats.h"
#include "core/files.h"
#include "foundation/player_messages.h"
#include "foundation/save_files.h"
#include "foundation/save_payload.h"
#include "platform/platform.h"

#include <array>
#include <map>
#include <set>

namespace {

constexpr std::array files{"settings_shared.json", "save_shared_1.dat", "save_shared_2.dat", "save_shared_3.dat"};
constexpr int steps_per_call = 1000;

// The machine's settings keep the time at which a slot was deleted until its cloud copy is known to be gone.
constexpr const char* machine_settings = "local settings";
constexpr const char* deletions = "cloud_deletions";
constexpr double same_moment = 1e-9;  // days; a save's time is rounded

double deleted_at(const std::string& file) { return db_read_ext(machine_settings, deletions, file).number(0); }  // 0: not deleted

void forget_deletion(const std::string& file)
{
    if (deleted_at(file) > 0)
        db_write_ext(machine_settings, deletions, file, 0);
}

struct sync_job;
using sync_step = void (*)(sync_job&);  // does its work and sets `next`

void begin(sync_job& job);

// One run over all files. When a step sets `next` to null, its file is finished.
struct sync_job {
    cloud_sync_mode mode;
    std::size_t index = 0;
    sync_step next = begin;
    cloud_request request = nullptr;
    bool done = false;
    bool failed = false;  // for some file, what had to be done failed

    std::string file() const { return files[index]; }
    std::string local() const { return db_path(file()); }
    bool exists_locally() const { return file_exists(local()); }
};

// Kept for the whole run.
struct sync_state {
    std::optional<sync_job> job;
    cloud_conflict conflict = cloud_conflict::none;
    std::optional<bool> used_before;
    std::set<std::string> matched;         // the files that were brought together with their cloud copies
    std::map<std::string, int> last_push;  // by file, the id of the request that sends its newest text
};

sync_state cloud_sync;

// The machine's settings also list the slots whose latest progress never reached the cloud.
constexpr const char* unsent_games = "cloud_unsent";

bool is_unsent(const std::string& file) { return db_read_ext(machine_settings, unsent_games, file).truthy(); }

// Changes the settings' record directly. Files are also saved while a database is open, and db_write_ext would be fatal then.
void note_unsent(const std::string& file, bool unsent)
{
    database_record* const settings = db_find(machine_settings);
    const bool is_game = file != files.front();
    if (!is_game || !settings || !settings->loaded || is_unsent(file) == unsent)
        return;
    if (!settings->data->get(unsent_games).as_record())
        settings->data->set(unsent_games, make_ref<record>());
    settings->data->get(unsent_games).as_record()->set(file, unsent);
    settings->changed = true;
    if (settings->save_on_close)
        db_save_if_changed(machine_settings);
}

void leave_file(sync_job& job) { job.next = nullptr; }

void finish_file(sync_job& job)
{
    cloud_sync.matched.insert(job.file());
    note_unsent(job.file(), false);
    leave_file(job);
}

void give_up_file(sync_job& job)
{
    job.failed = true;
    leave_file(job);
}

void raise_conflict(sync_job& job, cloud_conflict conflict)
{
    cloud_sync.conflict = conflict;
    leave_file(job);
}

void report_push(sync_job& job)
{
    db_report_cloud_write(*job.request);
    job.request->ok ? finish_file(job) : give_up_file(job);
}

void push(sync_job& job)
{
    db_trace("Attempting to push to Steam Cloud");
    const auto text = read_file(job.local());
    if (!text)
        return give_up_file(job);
    job.request = platform_cloud_write(job.file(), *text);
    job.next = report_push;
}

// Loads the databases of a file again after the file was replaced or deleted. Their old content would otherwise be written over
// the new file. If a slot's file was deleted, the slot is sealed, so that saving doesn't make a new game of it.
void reload_what_lies_in(const std::string& file)
{
    for (const std::string& alias : db_get_aliases())
        if (const database_record* database = db_find(alias); database->filename == file && database->loaded)
            if (db_load(alias) == load_result::missing && database->flags.create_backups)
                db_seal(alias);
}

// Replaces the local file with the cloud's copy, unless they are equal or the copy can't be used. In mode `ask` it raises a
// conflict instead when the local file is not older or holds progress that the cloud never had.
void pull(sync_job& job)
{
    const std::string& cloud = job.request->text;
    const read_payload_result theirs = job.request->ok ? read_payload(cloud) : read_payload_result{.error = job.request->error};
    if (!theirs) {
        db_trace("Keeping \"", job.file(), "\": the cloud copy can't be used (", theirs.error, ")");
        if (!job.request->ok)
            return give_up_file(job);
        // Without a local file, a copy that can't be used is no failure: the player would be asked again and again, and no
        // answer could help.
        job.failed |= job.exists_locally();
        return finish_file(job);
    }
    const auto local = read_file(job.local());
    if (local == cloud)
        return finish_file(job);
    if (local && job.mode == cloud_sync_mode::ask) {
        const read_payload_result ours = read_payload(*local);
        const bool older = ours && payload_time(*ours.root) < payload_time(*theirs.root);
        if (ours && (!older || is_unsent(job.file()))) {
            db_trace("Mode=0: The local file holds what the cloud never had. Alerting user");
            return raise_conflict(job, cloud_conflict::different);
        }
    }
    if (job.exists_locally()) {
        db_trace("Backing up \"", job.local(), "\"");
        if (!local || !db_create_backup(job.file()))
            return give_up_file(job);
    } else {
        db_trace("\"", job.local(), "\" doesn't exist locally");
    }
    db_trace("Restoring \"", job.local(), "\" from Steam Cloud");
    if (!write_file(job.local(), cloud))
        return give_up_file(job);
    reload_what_lies_in(job.file());
    finish_file(job);
}

void compare(sync_job& job)
{
    if (job.request->ok && read_file(job.local()) != job.request->text) {
        db_trace("Mode=0 & hash collision: Alerting user");
        return raise_conflict(job, cloud_conflict::different);
    }
    job.next = pull;
}

void read_cloud(sync_job& job, sync_step next)
{
    job.request = platform_cloud_read(job.file());
    job.next = next;
}

// Keeps the cloud's copy in the folder of the backups, then sends the local file in its place.
void replace_cloud_copy(sync_job& job)
{
    if (job.request->ok && read_file(job.local()) != job.request->text) {
        create_folder(db_path("backup"));
        const std::string kept = "backup/cloud_" + md5(job.request->text).substr(0, 8) + "_" + job.file();
        if (!write_file(db_path(kept), job.request->text))
            return give_up_file(job);
    }
    push(job);
}

void sync_with_cloud_copy(sync_job& job)
{
    db_trace("Checking if \"", job.file(), "\" exists in Steam Cloud");
    if (!job.exists_locally())
        return read_cloud(job, pull);
    db_trace("\"", job.file(), "\" exists locally");
    if (job.mode == cloud_sync_mode::take_cloud) {
        db_trace("Mode=1: Backing up local file then restoring \"", job.local(), "\" from cloud");
        return read_cloud(job, pull);
    }
    if (job.mode == cloud_sync_mode::keep_local) {
        db_trace("Mode=2: Sending local file to Steam Cloud");
        return read_cloud(job, replace_cloud_copy);
    }
    if (!cloud_sync.used_before) {
        db_trace("Mode=0: Unknown cloud state");
        return read_cloud(job, compare);
    }
    if (*cloud_sync.used_before) {
        db_trace("Mode=0. Using cloud save previously. Restoring from cloud");
        return read_cloud(job, pull);
    }
    db_trace("Mode=0: Not using cloud save previously. Alerting user");
    raise_conflict(job, cloud_conflict::different);
}

void sync_without_cloud_copy(sync_job& job)
{
    if (!job.exists_locally()) {
        db_trace("\"", job.file(), "\" doesn't exist locally");
        return job.request->ok ? finish_file(job) : give_up_file(job);
    }
    db_trace("\"", job.file(), "\" exists locally");
    db_trace("Checking if \"", job.file(), "\" exists in Steam Cloud");
    const std::string missing = "\"" + job.file() + "\" doesn't exist in Steam Cloud. ";
    switch (job.mode) {
    case cloud_sync_mode::ask: db_trace(missing, "Mode=0: Alerting user"); return raise_conflict(job, cloud_conflict::local_only);
    case cloud_sync_mode::take_cloud:
        db_trace(missing, "Mode=1: Backing up local file then deleting \"", job.local(), "\"");
        if (!db_create_backup(job.file()))
            return give_up_file(job);
        delete_file(job.local());
        reload_what_lies_in(job.file());
        return finish_file(job);
    case cloud_sync_mode::keep_local: db_trace(missing, "Mode=2: Sending local file to Steam Cloud"); return push(job);
    }
}

void report_removal(sync_job& job)
{
    if (!job.request->ok)
        return give_up_file(job);
    forget_deletion(job.file());
    job.next = sync_without_cloud_copy;
}

// Removes the cloud copy of a slot that was deleted here. A copy that was saved after the deletion is another game, perhaps of
// another machine, and is kept.
void remove_deleted_copy(sync_job& job)
{
    if (!job.request->ok)
        return give_up_file(job);
    const read_payload_result theirs = read_payload(job.request->text);
    if (theirs && payload_time(*theirs.root) > deleted_at(job.file()) + same_moment) {
        forget_deletion(job.file());
        job.next = sync_with_cloud_copy;
        return;
    }
    db_trace("Removing \"", job.file(), "\" from Steam Cloud");
    job.request = platform_cloud_delete(job.file());
    job.next = report_removal;
}

void dispatch(sync_job& job)
{
    // Without an answer from the cloud, following the player's choice could delete or overwrite the copy that was chosen.
    if (!job.request->ok && job.mode != cloud_sync_mode::ask)
        return give_up_file(job);
    const bool in_cloud = job.request->ok && job.request->exists;
    if (in_cloud && deleted_at(job.file()) > 0)
        return read_cloud(job, remove_deleted_copy);
    if (job.request->ok)
        forget_deletion(job.file());
    job.next = in_cloud ? sync_with_cloud_copy : sync_without_cloud_copy;
}

// Ends the conflict when the player's choice was carried out for every file. Otherwise the question will be asked again.
void settle_conflict(const sync_job& job)
{
    if (job.mode == cloud_sync_mode::ask)
        return;
    if (job.failed)
        return warn_player(
            "Your saves could not be matched with the cloud. You will be asked again; nothing is sent until then.");
    cloud_sync.conflict = cloud_conflict::none;
    if (db_find(machine_settings))
        db_write_ext(machine_settings, "cloud", "using_cloud", db_cloud_enabled());
}

void begin(sync_job& job)
{
    db_trace("Trying to sync \"", job.file(), "\"");
    job.request = platform_cloud_exists(job.file());
    job.next = dispatch;
}

}

void db_cloud_start_up() { cloud_sync = {}; }

bool db_cloud_enabled() { return platform_cloud_available(); }

void db_cloud_sync_all(cloud_sync_mode mode) { cloud_sync.job = sync_job{.mode = mode, .done = !db_cloud_enabled()}; }

void db_cloud_sync_step()
{
    for (int step = 0; step < steps_per_call && db_cloud_sync_in_progress(); ++step) {
        sync_job& job = *cloud_sync.job;
        if (job.request && !job.request->done)
            return;
        job.next(job);
        if (job.next)
            continue;
        job.request = nullptr;
        job.next = begin;
        job.done = ++job.index == files.size();
        if (job.done)
            settle_conflict(job);
    }
}

void db_cloud_sync_stop() { cloud_sync.job.reset(); }
bool db_cloud_sync_is_done() { return !db_cloud_sync_in_progress(); }
bool db_cloud_sync_in_progress() { return cloud_sync.job && !cloud_sync.job->done; }

cloud_conflict database_cloud_conflict() { return cloud_sync.conflict; }
void set_database_cloud_conflict(cloud_conflict conflict) { cloud_sync.conflict = conflict; }
void set_previously_using_cloud_saves(std::optional<bool> used) { cloud_sync.used_before = used; }

bool db_cloud_awaits_sync()
{
    return db_cloud_enabled() && cloud_sync.conflict == cloud_conflict::none && cloud_sync.matched.size() < files.size();
}

bool db_cloud_may_change(const std::string& filename)
{
    return db_cloud_enabled() && cloud_sync.conflict == cloud_conflict::none && cloud_sync.matched.contains(filename);
}

void db_cloud_push(const std::string& filename, const std::string& text)
{
    if (platform_is(platform_kind::none))
        return;
    if (!db_cloud_may_change(filename))
        return note_unsent(filename, true);
    db_trace("Attempting to push to Steam Cloud");
    const auto report = [](PlatformCloudRequest& done) {
        db_report_cloud_write(done);
        if (cloud_sync.last_push[done.name] == done.id)
            note_unsent(done.name, !done.ok);
    };
    const cloud_request request = platform_cloud_write(filename, text);
    cloud_sync.last_push[filename] = request->id;
    if (request->done)
        return report(*request);
    note_unsent(filename, true);
    request->on_done = report;
}

void db_cloud_note_deletion(const std::string& filename)
{
    if (!platform_is(platform_kind::none))
        db_write_ext(machine_settings, deletions, filename, days_of(game_clock().now()));
}

void db_cloud_wipe(const std::string& filename)
{
    if (!db_cloud_enabled())
        return;
    db_trace("Removing \"", filename, "\" from Steam Cloud");
    const auto confirm = [](PlatformCloudRequest& removal) {
        if (removal.ok)
            forget_deletion(removal.name);
    };
    const cloud_request request = platform_cloud_delete(filename);
    if (request->done)
        confirm(*request);
    else
        request->on_done = confirm;
}
