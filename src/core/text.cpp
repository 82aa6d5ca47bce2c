/*
 * Decodes and encodes UTF-8 one character at a time and builds counting, cutting, repairing and
 * case changes on that. next_character moves the byte position on by at least one, even for
 * malformed input, so the loops around it end. Case changes run decoded characters through a table
 * of letter ranges. Replacing, splitting and trimming work on bytes instead, and numbers go
 * through charconv. No state is kept between calls.
 */
#include "core/text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

// Steps past the first byte before checking anything, so a malformed sequence uses up one byte and
// the next call starts right behind it: the cut-off pair e2 82 gives two bad characters.
char32_t next_character(std::string_view text, std::size_t& position)
{
    const auto first = static_cast<unsigned char>(text[position++]);
    if (first < 0x80)
        return first;
    const int more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
    // 80 to bf are following bytes, c0 and c1 could start only overlong forms, and bytes above f4
    // lead past 0x10ffff. The length test keeps the loop below inside the text.
    if (first < 0xc2 || first > 0xf4 || position + more > text.size())
        return bad_character;
    // The mask leaves 5, 4 or 3 bits for 1, 2 or 3 following bytes. For e2 82 ac this gives 2,
    // then 0x82, then 0x20ac.
    char32_t character = first & (0x3f >> more);
    for (int i = 0; i < more; ++i) {
        const auto byte = static_cast<unsigned char>(text[position + i]);
        if ((byte & 0xc0) != 0x80)
            return bad_character;
        character = character << 6 | (byte & 0x3f);
    }
    // The smallest character that needs this many following bytes. Without the test, e0 80 af
    // would pass as a second spelling of '/'.
    constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
    if (character < least[more] || character > 0x10ffff || (character >= 0xd800 && character < 0xe000))
        return bad_character;
    position += more;
    return character;
}

void append_character(std::string& text, char32_t c)
{
    // Surrogates and numbers past 0x10ffff have no UTF-8 form; replacing them keeps the output
    // well-formed.
    if (c > 0x10ffff || (c >= 0xd800 && c < 0xe000))
        c = bad_character;
    const auto first = [&](int mark, int shift) { text += static_cast<char>(mark | c >> shift); };
    const auto next = [&](int shift) { text += static_cast<char>(0x80 | (c >> shift & 0x3f)); };
    if (c < 0x80)
        text += static_cast<char>(c);
    else if (c < 0x800) {
        first(0xc0, 6);
        next(0);
    } else if (c < 0x10000) {
        first(0xe0, 12);
        next(6);
        next(0);
    } else {
        first(0xf0, 18);
        next(12);
        next(6);
        next(0);
    }
}

std::size_t find_malformed(std::string_view text)
{
    constexpr std::uint64_t high_bits = 0x8080808080808080u;
    for (std::size_t position = 0; position < text.size();) {
        std::uint64_t eight;
        // Eight ASCII bytes are skipped at once, as none has its high bit set. The last few bytes
        // go one by one, so that the copy doesn't read past the text.
        if (position + sizeof eight <= text.size()) {
            std::memcpy(&eight, text.data() + position, sizeof eight);
            if ((eight & high_bits) == 0) {
                position += sizeof eight;
                continue;
            }
        }
        const std::size_t start = position;
        // A genuine U+FFFD decodes to the same value as a failure, so its three bytes tell them
        // apart.
        if (next_character(text, position) == bad_character && text.substr(start, 3) != "\xef\xbf\xbd")
            return start;
    }
    return std::string_view::npos;
}

std::string well_formed(std::string_view text)
{
    std::string out;
    out.reserve(text.size());
    for (std::size_t position = 0; position < text.size();)
        append_character(out, next_character(text, position));
    return out;
}

std::size_t character_count(std::string_view text)
{
    std::size_t count = 0;
    for (std::size_t position = 0; position < text.size(); ++count)
        next_character(text, position);
    return count;
}

std::string substring(std::string_view text, std::size_t first, std::size_t count)
{
    std::size_t start = 0;
    // Stops at the end of the text, so a `first` beyond it gives an empty result and not an
    // exception from substr.
    while (first > 0 && start < text.size()) {
        next_character(text, start);
        --first;
    }
    std::size_t end = start;
    while (count > 0 && end < text.size()) {
        next_character(text, end);
        --count;
    }
    return std::string(text.substr(start, end - start));
}

std::string replace_first(std::string_view text, std::string_view what, std::string_view with)
{
    std::string result(text);
    // An empty `what` would be found at 0 and put `with` in front; the text is left unchanged
    // instead.
    if (const std::size_t place = text.find(what); place != text.npos && !what.empty())
        result.replace(place, what.size(), with);
    return result;
}

std::string replace_all(std::string_view text, std::string_view what, std::string_view with)
{
    std::string out;
    std::size_t copied = 0;
    if (!what.empty()) {
        // The search goes on behind the match in the source, so inserted text isn't searched
        // again: "aa" to "b" turns "aaa" into "ba".
        for (std::size_t found; (found = text.find(what, copied)) != std::string_view::npos; copied = found + what.size()) {
            out.append(text, copied, found - copied);
            out += with;
        }
    }
    out.append(text, copied);
    return out;
}

std::vector<std::string> split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> pieces;
    std::size_t found;
    // An empty separator would match at 0 forever, so it gives the whole text as one piece.
    while (!separator.empty() && (found = text.find(separator)) != std::string_view::npos) {
        pieces.emplace_back(text.substr(0, found));
        text.remove_prefix(found + separator.size());
    }
    pieces.emplace_back(text);
    return pieces;
}

// The words are views into the caller's text, which has to outlive them.
std::vector<std::string_view> split_words(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n";
    std::vector<std::string_view> words;
    for (std::size_t at = text.find_first_not_of(blanks); at != text.npos;) {
        // The last word may have no blank behind it; npos then becomes the end of the text.
        const std::size_t end = std::min(text.find_first_of(blanks, at), text.size());
        words.push_back(text.substr(at, end - at));
        at = text.find_first_not_of(blanks, end);
    }
    return words;
}

std::string join(const std::vector<std::string>& pieces, std::string_view separator)
{
    std::string out;
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        if (i > 0)
            out += separator;
        out += pieces[i];
    }
    return out;
}

std::string_view trim(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n\v\f";
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    return text.substr(0, text.find_last_not_of(blanks) + 1);  // npos + 1 is 0
}

namespace {

// A range of capitals. Each small letter lies `step` behind its capital. With step 0 the range holds capitals and small
// letters in turn, and begins with a capital.
struct letter_run {
    char32_t first, last;
    int step;
};
// clang-format off
constexpr letter_run letter_runs[] = {
    {'A', 'Z', 32}, {0xc0, 0xd6, 32}, {0xd8, 0xde, 32}, {0x100, 0x12f, 0}, {0x132, 0x137, 0}, {0x139, 0x148, 0},
    {0x14a, 0x177, 0}, {0x179, 0x17e, 0}, {0x218, 0x21b, 0}, {0x391, 0x3a1, 32}, {0x3a3, 0x3ab, 32}, {0x400, 0x40f, 80},
    {0x410, 0x42f, 32}, {0x460, 0x481, 0}, {0x48a, 0x4bf, 0}, {0x4d0, 0x52f, 0}, {0x1e00, 0x1e95, 0},
};
// clang-format on

template <typename Change> std::string each_character(std::string_view text, Change change)
{
    std::string out;
    out.reserve(text.size());
    for (std::size_t position = 0; position < text.size();) {
        const std::size_t start = position;
        const char32_t c = next_character(text, position);
        // Unchanged characters are copied as bytes, so malformed ones come through as they were
        // instead of turning into bad_character.
        if (const char32_t changed = change(c); changed != c)
            append_character(out, changed);
        else
            out.append(text, start, position - start);
    }
    return out;
}

template <typename Change> std::string change_first(std::string_view text, Change change)
{
    if (text.empty())
        return {};
    std::size_t position = 0;
    next_character(text, position);
    return each_character(text.substr(0, position), change) + std::string(text.substr(position));
}

}

char32_t lower_character(char32_t c)
{
    if (c == 0x178 || c == 0x130)
        return c == 0x178 ? 0xff : 'i';
    // With step 0, an even offset is a capital: 0x100 becomes 0x101, while 0x101 stays.
    for (const letter_run& run : letter_runs)
        if (c >= run.first && c <= run.last)
            return run.step ? c + run.step : (c - run.first) % 2 == 0 ? c + 1 : c;
    return c;
}

char32_t upper_character(char32_t c)
{
    if (c == 0xff || c == 0x131)
        return c == 0xff ? 0x178 : 'I';
    for (const letter_run& run : letter_runs) {
        // Tests the range of the small letters: 0x451 lies in 0x450 to 0x45f and becomes 0x401.
        if (run.step && c >= run.first + run.step && c <= run.last + run.step)
            return c - run.step;
        if (!run.step && c >= run.first && c <= run.last)
            return (c - run.first) % 2 == 1 ? c - 1 : c;
    }
    return c;
}

std::string lower(std::string_view text) { return each_character(text, lower_character); }
std::string upper(std::string_view text) { return each_character(text, upper_character); }
std::string string_make_first_lowercase(std::string_view text) { return change_first(text, lower_character); }
std::string string_make_first_uppercase(std::string_view text) { return change_first(text, upper_character); }

double parse_number(std::string_view text, double otherwise)
{
    // from_chars skips no blanks and takes no plus sign, so both are removed first.
    text = trim(text);
    if (text.starts_with('+'))
        text.remove_prefix(1);
    // `from_chars` would take the start of "information" for infinity.
    const std::size_t first = text.starts_with('-') ? 1 : 0;
    // The first digit or point has to stand at the start or right behind the minus. What follows
    // the number is ignored, so "12px" gives 12.
    if (text.find_first_of(".0123456789") != first)
        return otherwise;
    double number = otherwise;
    const auto end = std::from_chars(text.data(), text.data() + text.size(), number);
    return end.ec == std::errc() ? number : otherwise;
}

std::string format_number(double number, int decimals)
{
    char digits[400];
    const auto end = std::to_chars(digits, std::end(digits), number, std::chars_format::fixed, decimals);
    std::string_view text(digits, end.ptr - digits);
    // Without a point the zeros belong to the number, as in 100. With two decimals, -0.001 goes
    // from -0.00 to -0 and then to 0.
    if (text.find('.') != std::string_view::npos) {
        text = text.substr(0, text.find_last_not_of('0') + 1);
        if (text.ends_with('.'))
            text.remove_suffix(1);
    }
    return std::string(text == "-0" ? "0" : text);
}
