#pragma once
// Pausing puts the whole room to sleep and lays the menu over it.

void game_pause();  // does nothing while the game can't be paused
void game_unpause();
bool game_in_focus();  // true while the window has the focus
