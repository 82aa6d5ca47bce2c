#pragma once
// Reports the mistakes of mods to the player. They never stop the game.

#include <exception>
#include <functional>
#include <string>
#include <string_view>

struct ModData;

// Writes a log line, adds a warning to the mod manager, writes a crash report and opens an error window. Without `report`,
// there is neither report nor window.
void mods_trace_error(const std::string& message, bool report = true);

// Reports 'Mod "<name>" ', `what` and the error's text. The label names the code that failed.
void mods_report_failure(ModData* mod, std::string_view label, std::string_view what, std::string_view error, bool report = true);

// Both mark the current mod as failed and write a crash report, but open no window.
void mods_script_throw_error(const std::exception& error);
void mods_compile_error(const std::exception& error);

// For code that has caught an error of a script. Returns the error's text, with the file and line where it happened before it.
std::string mods_caught_error_text(const std::exception& error);

void mods_forget_shown_errors();  // called at each load, as the same window is only shown once between two loads

// The listener gets the text of each error that the first two functions report. tools/running_game uses it.
void set_mod_error_listener(std::function<void(const std::string& message)> listener);
