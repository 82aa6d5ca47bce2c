#pragma once
// The files of the databases. A save is written beside the old one, flushed and renamed over it: whenever the program dies,
// the file holds the last state or the one before. Five older states lie in "backup/".

#include "foundation/save_database.h"

struct PlatformCloudRequest;

// The folder of the player's account below the save area; ends with "/".
void db_set_save_root(const std::string& folder);
std::string db_path(std::string_view filename);  // the full path of a file in that folder
constexpr int db_backup_count = 5;
std::string db_backup_path(int number, std::string_view filename);  // 1 is the newest

enum class load_result {
    loaded,
    missing,     // there is no file; the database is empty
    restored,    // the file was damaged, and a backup was loaded instead
    damaged,     // the file is damaged and no backup can be read; the database is empty, and sealed if it is a slot
    unreadable,  // the disk refused, but the file may be sound, so it is left alone; the database is empty and sealed
};

// Loads the file of a database, for a group's member the whole group. Bad files are kept in "backup/"; the player is told.
load_result db_load(std::string_view alias);

void db_force_save(std::string_view alias);  // also when nothing has changed
void db_save_if_changed(std::string_view alias);

// Saves at once and makes no backup of the file that it replaces, because the new state only adds to that one. If the last save
// has failed, the file holds an older state and does become a backup.
void db_save_over(std::string_view alias);

// Writes a single section into the file and leaves the rest of the file as it is. On a raid the slot is not saved on close, so
// that its file keeps the moment of the departure. What the player sets meanwhile, such as the difficulty, has to last all the
// same, however the raid ends. Does nothing for a database that is saved on close.
void db_section_save(std::string_view alias, db_name section);

// Saves that are made while a batch lives are written once, when the outermost batch ends. So an action of the player makes one
// backup, not ten.
class db_batch {
public:
    db_batch();
    ~db_batch();
    db_batch(const db_batch&) = delete;
    db_batch& operator=(const db_batch&) = delete;

private:
    int exceptions_;
};

// Writes the save of this database that a batch holds back, if any. Called before the database gets another file or content.
void db_finish_writes(database_record& database);

// Soft saves can wait some frames. They are switched on when a room for play is prepared (game/saves/slot_loading.h).
// The game controller writes them every 200 frames, and switches them off when it ends. While they are off, they are dropped.
void db_soft_saves_begin(bool gather = false);  // `gather`: until the first flush, closing a slot's database only queues a save
void db_soft_saves_end();                       // writes what is still queued
void db_force_save_soft(const std::string& alias);
void db_force_save_flush_soft();

// Called before the player leaves a game. If the last save of the slot has failed, tries to write it again. If that fails too,
// the first call warns the player and returns false; the next one returns true.
bool db_may_leave();
void db_quit_with_flush();

bool db_file_exists(std::string_view alias);
void db_file_delete(std::string_view alias);  // with its backups and the cloud copy; the database is sealed
bool db_create_backup(const std::string& filename);
bool db_keep_copy(std::string_view alias, const std::string& label);  // of its file, in "backup/"; no later save pushes it out
void db_seal(std::string_view alias);  // its content is not written to the file any more, until db_load or db_clear

// Compare the version of the game that has saved the loaded file; a file without a version counts as saved by this one.
bool db_version_newer_than(std::string_view alias, double major, double minor, double patch);
bool db_version_older_than(std::string_view alias, double major, double minor, double patch);

// When it is strict, a failed cloud write shows a message box.
void db_set_strict_cloud(bool strict);
void db_report_cloud_write(const PlatformCloudRequest& request);
