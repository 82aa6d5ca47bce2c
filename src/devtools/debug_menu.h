#pragma once
// The menu that F1 opens in debug mode. Its rows are in debug_entries.cpp.

void debug_menu_handle_keys();  // called once a frame in debug mode; handles F1, and the hot keys while the menu is closed
void debug_menu_open();         // only works while the player can move
void debug_menu_close();
bool debug_menu_is_open();
void debug_menu_reset_flags();  // sets every toggle to its default
