#pragma once
// Lets mods change the tables "npc" and "npc_preset". No mistake of a mod stops the game: a bad file or entry is skipped with a
// line in the log.

#include "npc/data/npc_fields.h"

#include <string>

void npc_data_mod_autoload();  // loads "gamedata/npc_preset.json" and "gamedata/npc.json" of every enabled mod

// `file` lies inside the mod's folder; `usage` is "npc" or "npc_preset". Returns how many entries were stored.
int npc_data_mod_load_file(const std::string& mod, const std::string& folder, const std::string& file, const std::string& usage);

// Returns the entry of that id with the patch merged into it. If the patch has a "copy_from", it is merged into a copy of the
// entry named there. Throws `npc_data_fault` when the result isn't valid.
value npc_data_mod_build_entry(const std::string& usage, key id, const value& patch, const std::string& path);
// Copies each value of the patch into the target. A record is merged with the one that stands there.
void npc_data_mod_merge(record& target, const record& patch);

// Behind the functions by which scripts change and copy definitions. If that isn't possible, they report the mod's mistake,
// change nothing and return false.
bool __npc_data_write(npc_key id, key field, const value& content);
bool __npc_data_copy(npc_key new_id, npc_key source);
