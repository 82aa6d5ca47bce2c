#pragma once
// The game's data files. "gamedata_order.json" lists them, and each fills the table of its usage:
//     {"version": 0, "usage": "caliber", "data": {"a9x18": {"name": "9x18"}}, "order": ["a9x18"]}
//
// The folder that owns a table names its usage in its `game_folder`. Records are shared: a change in place is seen by all.

#include "core/value.h"

#include <string>
#include <string_view>
#include <vector>

struct gamedata_table {
    std::string_view usage;
    ref<record> records = make_ref<record>();  // by id
    std::vector<key> ids = {};                 // in the order of the data
};

struct gamedata_usage {
    std::string_view name;
    double newest_version = 0;  // a file's version is this one or 0
    void (*clear)() = nullptr;  // called before all files are loaded again
    // Turns the content of a file into its records, by id. Without this function the records are those of "data", unchanged.
    ref<record> (*prepare)(const value& file, const std::string& path) = nullptr;
    void (*loaded)(gamedata_table& table) = nullptr;  // after the last file
};

void gamedata_register(const gamedata_usage& usage);  // a usage that is registered already gets the new functions

// Fatal for an unknown usage. The table stays at its address for the whole run, so callers may keep the reference.
gamedata_table& gamedata(std::string_view usage);

// Clears all tables and loads all files. Then calls `loaded` for each table,
// in the order in which the usages were first registered.
void gamedata_initialize_and_load();

void gamedata_clear();
// A source is a path or an array of sources. A file that can't be read is fatal.
void gamedata_load(const value& source);
