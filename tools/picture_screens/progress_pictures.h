#pragma once

#include <string>

class running_game;

// The PDA's pages of a new and of a seasoned player, and every module of the base at every level.
void take_the_progress(running_game& game, const std::string& folder);
