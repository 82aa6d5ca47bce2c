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
    double newest_version = 0;  // files have this one or 0
    void (*clear)() = nullptr;  // before everything is loaded again
    // The records of one file; without it they are stored as they stand.
    ref<record> (*prepare)(const value& file, const std::string& path) = nullptr;
    void (*loaded)(gamedata_table& table) = nullptr;  // after the last file
};

void gamedata_register(const gamedata_usage& usage);  // a usage that is known gets the new owner

gamedata_table& gamedata(std::string_view usage);  // fatal for a usage that there is not. Stays in its place for the whole run

// The whole load: every table afresh, then every owner hears of it, in the order of their first registration.
void gamedata_initialize_and_load();

void gamedata_clear();
void gamedata_load(const value& source);  // a path, or an array of sources. What can't be read is fatal
