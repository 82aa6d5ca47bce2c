// Screen functions that format and change texts, numbers and dates.

#include "world/screen_call.h"

#include "core/clock.h"
#include "core/text.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game_ui/news_text.h"
#include "script/errors.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

constexpr std::size_t longest_text = 16 << 20;
constexpr int minutes_a_day = 24 * 60;
constexpr double last_second = 253402300799;  // of the year 9999

std::string text(arguments given, std::size_t place) { return to_text(argument(given, place)); }

// Writes a number with at least `before` characters in front of the point and exactly `decimals` digits after it.
std::string fixed(double number, int before, int decimals)
{
    char digits[400];
    const auto end = std::to_chars(digits, std::end(digits), number, std::chars_format::fixed, std::clamp(decimals, 0, 20)).ptr;
    const std::string written(digits, end);
    const std::size_t whole = std::min(written.find('.'), written.size());
    return std::string(std::max<std::ptrdiff_t>(std::clamp(before, 0, 100) - std::ptrdiff_t(whole), 0), ' ') + written;
}

std::string two_digits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

std::string clock_time(double minutes)
{
    if (!std::isfinite(minutes))
        return "--:--";
    const int rest = static_cast<int>(nearest_whole(std::fmod(minutes, minutes_a_day)));
    const int of_day = (rest + minutes_a_day) % minutes_a_day;
    return two_digits(of_day / 60) + ":" + two_digits(of_day % 60);
}

std::string date(double seconds)
{
    const double known = std::isnan(seconds) ? 0 : std::clamp(seconds, 0.0, last_second);
    const calendar_date day = date_of_unix(static_cast<std::int64_t>(known));
    return std::to_string(day.day) + "/" + std::to_string(day.month) + "/" + std::to_string(day.year);
}

value from_hexadecimal(const value&, arguments given)
{
    const std::string digits = text(given, 0);
    std::uint64_t number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    return number;
}

// Stops a script whose text grows too long. A text that is inserted into itself at least doubles with each call, so it could
// fill the memory before the script's time limit is checked.
void check_length(std::size_t bytes)
{
    if (bytes > longest_text)
        throw script_error("text too long");
}

value replace_once(const value&, arguments given)
{
    const std::string content = text(given, 0), with = text(given, 2);
    check_length(content.size() + with.size());
    return replace_first(content, text(given, 1), with);
}

value replace_everywhere(const value&, arguments given)
{
    const std::string content = text(given, 0), what = text(given, 1), with = text(given, 2);
    const std::size_t kept = replace_all(content, what, "").size();
    const std::size_t places = what.empty() ? 0 : (content.size() - kept) / what.size();
    check_length(kept + places * with.size());
    return replace_all(content, what, with);
}

// Returns the place of a part in a text. The first character is 1; 0 means that the text doesn't contain the part.
value position(const value&, arguments given)
{
    const std::string part = text(given, 0), content = text(given, 1);
    const std::size_t place = part.empty() ? std::string::npos : content.find(part);
    return place == std::string::npos ? 0 : character_count(std::string_view(content).substr(0, place)) + 1;
}

// clang-format off
constexpr ui_exposed_function text_rows[] = {
    {"HexToDec", from_hexadecimal},
    {"StringFormat", call<fixed>},
    {"StringDecimal", [](const value&, arguments g) -> value { return fixed(argument(g, 0).number(), 1, 2); }},
    {"String3DP", [](const value&, arguments g) -> value { return fixed(argument(g, 0).number(), 1, 3); }},
    {"StringReplace", replace_once},
    {"StringReplaceAll", replace_everywhere},
    {"StringPos", position},
    {"StringWidth", [](const value&, arguments g) -> value { return text_width(text(g, 0)); }},
    {"StringMinutesTo24hrClock", call<clock_time>},
    {"DateTimeString", call<date>},
    {"StringNewsCleanup", call<string_news_cleanup>},
    {"Translate", [](const value&, arguments g) -> value { return language_get_string(text(g, 0)); }},
};
// clang-format on

}

function_table text_functions() { return text_rows; }
