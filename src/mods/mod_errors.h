#pragma once
// A mod's mistake is told to the player and never stops the game.

#include <string>

void mods_trace_error(const std::string& message, bool report = true);  // without `report` only the log hears of it
