/*
 * Provides the replaceable clock and converts between calendar dates, Unix seconds and fractional
 * days. All conversions meet in Unix seconds, and none of them applies a time zone.
 */
#include "core/clock.h"

#include <chrono>
#include <cmath>
#include <ctime>
#include <utility>

namespace {

class real_clock final : public time_source {
public:
    double microseconds() override
    {
        return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start_).count();
    }

    calendar_date now() override
    {
        // One reading serves both the seconds and the milliseconds, so they can't fall on
        // different sides of a full second.
        const auto since_1970 = std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1);
        const std::time_t seconds = since_1970 / 1000;
        std::tm local{};
        localtime_r(&seconds, &local);
        // `std::tm` counts years from 1900 and months from 0.
        return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec,
            int(since_1970 % 1000)};
    }

private:
    std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};

std::shared_ptr<time_source>& current()
{
    static std::shared_ptr<time_source> clock = std::make_shared<real_clock>();
    return clock;
}

constexpr std::int64_t seconds_a_day = 86400;
constexpr int days_1899_to_1970 = 25569;  // from 30 December 1899 to 1 January 1970

}

time_source& game_clock() { return *current(); }

std::shared_ptr<time_source> set_game_clock(std::shared_ptr<time_source> clock)
{
    // A reference from `game_clock` lives only as long as its clock, so don't keep one across this
    // call.
    return std::exchange(current(), clock ? std::move(clock) : std::make_shared<real_clock>());
}

std::int64_t unix_time_of(const calendar_date& d)
{
    using namespace std::chrono;
    // Months beyond 1 to 12 carry over into the years, days beyond the month's end into the next.
    const auto month_start = year(d.year) / January / 1 + months(d.month - 1);
    // Month 14 of 1970 is February 1971, so its day 1 gives 365 + 31 = 396 days.
    const std::int64_t days = sys_days(month_start).time_since_epoch().count() + d.day - 1;
    return days * seconds_a_day + d.hour * 3600LL + d.minute * 60LL + d.second;
}

calendar_date date_of_unix(std::int64_t seconds)
{
    using namespace std::chrono;
    // Rounds down, also before 1970: second -1 falls on day -1 with a rest of 86399, which is
    // 23:59:59 on 31 December 1969.
    const auto day = floor<days>(sys_seconds(std::chrono::seconds(seconds)));
    const year_month_day date(day);
    const auto rest = static_cast<int>(seconds - day.time_since_epoch().count() * seconds_a_day);
    return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())), rest / 3600, rest / 60 % 60, rest % 60};
}

double days_of(const calendar_date& date)
{
    // Noon on 1 January 1970 gives 25569.5.
    return days_1899_to_1970 + (static_cast<double>(unix_time_of(date)) + date.millisecond / 1000.0) / seconds_a_day;
}

// Rounds to the nearest second, because most times of day have no exact fraction. Milliseconds are
// lost here.
calendar_date date_of(double days) { return date_of_unix(std::llround((days - days_1899_to_1970) * seconds_a_day)); }
