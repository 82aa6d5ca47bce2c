#pragma once
// The game's data files. "gamedata_order.json" lists them, and each fills the table of its usage:
//     {"version": 0, "usage": "caliber", "data": {"a9x18": {"name": "9x18"}}, "order": ["a9x18"]}
//
// A table is raw JSON until the module that owns it registers for it. Records are shared: a change in place is seen by all.

#include "core/value.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct gamedata_table {
    std::string_view usage;
    ref<record> records = make_ref<record>();      // by id
    std::vector<key> ids = {};                     // in the order of the data
};

struct gamedata_owner {
    std::function<void()> clear = {};                                          // before everything is loaded again
    // The records of one file; without it they are stored as they stand.
    std::function<ref<record>(const value& file, const std::string& path)> prepare = {};
    std::function<void(gamedata_table&)> loaded = {};                          // after the last file
};

void gamedata_start_up();                          // without tables or owners
void gamedata_register(std::string_view usage, gamedata_owner owner);

gamedata_table& gamedata(std::string_view usage);  // fatal for a usage that there is not. Stays in its place for the whole run

// The whole load: every table afresh, then every owner hears of it, in the order of the usages in gamedata.cpp.
void gamedata_initialize_and_load();

void gamedata_clear();
void gamedata_load(const value& source);           // a path, or an array of sources. What can't be read is fatal
