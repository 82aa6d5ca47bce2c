#pragma once
// The menu that F1 opens in debug mode. Its rows are in debug_entries.cpp.

void debug_menu_handle_keys();  // once a frame in debug mode: F1, and the rows' hot keys while the menu is closed
void debug_menu_open();         // only for a player who is free to move
void debug_menu_close();
bool debug_menu_is_open();
void debug_menu_reset_flags();  // every toggle returns to its default
