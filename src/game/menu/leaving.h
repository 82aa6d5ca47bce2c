#pragma once
// The ways back to the menu, and out of the game.

void exit_to_main_menu();             // saves the hub; a raid is lost
void exit_to_main_menu_permadeath();  // deletes the slot as well
void game_end();                      // ends the program once everything is written
void game_close();                    // ends the program in whichever room, saving what can be saved
void game_close_by_hand();            // the same, but a raid is paused first, and the player asked whether to give it up
bool game_is_closing();               // the game has been saved for the last time, and ends in a moment
