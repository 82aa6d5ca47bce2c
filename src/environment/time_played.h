#pragma once
// How long a slot has been played, counted in the hub and on raids.

struct time_played { double game_seconds = 0, real_seconds = 0; };
time_played get_time_played();
