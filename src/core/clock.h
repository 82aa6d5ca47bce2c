#pragma once
// Time as the game sees it. Tests put a clock of their own in its place; no rule of the game depends on real time.

#include <cstdint>
#include <memory>

constexpr int frames_a_second = 60;  // in each the game makes one step, and all timers count them

struct calendar_date {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int millisecond = 0;  // only the real clock gives it: it orders two saves of the same second
};

class time_source {
public:
    virtual ~time_source() = default;
    virtual double microseconds() = 0;  // since the start, never backwards
    virtual calendar_date now() = 0;    // local
};

// A clock for tests. It moves only when `time` is set, or by a fixed step at each reading, so that time limits come to an end.
class manual_clock final : public time_source {
public:
    double microseconds() override { return time += per_reading; }
    calendar_date now() override { return date; }

    double time = 0;
    double per_reading = 0;
    calendar_date date;
};

time_source& game_clock();
// Returns the clock that was used so far. Null sets the real one.
std::shared_ptr<time_source> set_game_clock(std::shared_ptr<time_source> clock);

inline double milliseconds() { return game_clock().microseconds() / 1000; }

// Days since 30 December 1899, with the time of day as a fraction.
double days_of(const calendar_date& date);
calendar_date date_of(double days);
calendar_date date_of_unix(std::int64_t seconds);  // UTC
std::int64_t unix_time_of(const calendar_date& date);
