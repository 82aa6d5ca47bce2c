#pragma once
// What a player has been shown, for the first time and never again.

void save_ftue();
void ftue_first_departure();  // the player has left for a raid
