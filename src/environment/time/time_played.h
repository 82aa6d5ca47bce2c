#pragma once
// The clock of the game's world, and how long a slot has been played. The clock runs in the hub and on raids, 18 seconds in a
// real one. Outside a played room it reads day 10, 10:00:00, and can't be advanced.

#include "core/clock.h"

struct time_played {
    double game_date = 0;  // days since 30 December 1899
    double real_seconds = 0;
};
time_played get_time_played();
void time_played_load();     // from the slot, in every room that is played in
void save_time();            // into the slot
void time_played_advance();  // by a frame

bool time_clock_runs();  // in a played room
calendar_date time_get_date();
int time_get_days();  // of the month
int time_get_hours();
int time_get_minutes();
int time_get_seconds();
double time_get_hours_fraction();  // with the minutes, without the seconds

// A new day is told to mods, and passing 07:00 restocks the traders.
void time_increment_seconds(double seconds);
void time_increment_minutes(double minutes);
void time_increment_hours(double hours);
