#pragma once
// Brings the save files of this machine and their cloud copies together: at the start, and once the player has settled a
// conflict. The job is stepped once a frame; it never waits inside a call.

#include <optional>
#include <string>

enum class cloud_conflict {
    none = 0,
    local_only = 1,  // a file of this machine has no cloud copy
    different = 2,   // the copies differ, or the cloud was not in use the last time
};

enum class cloud_sync_mode {
    ask = 0,         // leaves files in conflict alone
    take_cloud = 1,  // the answer "delete"
    keep_local = 2,  // the answer "keep"
};

void db_cloud_start_up();  // forgets an earlier run
bool db_cloud_enabled();
void db_cloud_sync_all(cloud_sync_mode mode = cloud_sync_mode::ask);  // replaces a running job
void db_cloud_sync_step();
void db_cloud_sync_stop();  // before a game is played: what the job has read of the cloud would replace it
bool db_cloud_sync_is_done();
bool db_cloud_sync_in_progress();

// The conflict that the last job in mode `ask` met; the menu asks the player about it. A successful job with the answer ends it.
cloud_conflict database_cloud_conflict();
void set_database_cloud_conflict(cloud_conflict conflict);
// Whether the cloud was in use when the game ran last; none when that was never recorded.
void set_previously_using_cloud_saves(std::optional<bool> used);

// A copy that was not brought together with ours in this run may be another machine's newer game. It is left alone until a job
// has looked at it.
bool db_cloud_awaits_sync();  // the cloud came too late for the start's job, or failed it
bool db_cloud_may_change(const std::string& filename);
void db_cloud_push(const std::string& filename, const std::string& text);  // of every save, if it may

// Of a slot that is being deleted: should its cloud copy be out of reach now, the next sync removes it instead of bringing it
// back.
void db_cloud_note_deletion(const std::string& filename);
void db_cloud_wipe(const std::string& filename);  // the cloud copy alone
