#pragma once
// The clock of the game's world, and how long a slot has been played, counted in the hub and on raids.

struct time_played {
    double game_date = 0;  // days since 30 December 1899
    double real_seconds = 0;
};
time_played get_time_played();
void time_played_load();     // from the slot, in every room that is played in
void time_played_advance();  // by a frame
