#pragma once
// A mod's mistake is told to the player and never stops the game.

#include <exception>
#include <functional>
#include <string>
#include <string_view>

struct ModData;

// Log line, crash report and error window; without `report` only the log and the mod manager hear of it.
void mods_trace_error(const std::string& message, bool report = true);

// Reports 'Mod "<name>" ', `what` and the error's text. The label names the code that failed.
void mods_report_failure(ModData* mod, std::string_view label, std::string_view what, std::string_view error, bool report = true);

// Both mark the current mod as failed and write the crash report, without a window.
void mods_script_throw_error(const std::exception& error);
void mods_compile_error(const std::exception& error);

// For the code that catches what a script has thrown: the error, after the file and line in which it happened.
std::string mods_caught_error_text(const std::exception& error);

void mods_forget_shown_errors();  // a window is shown once in a load

// Told of every message, like the log's listener.
void set_mod_error_listener(std::function<void(const std::string& message)> listener);
