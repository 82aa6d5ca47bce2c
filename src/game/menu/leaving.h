#pragma once
// The ways back to the menu, and out of the game.

void exit_to_main_menu();             // saves the hub; a raid is lost
void exit_to_main_menu_permadeath();  // deletes the slot as well
void game_end();                      // ends the program once everything is written
void game_close();                    // the window was closed, in whichever room
