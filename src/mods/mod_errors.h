#pragma once
// A mod's mistake is told to the player and never stops the game.

#include <string>

void mods_report_error(const std::string& message);
