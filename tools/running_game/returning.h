#pragma once
// How a player comes back to a game after the program has ended.

#include "running_game.h"

// Starts the program again and continues the game that was played last. Nothing is written on the way out, as after a crash.
void continue_after_crash(running_game& game);
