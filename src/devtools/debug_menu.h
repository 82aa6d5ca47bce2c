#pragma once

void debug_spawner_initialize();
void debug_menu_close();
void debug_menu_reset_flags();
void debug_menu_handle_keys();
bool debug_menu_is_open();
