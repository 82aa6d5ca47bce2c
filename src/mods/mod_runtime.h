#pragma once

void mods_rebuild_data();  // finds, compiles and starts the mods anew, after the game data was loaded
