#pragma once
// What the player has to know about the save files. The game shows it in its own box; until it does, messages wait.

#include <functional>
#include <string>

void set_player_message_box(std::function<void(const std::string&)> show);
void tell_player(const std::string& english);  // the wording is also its key in the language tables
