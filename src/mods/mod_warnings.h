#pragma once
// Mistakes that don't make a mod fail, kept for the mod manager: what the mod was told in a window, and what the game leaves out
// without one. An id may be named before it is created, also by a later mod, so it is wrong only when all mods have loaded.

#include "core/value.h"

#include <string>

struct ModData;

// Such as "init.script, line 5: ". Empty when no file of a mod is running.
std::string mods_running_line();

// Both are about the current mod, and note the line that is running.
void mods_warn(const std::string& text);
enum class mod_subject { item, caliber, npc, quest, sound };
void mods_expect(mod_subject subject, const value& id);

// Something in a mod's "gamedata" that is left out. The line says which mod and file it is about.
void mods_log_file_fault(std::string_view mod, const std::string& line);

std::string mods_warnings(const ModData& mod);  // a line each
void mods_log_warnings();
void mods_forget_warnings();
