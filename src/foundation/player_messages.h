#pragma once
// What the lower layers have to tell the player. The game shows it in its own box; until it does, messages wait.

#include <functional>
#include <string>

void set_player_message_box(std::function<void(const std::string&)> show);
void tell_player(const std::string& english);  // the wording is also its key in the language tables

// Bad news about the save files. It waits in line, whatever happens to rooms and screens, until the game has shown it.
void warn_player(const std::string& english, bool at_once = false);  // at once: ahead of those that wait
const std::string* oldest_warning();                                 // null when none waits
void oldest_warning_was_shown();
