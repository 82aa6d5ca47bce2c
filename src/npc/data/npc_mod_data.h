#pragma once
// What mods do to the NPC tables. Nothing here stops the game: a bad file or entry is skipped with a line in the log.

#include "npc/data/npc_fields.h"

#include <string>

void npc_data_mod_autoload();  // "gamedata/npc_preset.json" and "gamedata/npc.json" of every enabled mod

// `file` lies inside the mod's folder; `usage` is "npc" or "npc_preset". Returns how many entries were stored.
int npc_data_mod_load_file(const std::string& mod, const std::string& folder, const std::string& file, const std::string& usage);

// The patch laid over the entry of that id, or over the one that its "copy_from" names. Throws `npc_data_fault`.
value npc_data_mod_build_entry(const std::string& usage, key id, const value& patch, const std::string& path);
void npc_data_mod_merge(record& target, const record& patch);  // records key by key, all else whole

// For the functions that scripts call. False, after a report of the mod's mistake, when nothing was changed.
bool __npc_data_write(npc_key id, key field, const value& content);
bool __npc_data_copy(npc_key new_id, npc_key source);
