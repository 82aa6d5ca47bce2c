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
    ask = 0,         // files in conflict stay as they are until the player has been asked
    take_cloud = 1,  // the player's answer "delete": this machine gets the cloud's copies, and loses files that have none
    keep_local = 2,  // the player's answer "keep": the files of this machine replace the cloud's copies
};

void db_cloud_start_up();  // forgets an earlier run
bool db_cloud_enabled();
void db_cloud_sync_all(cloud_sync_mode mode = cloud_sync_mode::ask);  // replaces a running job
void db_cloud_sync_step();
void db_cloud_sync_stop();  // called before a game is played, or the job could replace it with the cloud's copy
bool db_cloud_sync_is_done();
bool db_cloud_sync_in_progress();

// The conflict that the last job in mode `ask` met. The menu asks the player about it, and a job that carries out the answer
// for every file ends it.
cloud_conflict database_cloud_conflict();
void set_database_cloud_conflict(cloud_conflict conflict);
// Tells the sync whether the cloud was in use when the game ran last; none when that was never recorded.
void set_previously_using_cloud_saves(std::optional<bool> used);

// A cloud copy that no job of this run has compared with the local file may be another machine's newer game. Saving or
// deleting a slot leaves it alone until a job has done so.
bool db_cloud_awaits_sync();  // some file still needs a job: the cloud came too late for the first one, or failed
bool db_cloud_may_change(const std::string& filename);
void db_cloud_push(const std::string& filename, const std::string& text);  // called for every save; sends it if it may

// Records that a slot is being deleted. If its cloud copy can't be removed now, the next sync removes it instead of restoring
// the slot from it.
void db_cloud_note_deletion(const std::string& filename);
void db_cloud_wipe(const std::string& filename);  // deletes the cloud copy alone
