#pragma once
// Loads the mods. A mistake in one of them never stops the load.

#include "script/environment.h"

constexpr const char* mod_room = "r_mod_empty";

void mods_rebuild_data();  // finds all mods, and compiles and starts the enabled ones; call it after the game data was loaded
// Unloads the mods, then loads the game data and the mods again, as the manager's "Reload" does. Only possible in the main menu.
void mods_reload_gamedata();
void mods_load();  // only for the instance `mods`

const ref<script_environment>& mods_environment();  // the names that scripts can use; null before the first load
