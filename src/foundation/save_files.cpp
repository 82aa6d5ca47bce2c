#include "foundation/save_files.h"

#include "core/data_formats.h"
#include "core/files.h"
#include "core/find.h"
#include "core/json.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "engine/system/system.h"
#include "foundation/cloud_sync.h"
#include "foundation/player_messages.h"
#include "foundation/save_payload.h"
#include "foundation/version.h"
#include "platform/platform.h"

#include <algorithm>
#include <exception>
#include <filesystem>
#include <tuple>

namespace {

// A save that a db_batch holds back.
struct owed_write {
    std::string alias;
    database_record* database;
};

// The last state of a slot that could not be written.
struct unsaved_slot {
    database_record* database;
    std::string filename;
    std::optional<std::string> text;  // none when the state is too large to be written
    bool warned_of_leaving = false;
};

// Kept for the whole run.
struct save_state {
    std::string root;              // "" until the account is known
    int batches = 0;               // the db_batch objects that live
    std::vector<owed_write> owed;  // written when the last of them ends
    bool soft_saves = false;       // on from the preparation of a room for play until its controller ends
    bool gathering = false;        // closing a slot's database queues a soft save instead of writing it
    std::vector<std::string> soft_queue;
    bool strict_cloud = false;
    bool told_of_backups = false;  // the player knows that none can be made
    std::optional<unsaved_slot> unsaved;
};

save_state saving;
room_state<bool> told_of_failure;  // the player knows that saving fails; until a new room or a save that succeeds

constexpr const char* save_failed = "The game could not be saved. Is the disk full?";
constexpr const char* save_too_large = "The game could not be saved: it holds too much.";
constexpr const char* leaving_unsaved = "Your progress is not saved. Free some disk space, or leave once more to give it up.";

void forget_unsaved(const database_record& database)
{
    if (saving.unsaved && saving.unsaved->database == &database)
        saving.unsaved.reset();
}

// The state that could not be written is in its file after all, so the player need not be warned any more.
void unsaved_was_written()
{
    saving.unsaved.reset();
    for (const char* warning : {save_failed, save_too_large, leaving_unsaved})
        take_back_warning(warning);
}

const std::string& filename_of(const database_record& database, std::string_view alias)
{
    if (!database.filename)
        db_error("Database \"", alias, "\" has not has its filename set");
    return *database.filename;
}

database_record& saveable(std::string_view alias)
{
    database_record& database = db_get_record(alias);
    if (!database.flags.allow_save)
        db_error("Trying to save unsaveable database \"", alias, "\"");
    filename_of(database, alias);
    return database;
}

// Keeps the content of a file under another name. A hard link costs nothing and is enough, since a save replaces the file and
// never writes into it.
bool keep_as(const std::string& from, const std::string& to)
{
    delete_file(to);
    std::error_code error;
    std::filesystem::create_hard_link(from, to, error);
    return !error || copy_file(from, to);
}

// Moves every backup on by one; the oldest is dropped, and `newest` becomes the first.
bool rotate_backups(const std::string& filename, const std::string& newest)
{
    delete_file(db_backup_path(db_backup_count, filename));
    for (int number = db_backup_count; number > 1; --number)
        if (file_exists(db_backup_path(number - 1, filename)))
            keep_as(db_backup_path(number - 1, filename), db_backup_path(number, filename));
    return rename_file(newest, db_backup_path(1, filename));
}

void tell_of_missing_backups()
{
    if (!std::exchange(saving.told_of_backups, true))
        warn_player("Your saves have no backups: the backup folder can't be written.");
}

// The old state becomes a backup only once the new one is written: a full disk must not use the backups up.
bool replace_file(const database_record& database, const std::string& text, bool keeps_old = true)
{
    const std::string live = db_path(*database.filename);
    const std::string before = db_backup_path(0, *database.filename);
    const bool wants_backup = keeps_old && database.flags.create_backups && file_exists(live);
    const bool kept = wants_backup && keep_as(live, before);
    if (!write_file(live, text)) {
        delete_file(before);
        return false;
    }
    if (wants_backup && !(kept && rotate_backups(*database.filename, before)))
        tell_of_missing_backups();
    return true;
}

void write_database(const std::string& alias, database_record& database, bool keeps_old = true)
{
    if (database.sealed || (database.flags.allow_load && !database.loaded)) {
        db_trace("Not saving \"", alias, "\": its content does not belong to \"", *database.filename, "\"");
        return;
    }
    db_trace("Saving database \"", alias, "\" to \"", *database.filename, "\"");
    const std::optional<std::string> text = write_payload(database.data, database.flags.pretty_output);
    const bool written = text && replace_file(database, *text, keeps_old);
    if (written) {
        if (saving.unsaved && saving.unsaved->database == &database)
            unsaved_was_written();
    } else {
        db_trace("Warning! Temp file write failed for \"", *database.filename, "\", keeping existing save");
        database.changed = true;
        if (database.flags.create_backups) {
            const bool warned = saving.unsaved && saving.unsaved->warned_of_leaving && *told_of_failure;
            saving.unsaved = {&database, *database.filename, text, warned};
        }
        if (!*told_of_failure)
            warn_player(text ? save_failed : save_too_large);
    }
    *told_of_failure = !written;
    if (text && database.flags.cloud)
        db_cloud_push(*database.filename, *text);
}

// The player may copy an older state over the live file, which would write into a hard link as well. So a link is only made when
// the disk has no room for a copy.
bool keep_copy_as(const std::string& filename, const std::string& kept)
{
    const std::string live = db_path(filename);
    if (!file_exists(kept) && (copy_file(live, kept) || keep_as(live, kept)))
        db_trace("Kept \"", filename, "\" as \"", kept, "\"");
    return file_exists(kept);
}

// Keeps a copy of a file, because the next save replaces it. The copy is named after its content, so the same file is kept once
// however often it is loaded. Where "backup/" can't be written, the copy lies beside the file.
bool keep_copy(const std::string& label, const std::string& filename, const std::string& text)
{
    const std::string name = label + "_" + md5(text).substr(0, 8) + "_" + filename;
    if (keep_copy_as(filename, db_path("backup/" + name)))
        return true;
    tell_of_missing_backups();
    return keep_copy_as(filename, db_path(name));
}

// Returns the newest backup that can be read. It also replaces the damaged file when `may_replace` says that a copy of that one
// was kept.
read_payload_result restore(const std::string& filename, const std::vector<std::string>& group_names, bool may_replace)
{
    for (int number = 1; number <= db_backup_count; ++number) {
        const auto text = read_file(db_backup_path(number, filename));
        if (!text)
            continue;
        read_payload_result payload = read_payload(*text, group_names);
        if (!payload)
            continue;
        db_trace("Restored \"", filename, "\" from backup ", number);
        if (may_replace)
            write_file(db_path(filename), *text);
        return payload;
    }
    return {};
}

load_result read_database(const database_record& database, read_payload_result& payload)
{
    const std::string& filename = *database.filename;
    if (!file_exists(db_path(filename))) {
        trace("DB:\n\"", filename, "\" doesn't exist");
        return load_result::missing;
    }
    const auto text = read_file(db_path(filename));
    if (!text) {
        trace("DB:\n\"", filename, "\" can't be read");
        return load_result::unreadable;
    }
    payload = read_payload(*text, database.group_names);
    if (payload)
        return load_result::loaded;
    trace("DB:\n\"", filename, "\" is damaged: ", payload.error);
    const bool kept = keep_copy("damaged", filename, *text);
    if (database.flags.create_backups)
        payload = restore(filename, database.group_names, kept);
    return payload ? load_result::restored : load_result::damaged;
}

void tell_of_damage(load_result result, bool is_slot)
{
    if (result == load_result::restored)
        warn_player("A damaged save was replaced by its latest backup.");
    else if (result == load_result::unreadable)
        warn_player("A save or settings file can't be read just now. It was left as it is.");
    else if (result == load_result::damaged && is_slot)
        warn_player("A save is damaged, and so are its backups. It was kept in the save folder.");
    else if (result == load_result::damaged)
        warn_player("A settings file was damaged. Its settings are back to their defaults.");
}

std::tuple<double, double, double> stored_version(std::string_view alias, bool& is_text)
{
    const value major = db_meta_read(alias, "version_major", version_major);
    const value minor = db_meta_read(alias, "version_minor", version_minor);
    const value patch = db_meta_read(alias, "version_patch", version_patch);
    is_text = major.is_text() || minor.is_text() || patch.is_text();
    return {major.number(), minor.number(), patch.number()};
}

}

void db_set_save_root(const std::string& folder)
{
    saving = {};
    *told_of_failure = false;
    saving.root = folder;
    create_folder(db_path("backup"));
}

std::string db_path(std::string_view filename) { return file_root_path(file_root::save) + saving.root + std::string(filename); }

std::string db_backup_path(int number, std::string_view filename)
{
    return db_path("backup/backup_" + std::to_string(number) + "_" + std::string(filename));
}

load_result db_load(std::string_view alias)
{
    database_record& database = db_get_record(alias);
    if (!database.flags.allow_load)
        db_error("Trying to load unloadable database \"", alias, "\"");
    const std::string& filename = filename_of(database, alias);
    db_finish_writes(database);

    db_trace("Loading \"", alias, "\" from \"", filename, "\"");
    read_payload_result payload;
    const load_result result = read_database(database, payload);
    if (payload)
        db_trace("Succeeded in loading \"", alias, "\" from \"", filename, "\"");
    else
        db_trace("Failed to load \"", filename, "\"");

    database.metadata = payload ? payload.root : make_ref<record>();
    database.data = payload ? payload.data : make_ref<record>();
    database.loaded = true;
    database.sealed = result == load_result::unreadable || (result == load_result::damaged && database.flags.create_backups);
    forget_unsaved(database);
    for (const std::string& member : database.group_names)
        if (!database.data->has(member))
            database.data->set(member, make_ref<record>());
    tell_of_damage(result, database.flags.create_backups);
    return result;
}

void db_force_save(std::string_view alias)
{
    database_record& database = saveable(alias);
    if (saving.batches == 0)
        return write_database(std::string(alias), database);
    if (!contains(saving.owed, &database, &owed_write::database))
        saving.owed.push_back({std::string(alias), &database});
}

void db_save_if_changed(std::string_view alias)
{
    database_record& database = saveable(alias);
    if (!database.changed)
        return;
    if (saving.gathering && database.flags.create_backups)
        return db_force_save_soft(std::string(alias));
    database.changed = false;
    db_force_save(alias);
}

void db_save_over(std::string_view alias)
{
    database_record& database = saveable(alias);
    database.changed = false;
    const bool holds_older_state = saving.unsaved.has_value();  // the last write failed
    write_database(std::string(alias), database, holds_older_state);
}

void db_section_save(std::string_view alias, db_name section)
{
    const database_record& database = saveable(alias);
    read_payload_result file;
    if (database.save_on_close || database.sealed || read_database(database, file) != load_result::loaded)
        return;
    const value content = database.data->get(section);
    if (json_write_compact(file.data->get(section)) == json_write_compact(content))
        return;
    db_trace("Saving section \"", section, "\" to \"", *database.filename, "\"");
    file.data->set(section, content);
    const std::optional<std::string> text = write_payload(file.data, database.flags.pretty_output);
    if (text && replace_file(database, *text) && database.flags.cloud)
        db_cloud_push(*database.filename, *text);
}

db_batch::db_batch() : exceptions_(std::uncaught_exceptions()) { ++saving.batches; }

db_batch::~db_batch()
{
    if (--saving.batches > 0)
        return;
    const auto owed = std::exchange(saving.owed, {});
    const bool failing = std::uncaught_exceptions() > exceptions_;  // the action was cut short, so its half is not written
    for (const owed_write& write : owed) {
        if (failing)
            write.database->changed = true;
        else
            write_database(write.alias, *write.database);
    }
}

void db_finish_writes(database_record& database)
{
    const auto owed = std::ranges::find(saving.owed, &database, &owed_write::database);
    if (owed == saving.owed.end())
        return;
    const std::string alias = owed->alias;
    saving.owed.erase(owed);
    write_database(alias, database);
}

void db_soft_saves_begin(bool gather)
{
    saving.soft_saves = true;
    saving.gathering = gather;
    saving.soft_queue.clear();
}

void db_soft_saves_end()
{
    db_force_save_flush_soft();
    saving.soft_saves = false;
}

void db_force_save_soft(const std::string& alias)
{
    if (saving.soft_saves && !contains(saving.soft_queue, alias))
        saving.soft_queue.push_back(alias);
}

void db_force_save_flush_soft()
{
    const db_batch batch;
    saving.gathering = false;
    for (const std::string& alias : std::exchange(saving.soft_queue, {})) {
        db_get_record(alias).changed = false;  // else the next db_close would write the same again
        db_force_save(alias);
        debug_output("Slow saved: " + alias);
    }
}

bool db_may_leave()
{
    db_force_save_flush_soft();
    if (saving.unsaved && saving.unsaved->database->filename != saving.unsaved->filename)
        saving.unsaved.reset();  // another slot was chosen since
    if (saving.unsaved && saving.unsaved->text && replace_file(*saving.unsaved->database, *saving.unsaved->text)) {
        db_cloud_push(saving.unsaved->filename, *saving.unsaved->text);
        unsaved_was_written();
    }
    if (!saving.unsaved || std::exchange(saving.unsaved->warned_of_leaving, true))
        return true;
    warn_player(leaving_unsaved, true);
    *told_of_failure = true;
    return false;
}

void db_quit_with_flush()
{
    db_force_save_flush_soft();
    platform_flush();
    platform_request_quit();
}

bool db_file_exists(std::string_view alias) { return file_exists(db_path(filename_of(db_get_record(alias), alias))); }

void db_file_delete(std::string_view alias)
{
    database_record& database = db_get_record(alias);
    const std::string filename = filename_of(database, alias);
    db_seal(alias);
    db_cloud_note_deletion(filename);
    delete_file(db_path(filename));
    for (int number = 1; number <= db_backup_count; ++number)
        delete_file(db_backup_path(number, filename));
    db_trace("Deleted \"", filename, "\"");
    if (db_cloud_may_change(filename))
        db_cloud_wipe(filename);
}

void db_seal(std::string_view alias)
{
    database_record& database = db_get_record(alias);
    std::erase_if(saving.owed, [&](const owed_write& write) { return write.database == &database; });
    forget_unsaved(database);
    database.sealed = true;
}

bool db_create_backup(const std::string& filename)
{
    const std::string before = db_backup_path(0, filename);
    return file_exists(db_path(filename)) && keep_as(db_path(filename), before) && rotate_backups(filename, before);
}

bool db_keep_copy(std::string_view alias, const std::string& label)
{
    const std::string& filename = filename_of(db_get_record(alias), alias);
    const auto text = read_file(db_path(filename));
    return text && keep_copy(label, filename, *text);
}

bool db_version_newer_than(std::string_view alias, double major, double minor, double patch)
{
    bool is_text = false;
    const auto stored = stored_version(alias, is_text);
    return !is_text && stored > std::tuple(major, minor, patch);
}

bool db_version_older_than(std::string_view alias, double major, double minor, double patch)
{
    bool is_text = false;
    const auto stored = stored_version(alias, is_text);
    return !is_text && stored < std::tuple(major, minor, patch);
}

void db_set_strict_cloud(bool strict) { saving.strict_cloud = strict; }

void db_report_cloud_write(const PlatformCloudRequest& request)
{
    db_trace("result = ", request.ok, " ", request.error);
    if (!request.ok && saving.strict_cloud)
        message_box("Steam Cloud write failed");
}
