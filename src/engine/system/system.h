#pragma once
// The desktop around the game: boxes that wait for the player, the browser, how the program was started.

#include <string>
#include <vector>

void message_box(const std::string& text);      // waits until it is closed
void error_box(const std::string& text);        // the same, and the game goes on
void fatal_error_box(const std::string& text);  // before the program ends; the text is in the log already

bool open_url(const std::string& address);  // in the player's browser; http and https only

// Without a window nothing may wait: what would have been shown is kept here instead.
struct shown_text {
    enum class kind { message, error, fatal_error, address } what;
    std::string text;
};
void keep_shown_texts(bool keep);  // also when there is a window; forgets what was kept
const std::vector<shown_text>& shown_texts();

void set_launch_arguments(int count, const char* const* arguments);  // as main gets them, the program's name first
const std::vector<std::string>& launch_arguments();

std::string player_folder(const std::string& game);  // where the player's files of that game belong; made when missing

std::string call_stack(int entries = 64);  // innermost first, one entry a line; may be empty
bool debugger_attached();
