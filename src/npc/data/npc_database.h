#pragma once
// Loading and checking the tables "npc" and "npc_preset".
//
// Files of version 0 hold entries as the getters read them. Files of version 1 are written by hand: what an NPC leaves out is its
// preset's, and every entry is checked, partly at once and partly when all files are loaded.

#include "npc/data/npc_fields.h"
#include "world/gamedata.h"

#include <stdexcept>
#include <string>

// The entry that a check is about, and what a failure does: our own data stops the game, a mod's throws `npc_data_fault`.
struct npc_data_source {
    std::string path;
    std::string usage;
    key id;
    bool errors_are_thrown = false;
};

class npc_data_fault : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

[[noreturn]] void __npc_data_error(const npc_data_source& source, std::string_view field, std::string_view message);
void __npc_data_value_check(const npc_data_source& source, key field, const value& content);

// One entry of version 1 in the form that the getters read; the entry itself may be changed on the way.
value npc_data_prepare_entry(const npc_data_source& source, const value& entry);
void __npc_data_check_entry(const npc_data_source& source, const record& entry);  // against the other tables

ref<record> npc_data_prepare(const value& file, const std::string& path);  // and queues the entries for npc_data_validate
void npc_data_validate();

// For the loader of game data.
void npc_data_clear();
inline void npc_data_loaded(gamedata_table&) { npc_data_validate(); }
