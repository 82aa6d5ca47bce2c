#pragma once

// What must be done to tables of the game data whenever they are loaded, for all modules that have no more to say about them.
void gamedata_setup_start_up();
