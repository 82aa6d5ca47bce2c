#pragma once
// Loading and checking the tables "npc" and "npc_preset".
//
// Files of version 0 hold entries in the form that the getters read. Files of version 1 are written by hand: an NPC takes each
// field that it leaves out from its preset. Every entry of version 1 is checked, partly when its file is read and partly when
// all files are loaded.

#include "npc/data/npc_fields.h"
#include "world/gamedata.h"

#include <stdexcept>
#include <string>

// The entry that is being checked. A mistake in the game's own data stops the game; one in a mod's data throws
// `npc_data_fault`.
struct npc_data_source {
    std::string path;
    std::string usage;
    key id;
    bool errors_are_thrown = false;  // set for mods
};

class npc_data_fault : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

[[noreturn]] void __npc_data_error(const npc_data_source& source, std::string_view field, std::string_view message);
void __npc_data_value_check(const npc_data_source& source, key field, const value& content);

// Returns an entry of version 1 in the form that the getters read. `entry` itself may be changed.
value npc_data_prepare_entry(const npc_data_source& source, const value& entry);
// Checks what an entry needs from other data: that its preset and its states exist, that the preset has the values which the
// entry inherits, and that the "ai" blocks of both are sound.
void __npc_data_check_entry(const npc_data_source& source, const record& entry);

// Prepares all entries of a file, and queues them for npc_data_validate(), which checks them once all files are loaded.
ref<record> npc_data_prepare(const value& file, const std::string& path);
void npc_data_validate();

// The loader of game data calls these, before the first file and after the last.
void npc_data_clear();
inline void npc_data_loaded(gamedata_table&) { npc_data_validate(); }
