#pragma once
// Pausing puts the whole room to sleep and lays the menu over it.

void game_pause();  // unless this is no moment for it
void game_unpause();
bool game_in_focus();  // the window, that is
