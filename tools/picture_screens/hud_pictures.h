#pragma once

#include <string>

class running_game;

// The HUD in good and bad times, the pages of the PDA, and the small screens of the bunker.
void take_the_hud(running_game& game, const std::string& folder);
