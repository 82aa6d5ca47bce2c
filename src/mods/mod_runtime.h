#pragma once
// Loading the mods. Nothing that a mod does wrong stops a load.

#include "script/environment.h"

constexpr const char* mod_room = "r_mod_empty";

void mods_rebuild_data();     // finds, compiles and starts the mods anew, after the game data was loaded
void mods_reload_gamedata();  // the manager's refresh: ends the mods, then loads the game data and the mods again. Not under play
void mods_load();             // for the instance `mods` alone

const ref<script_environment>& mods_environment();  // of this load; null before the first
