#include "environment/time/time_played.h"

#include "core/clock.h"
#include "core/lifetime.h"
#include "foundation/save_database.h"

namespace {

constexpr double frame_seconds = 1.0 / 60;
constexpr double game_speed = 18;
constexpr calendar_date first_morning{2018, 1, 1, 10, 0, 0};
slot_state<time_played> played;

}

time_played get_time_played() { return *played; }

void time_played_load()
{
    *played = {.game_date = db_read_ext("general", "Game time played", "seconds").number(days_of(first_morning)),
        .real_seconds = db_read_ext("general", "Real time played", "seconds").number()};
}

void time_played_advance()
{
    played->real_seconds += frame_seconds;
    played->game_date += frame_seconds * game_speed / 86400;
}
