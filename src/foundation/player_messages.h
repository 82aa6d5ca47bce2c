#pragma once
// Messages to the player from the lower layers. The game sets the function that shows them in a box; until then they wait.

#include <functional>
#include <string>

void set_player_message_box(std::function<void(const std::string&)> show);
void tell_player(const std::string& english);  // the wording is also its key in the language tables

// A warning about saves, settings or mods. It waits in line, whatever happens to rooms and screens, until the game has shown it.
void warn_player(const std::string& english, bool at_once = false);  // `at_once` puts it first in the line
void take_back_warning(const std::string& english);                  // when it is no longer true; also if it is being shown
const std::string* oldest_warning();                                 // null when none waits
void oldest_warning_was_shown();
