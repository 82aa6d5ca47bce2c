/*
 * Keeps a slot's game clock as one count of whole game seconds and works out days, hours and
 * minutes from it on demand. time_played_load fills the count and starts the clock of the room,
 * and until then the getters answer with a fixed date. After that time_played_advance turns each
 * frame into game seconds and hands the whole ones to time_increment_seconds, which moves the
 * count and notices a new day or the restock hour. save_time writes both times back in the form
 * that the load expects.
 */
#include "environment/time/time_played.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "engine/world/frame.h"
#include "environment/time/restock.h"
#include "foundation/save_database.h"
#include "mods/mod_events.h"
#include "player/local_player.h"
#include "world/location.h"

#include <cmath>

namespace {

constexpr double game_speed = 18;
constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
constexpr std::int64_t restock_time = 7 * hour;
constexpr std::int64_t days_before_1970 = 25569;
constexpr double last_day = 2958465;  // of the year 9999
constexpr calendar_date first_morning{2018, 1, 1, 10, 0, 0}, without_a_clock{2018, 1, 10, 10, 0, 0};

// Whole seconds, since fractions of a day drift when they are added up.
struct slot_times {
    std::int64_t game_seconds = 0;  // since 30 December 1899
    double real_seconds = 0;
};
slot_state<slot_times> played;

struct room_clock {
    bool runs = false;
    // The part of a game second that frames have gathered but the clock hasn't taken yet.
    double game_seconds_remainder = 0;
};
room_state<room_clock> in_room;

// Older slots stored year, month, day and time separately. This replaces them by the days of today's form.
double take_legacy_time()
{
    db_open("general");
    const bool found = db_section_exists("Time");
    // Each part is deleted as it is read, and a missing one falls back to the first morning.
    const auto take = [](const char* part, int otherwise) {
        const int stored = db_read("Time", part).whole(otherwise);
        db_key_delete("Time", part);
        return stored;
    };
    const calendar_date first = first_morning;
    const double days =
        days_of(!found ? first
                       : calendar_date{take("Year", first.year), take("Month", first.month), take("Day", first.day),
                           take("Hour", first.hour), take("Minutes", 0), take("Seconds", 0)});
    if (found) {
        trace("Legacy time found, which is day ", days);
        // The value under "seconds" is in days, as time_played_load and save_time also have it.
        db_write("Game time played", "seconds", days);
    }
    db_close(true);
    return days;
}

bool stands_still()
{
    return game_is_paused() || map_is(area_id::prologue) || player_local_state_is(player_state::start, player_state::free_camera);
}

// At 10:25:40 the day is 37540 seconds old: 37540 % 86400 / 3600 gives hour 10, and 37540 % 3600 /
// 60 gives minute 25.
int part_of_day(std::int64_t unit, std::int64_t next_unit) { return static_cast<int>(played->game_seconds % next_unit / unit); }

}

time_played get_time_played() { return {static_cast<double>(played->game_seconds) / day, played->real_seconds}; }

void time_played_load()
{
    const value stored = db_read_ext("general", "Game time played", "seconds");
    double days = stored.is_number() ? stored.number() : take_legacy_time();
    // Written as a negation so that NaN fails it too. At least one day also keeps the subtraction
    // of restock_time from going below zero.
    if (!(days >= 1 && days <= last_day))
        days = days_of(first_morning);
    *played = {std::llround(days * day), db_read_ext("general", "Real time played", "seconds").number()};
    *in_room = {.runs = true};
}

void save_time()
{
    const time_played now = get_time_played();
    db_open("general");
    db_write("Game time played", "seconds", now.game_date);
    db_write("Real time played", "seconds", now.real_seconds);
    db_close();
}

void time_played_advance()
{
    constexpr double rounding_error = 1e-9;
    // Counted before the check below, so real time goes on while the game clock stands still.
    played->real_seconds += 1 / frame_rate();
    if (stands_still())
        return;
    double& remainder = in_room->game_seconds_remainder;
    remainder += game_speed / frame_rate();
    // At 180 frames a second ten steps of 0.1 add up to 0.9999999999999999. Without the tolerance
    // that second would come a frame late.
    const double whole = std::floor(remainder + rounding_error);
    remainder -= whole;
    time_increment_seconds(whole);
}

bool time_clock_runs() { return in_room->runs; }

calendar_date time_get_date()
{
    return in_room->runs ? date_of_unix(played->game_seconds - days_before_1970 * day) : without_a_clock;
}

int time_get_days() { return time_get_date().day; }
int time_get_hours() { return in_room->runs ? part_of_day(hour, day) : without_a_clock.hour; }
int time_get_minutes() { return in_room->runs ? part_of_day(minute, hour) : 0; }
int time_get_seconds() { return in_room->runs ? part_of_day(1, minute) : 0; }
double time_get_hours_fraction() { return time_get_hours() + time_get_minutes() / 60.0; }

void time_increment_seconds(double seconds)
{
    // Frames without a whole second end here, and so do negative amounts and NaN: the clock only
    // moves forward.
    if (!in_room->runs || !(seconds >= 1 && seconds < last_day * day))
        return;
    const std::int64_t before = played->game_seconds, after = before + std::llround(seconds);
    // The old day must be read before the count moves. 0 can mean "same day", as days of the month
    // begin at 1.
    const int day_before = before / day == after / day ? 0 : time_get_days();
    played->game_seconds = after;
    if (day_before)
        mods_perform_event("day_changed", day_before, time_get_days());
    // Shifted by seven hours, the day number changes at 07:00 instead of midnight. A jump over
    // several mornings restocks once.
    if ((before - restock_time) / day != (after - restock_time) / day)
        time_restock_traders();
}

void time_increment_minutes(double minutes) { time_increment_seconds(minutes * minute); }
void time_increment_hours(double hours) { time_increment_seconds(hours * hour); }
