/*
 * Keeps the named databases in memory and controls access to them. One registry maps each alias to
 * a shared record; db_open points the single cursor at one, reads and writes then work on its
 * sections, and db_close passes a changed database on to be saved. db_start_up has to run first,
 * because the rest goes through the registry. The members of a group share one record, and with it
 * the flags, the file name and the loaded and changed states; only the place of their sections
 * differs.
 */
#include "foundation/save_database.h"

#include "core/find.h"
#include "core/text_map.h"
#include "foundation/save_files.h"
#include "foundation/store_settings.h"

#include <cmath>

namespace {

// Built at the start, kept for the whole run.
struct database_registry {
    text_map<std::shared_ptr<database_record>> databases;  // a group's members share its record
    std::vector<std::string> aliases;                      // in the order of creation

    std::string cursor_alias;
    std::shared_ptr<database_record> cursor;  // null while it is closed
    // Set by db_open. db_clear and db_unload put new records in place, so the cursor must be
    // opened again to reach those.
    ref<record> root;                         // where the cursor's sections lie
};

std::unique_ptr<database_registry> registry;
int registry_version = 0;  // changes when a db_reader has to look its database up again

// Without allow_load nothing is waited for: reads are answered from memory at once.
bool needs_loading(const database_record& database) { return database.flags.allow_load && !database.loaded; }

// Returns the record that holds the sections of `alias`. A member of a group has its own record inside the group's data.
record* data_root(const database_record& database, std::string_view alias)
{
    // With a group "g" that has a member "m", the root of "m" is the record under "m" in the data,
    // while the root of "g" is the whole data, where "m" itself looks like a section.
    if (!database.is_group || alias == database.alias)
        return database.data.get();
    const value* member = database.data->find(key(alias));
    return member ? member->as_record() : nullptr;
}

// Null for a missing section, for a section that is no record, and for a missing key alike.
const value* find_value(const record* root, key section, key name)
{
    const value* found = root ? root->find(section) : nullptr;
    const record* content = found ? found->as_record() : nullptr;
    return content ? content->find(name) : nullptr;
}

void expect_open(const char* operation)
{
    if (!registry->cursor)
        db_error("Please call db_open() before ", operation, "()");
}

void expect_readable(const char* operation)
{
    expect_open(operation);
    if (needs_loading(*registry->cursor))
        db_error("\"", registry->cursor_alias, "\" has not been loaded");
}

void mark_changed() { registry->cursor->changed = true; }

void empty(database_record& database)
{
    // A group keeps its outer record, and only the members' records in it are replaced. `changed`
    // is left as it was.
    database.metadata = make_ref<record>();
    if (!database.is_group)
        database.data = make_ref<record>();
    for (const std::string& member : database.group_names)
        database.data->set(member, make_ref<record>());
}

}

void db_start_up()
{
    registry = std::make_unique<database_registry>();
    // A db_reader remembers a plain pointer to a record. The new number makes it look up its alias
    // again instead of following a pointer into the old registry.
    ++registry_version;
}

void db_create(const std::string& alias, db_flags flags)
{
    if (db_find(alias))
        return db_trace("Database \"", alias, "\" already exists");
    auto database = std::make_shared<database_record>();
    database->alias = alias;
    database->flags = flags;
    registry->databases.emplace(alias, std::move(database));
    registry->aliases.push_back(alias);
}

void db_group_setup(const std::string& alias, const std::vector<std::string>& members)
{
    database_record& database = db_get_record(alias);
    // A copy of the pointer, not a reference into the map, because the loop below changes the map.
    const std::shared_ptr<database_record> shared = registry->databases.find(alias)->second;
    database.is_group = true;
    database.group_names = members;
    database.loaded = false;  // the data was emptied, and may not be written over the file
    database.data->set(alias, make_ref<record>());
    std::string names;
    for (const std::string& member : members) {
        database.data->set(member, make_ref<record>());
        registry->databases.insert_or_assign(member, shared);
        names += (names.empty() ? "" : ", ") + member;
    }
    // A member's name may have led to a database of its own before; readers that remember that one
    // must look again.
    ++registry_version;
    db_trace("Set database \"", alias, "\" group to ", names);
}

const std::vector<std::string>& db_get_aliases() { return registry->aliases; }

database_record* db_find(std::string_view alias)
{
    const auto* found = find_in(registry->databases, alias);
    return found ? found->get() : nullptr;
}

database_record& db_get_record(std::string_view alias)
{
    database_record* database = db_find(alias);
    if (!database)
        db_error("Database \"", alias, "\" has not been created with db_create()");
    return *database;
}

void db_set_filename(const std::string& alias, const std::string& filename)
{
    database_record& database = db_get_record(alias);
    db_trace("Set database \"", alias, "\" filename to \"", filename, "\"");
    if (database.filename == filename)
        return;
    // Has to run while the record still carries the old file name.
    db_finish_writes(database);
    database.filename = filename;
    database.loaded = false;
    db_trace("Database \"", alias, "\" unloaded due to filename change");
}

void db_set_save_on_close(std::string_view alias, bool save)
{
    database_record& database = db_get_record(alias);
    db_trace("Database \"", database.alias, "\" save on close = ", save);
    database.save_on_close = save;
}

std::optional<std::string> db_get_filename(std::string_view alias) { return db_get_record(alias).filename; }
bool db_get_save_on_close(std::string_view alias) { return db_get_record(alias).save_on_close; }
bool db_get_changed(std::string_view alias) { return db_get_record(alias).changed; }
bool db_is_loaded(std::string_view alias) { return db_get_record(alias).loaded; }

ref<record> db_get_data(std::string_view alias)
{
    const database_record& database = db_get_record(alias);
    return database.is_group ? ref<record>(database.data->get(alias).as_record()) : database.data;
}

// Given a member's name, this empties the whole group. `loaded` keeps its value, so a database
// that could be read before still can be, unlike after db_unload.
void db_clear(std::string_view alias)
{
    db_trace("Clearing database \"", alias, "\"");
    database_record& database = db_get_record(alias);
    empty(database);
    database.sealed = false;
}

void db_unload(std::string_view alias)
{
    db_trace("Unloading database \"", alias, "\"");
    database_record& database = db_get_record(alias);
    db_finish_writes(database);
    database.loaded = false;
    empty(database);
}

void db_open(std::string_view alias)
{
    if (registry->cursor)
        db_error("Please call db_close() before db_open()");
    database_record& database = db_get_record(alias);
    record* root = data_root(database, alias);
    if (!root)
        db_error("Database \"", alias, "\" has not been set up with db_group_setup()");
    registry->cursor = registry->databases.find(alias)->second;
    registry->cursor_alias = alias;
    registry->root = ref<record>(root);
}

void db_close(bool skip_save)
{
    // The cursor is closed before the save starts, so db_is_open is already false during it.
    // Closing when nothing is open does nothing.
    const auto database = std::exchange(registry->cursor, nullptr);
    const std::string alias = std::exchange(registry->cursor_alias, {});
    registry->root = nullptr;
    // A skipped save leaves `changed` set: after a write and db_close(true), a later db_open and
    // db_close() can still save it.
    if (!database || skip_save || !database->flags.allow_save || !database->changed || !database->save_on_close)
        return;
    db_trace("Detected change to database \"", alias, "\"");
    db_save_if_changed(alias);
}

bool db_is_open() { return registry->cursor != nullptr; }
std::optional<std::string> db_open_alias() { return db_is_open() ? std::optional(registry->cursor_alias) : std::nullopt; }

value db_read(db_name section, db_name key, value otherwise)
{
    expect_readable("db_read");
    const value* found = find_value(registry->root.get(), section, key);
    return found ? *found : otherwise;
}

void db_write(db_name section, db_name key, value content)
{
    // Unlike the reads, a write needs only an open cursor, not a loaded database.
    expect_open("db_write");
    // Replaced before the comparison below: NaN equals nothing, not even itself, and would count
    // as a change at each write.
    if (content.is_number() && !std::isfinite(content.number())) {
        db_trace("Warning! \"", section.view(), "\" / \"", key.view(), "\" in \"", registry->cursor_alias,
            "\" is no finite number, storing 0");
        content = 0;
    }
    record* target = registry->root->get(section).as_record();
    // A section that is missing, or holds something other than a record, is replaced by a new
    // record.
    if (!target) {
        mark_changed();
        target = new record;
        registry->root->set(section, target);
    }
    // With 120 stored, writing 120 again ends here and causes no save; writing 130 marks the
    // change.
    if (target->get(key) == content)
        return;
    mark_changed();
    target->set(key, std::move(content));
}

void db_key_delete(db_name section, db_name key)
{
    expect_open("db_write");
    if (record* target = registry->root->get(section).as_record())
        target->erase(key);
}

bool db_key_exists(db_name section, db_name key)
{
    expect_readable("db_key_exists");
    return find_value(registry->root.get(), section, key) != nullptr;
}

bool db_section_exists(db_name section)
{
    expect_readable("db_section_exists");
    return registry->root->has(section);
}

value db_section_read(db_name section)
{
    expect_readable("db_read");
    const value* found = registry->root->find(section);
    // The new record isn't attached to the database. What is put into it is kept only after
    // db_section_write.
    return found ? *found : value(make_ref<record>());
}

void db_section_write(db_name section, value content)
{
    expect_open("db_write");
    // Marked without comparing, so a record from db_section_read that was changed in place and is
    // written back still gets saved.
    mark_changed();
    registry->root->set(section, std::move(content));
}

void db_section_delete(db_name section)
{
    expect_open("db_write");
    if (registry->root->erase(section))
        mark_changed();
}

void db_write_ext(std::string_view alias, db_name section, db_name key, value content)
{
    // The cursor must be closed here, or db_open fails. Each call may also save on closing, so
    // several values are better written within one db_open.
    db_open(alias);
    db_write(section, key, std::move(content));
    db_close();
}

value db_read_ext(std::string_view alias, db_name section, db_name key, value otherwise)
{
    // A new reader starts at -1 and the version never goes below 0, so this always looks the alias
    // up. The pointer leads into the database and outlasts the reader.
    const value* found = db_reader(alias).find(section, key);
    return found ? *found : otherwise;
}

value db_meta_read(std::string_view alias, db_name key, value otherwise)
{
    const database_record& database = db_get_record(alias);
    if (needs_loading(database))
        db_error("\"", alias, "\" has not been loaded");
    // Decided by the value, not by the key: an undefined value gives `otherwise` too.
    const value found = database.metadata->get(key);
    return found.is_undefined() ? otherwise : found;
}

const value* db_reader::find(key section, key name) const
{
    // On the first call -1 differs from, say, 1, and the alias is looked up; later calls compare 1
    // with 1 and skip it.
    if (registry_ != registry_version) {
        database_ = &db_get_record(alias_);
        registry_ = registry_version;
    }
    if (needs_loading(*database_))
        db_error("\"", alias_, "\" has not been loaded");
    // The root is found anew at each call, because clearing or unloading replaces the records
    // while the version stays the same.
    return find_value(data_root(*database_, alias_), section, name);
}
