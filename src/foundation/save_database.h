#pragma once
// The saved data: named databases, each a tree of sections and keys. Several can share one file (a group).
//
//     db_open("general");
//     db_write("Exp", "Amount", 120);
//     db_close();                        // writes the file when something changed
//
// There is one cursor. Between db_open and db_close nothing may open it again: read other databases with db_read_ext.
// Arrays and records are stored by reference. Changed in place they are changed in the database too, but it does not notice:
// save with db_force_save or db_force_save_soft then (foundation/save_files.h).

#include "core/log.h"
#include "core/value.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The name of a section or key: text, or a key that was made once.
struct db_name : key {
    db_name(key name) : key(name) {}
    db_name(std::string_view name) : key(name) {}
    db_name(const std::string& name) : key(name) {}
    db_name(const char* name) : key(name) {}
};

struct db_flags {
    bool create_backups = false;
    bool allow_load = false;  // it has a file, and reads need it loaded
    bool allow_save = false;
    bool pretty_output = false;
    bool cloud = false;
};

struct database_record {
    std::string alias;
    db_flags flags;
    ref<record> metadata = make_ref<record>();  // the whole root of the file loaded last
    ref<record> data = make_ref<record>();      // sections; a group also has one record of sections for each member here
    bool is_group = false;
    std::vector<std::string> group_names;
    bool changed = false;
    bool save_on_close = true;
    std::optional<std::string> filename;  // below the save root
    bool loaded = false;
    bool sealed = false;  // its content may not be written to the file until db_load or db_clear
};

// Forgets every database and closes the cursor.
void db_start_up();

void db_create(const std::string& alias, db_flags flags);
void db_group_setup(const std::string& alias, const std::vector<std::string>& members);
const std::vector<std::string>& db_get_aliases();
database_record* db_find(std::string_view alias);        // null when it was never created
database_record& db_get_record(std::string_view alias);  // fatal when it was never created

void db_set_filename(const std::string& alias, const std::string& filename);
std::optional<std::string> db_get_filename(std::string_view alias);
void db_set_save_on_close(std::string_view alias, bool save);
bool db_get_save_on_close(std::string_view alias);
bool db_get_changed(std::string_view alias);
bool db_is_loaded(std::string_view alias);
ref<record> db_get_data(std::string_view alias);  // all sections; for a group's own name only a record of that name in its data
void db_clear(std::string_view alias);            // empties it; the next save may replace whatever the file holds
void db_unload(std::string_view alias);

void db_open(std::string_view alias);
void db_close(bool skip_save = false);
bool db_is_open();
value db_read(db_name section, db_name key, value otherwise = {});
void db_write(db_name section, db_name key, value content);
void db_key_delete(db_name section, db_name key);  // doesn't count as a change: follow it with a write or a forced save
bool db_key_exists(db_name section, db_name key);
bool db_section_exists(db_name section);
value db_section_read(db_name section);  // the stored record itself, or a new one
void db_section_write(db_name section, value content);
void db_section_delete(db_name section);

// For a single value: opens, writes and closes.
void db_write_ext(std::string_view alias, db_name section, db_name key, value content);

// These read without the cursor. db_meta_read reads what stands beside the data in the file, such as "version_major".
value db_read_ext(std::string_view alias, db_name section, db_name key, value otherwise = {});
value db_meta_read(std::string_view alias, db_name key, value otherwise = {});

// Like db_read_ext, for values that are read many times a frame: it remembers the database, and doesn't look it up each time.
class db_reader {
public:
    explicit constexpr db_reader(std::string_view alias) : alias_(alias) {}
    const value* find(key section, key name) const;  // null when there is none; valid until the next write

private:
    std::string_view alias_;
    mutable const database_record* database_ = nullptr;
    mutable int registry_ = -1;
};

template <typename... Parts> void db_trace(const Parts&... parts) { trace("DB: ", parts...); }
template <typename... Parts> [[noreturn]] void db_error(const Parts&... parts) { trace_error("DB:\n", parts...); }
