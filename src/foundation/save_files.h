#pragma once
// The files of the databases. A save is written beside the old one, flushed and renamed over it: whenever the program dies,
// the file holds the last state or the one before. Five older states lie in "backup/".

#include "foundation/save_database.h"

struct PlatformCloudRequest;

// The folder of the player's account below the save area; ends with "/".
void db_set_save_root(const std::string& folder);
std::string db_path(std::string_view filename);  // of a file in it
constexpr int db_backup_count = 5;
std::string db_backup_path(int number, std::string_view filename);  // 1 is the newest

enum class load_result {
    loaded,
    missing,     // an empty database
    restored,    // the file was damaged, a backup took its place
    damaged,     // and no backup could be read: an empty database, and for a slot a sealed one
    unreadable,  // the disk refused; the file may be sound, so it stays as it is: an empty, sealed database
};

// Loads the file of a database, for a group's member the whole group. Bad files are kept in "backup/"; the player is told.
load_result db_load(std::string_view alias);

void db_force_save(std::string_view alias);  // now, changed or not
void db_save_if_changed(std::string_view alias);
void db_save_over(std::string_view alias);  // at once; the state before goes on in this one, and takes no place among the backups

// While a slot is not saved on close, its file keeps an earlier moment: on a raid, that of the departure. What the player sets
// meanwhile outlasts that raid however it ends, so this puts the one section into the file.
void db_section_save(std::string_view alias, db_name section);

// What is saved while a batch lives is written once, when the outermost one ends: a player's action makes one backup, not ten.
class db_batch {
public:
    db_batch();
    ~db_batch();
    db_batch(const db_batch&) = delete;
    db_batch& operator=(const db_batch&) = delete;

private:
    int exceptions_;
};

// Writes what a batch still owes to this database's file, before the file or the content changes.
void db_finish_writes(database_record& database);

// Saves that can wait some frames. The game controller begins and ends them with its life and flushes them every 200 frames;
// without a controller they are dropped.
void db_soft_saves_begin(bool gather = false);  // `gather`: until the first flush, closing a slot's database only queues it
void db_soft_saves_end();                       // writes what is still queued
void db_force_save_soft(const std::string& alias);
void db_force_save_flush_soft();

// Before a game is left: tries a save that failed once more. If it fails again, the first call warns the player and says no.
bool db_may_leave();
void db_quit_with_flush();

bool db_file_exists(std::string_view alias);
void db_file_delete(std::string_view alias);  // with its backups and the cloud copy; seals the content
bool db_create_backup(const std::string& filename);
void db_seal(std::string_view alias);  // never write its content, until a load or db_clear

// Compare the version that saved the file last loaded; a missing one counts as ours.
bool db_version_newer_than(std::string_view alias, double major, double minor, double patch);
bool db_version_older_than(std::string_view alias, double major, double minor, double patch);

// A failed cloud write then shows a message box.
void db_set_strict_cloud(bool strict);
void db_report_cloud_write(const PlatformCloudRequest& request);
