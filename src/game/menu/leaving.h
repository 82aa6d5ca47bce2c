#pragma once
// The ways back to the menu, and out of the game.

void exit_to_main_menu();             // the hub is saved, a raid is lost
void exit_to_main_menu_permadeath();  // and with it the slot
void game_end();                      // in order: what still has to be written is written first
void game_close();                    // the window was closed, in whichever room
