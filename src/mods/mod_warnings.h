#pragma once
// Collects warnings for the mod manager: mistakes of mods that don't stop them, with or without an error window. A mod may use
// an id before it is created, even by a later mod. So whether an id exists is only checked when all mods have loaded.

#include "core/value.h"

#include <string>

struct ModData;

// Returns the running line of a script, such as "init.script, line 5". Empty when no file of a mod is running.
std::string mods_running_line();
std::string mods_text_with_line(std::string_view line, std::string_view text);  // the text alone when there is no line

// These two add a warning about the current mod, with the running line before it. `mods_expect` only warns when there is no
// such id after all mods have loaded. `is_logged` says that the log has the mistake already.
void mods_warn(const std::string& text, bool is_logged = false);
enum class mod_subject { item, caliber, npc, quest, sound, count };
void mods_expect(mod_subject subject, const value& id);

// Logs a mistake of a mod, mostly one in its "gamedata", and adds it to the warnings. `line` has to name the mod.
void mods_log_file_fault(std::string_view mod, const std::string& line);

std::string mods_warnings(const ModData& mod);  // one line for each warning
void mods_log_warnings();                       // call it when all mods have loaded; later warnings are logged as they come
bool mods_have_loaded();                        // all of them
void mods_forget_warnings();
