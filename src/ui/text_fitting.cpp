/*
 * Measures texts in order to shorten, place or break them, writes numbers as Roman numerals and
 * maps font names to fonts. The measuring depends on the drawing state: text_find_draw_area() and
 * text_split() use the font that is set, so it has to be set before they are called, while
 * string_clip() sets its own.
 */
#include "ui/text_fitting.h"

#include "core/text.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"

#include <algorithm>

std::string string_clip(double width, double height, std::string_view text, const ui_font& font)
{
    drawing().font = font.font;
    const auto fits = [&](std::string_view candidate) {
        const point size = text_size(candidate, {.separation = font.line_height, .wrap_width = width});
        return size.x <= width && size.y <= height;
    };
    if (fits(text))
        return std::string(text);

    const auto beginning = [&](std::size_t characters) { return substring(text, 0, characters) + "..."; };
    // Halves the range between a length taken to fit and one known not to. With 8 characters of
    // which 3 fit, it tries 4, 2 and 3. The length 0 is never measured, so a box too small even
    // for the dots still gets them.
    std::size_t fitting = 0, too_long = character_count(text);
    while (too_long - fitting > 1) {
        const std::size_t middle = (fitting + too_long) / 2;
        (fits(beginning(middle)) ? fitting : too_long) = middle;
    }
    return beginning(fitting);
}

rectangle text_find_draw_area(double x, double y, std::string_view text)
{
    const point size = text_size(text);
    // The alignment counts in half sizes: for a text 100 wide at x 300, 1 gives a left edge of 250
    // and 2 gives 200.
    const double left = x - size.x * static_cast<int>(drawing().align_x) / 2;
    const double top = y - size.y * static_cast<int>(drawing().align_y) / 2;
    return {left, top, left + size.x, top + size.y};
}

namespace {

// At least one character, however narrow the room.
std::size_t bytes_that_fit(std::string_view word, double width)
{
    std::size_t end = 0;
    next_character(word, end);
    for (std::size_t next = end; next < word.size(); end = next) {
        next_character(word, next);
        if (text_width(word.substr(0, next)) > width)
            break;
    }
    return end;
}

}

std::string text_split(std::string_view text, double width, bool hard_break)
{
    std::string result;
    while (!text.empty()) {
        const auto& lines = lay_out_text(text, {.wrap_width = std::max(width, 0.0)}).lines;
        const auto too_wide =
            std::find_if(lines.begin(), lines.end(), [=](const text_line& l) { return hard_break && l.width > width; });
        std::size_t at = 0;
        for (auto line = lines.begin(); line != too_wide; ++line) {
            // Up to the start of the next line rather than the end of this one, which is what
            // keeps the blank between them.
            const std::size_t end = line + 1 == lines.end() ? text.size() : (line + 1)->first;
            result += text.substr(at, end - at);
            if (end < text.size() && !result.ends_with('\n'))
                result += '\n';
            at = end;
        }
        if (too_wide == lines.end())
            break;
        const std::string_view word = text.substr(at, too_wide->last - at);
        const std::size_t cut = bytes_that_fit(word, width);
        result += word.substr(0, cut);
        // The rest is laid out afresh, so the tail of the cut word can share a line with the words
        // after it. At least one character goes each round, so the loop ends even at width 0.
        text.remove_prefix(at + cut);
        if (!text.empty() && text.front() != '\n')
            result += '\n';
    }
    return result;
}

std::string number_to_roman(int number)
{
    struct symbol {
        int amount;
        const char* letters;
    };
    static constexpr symbol symbols[] = {
        {100, "C"}, {90, "XC"}, {50, "L"}, {40, "XL"}, {10, "X"}, {9, "IX"}, {5, "V"}, {4, "IV"}, {1, "I"}};
    if (number == 0)
        return "0";
    std::string roman;
    // Takes the largest amount as often as it goes in, so 194 becomes C, XC, IV. The order must
    // stay descending, with 9 ahead of 5, or 9 would come out as VIIII.
    for (const symbol& s : symbols)
        for (; number >= s.amount; number -= s.amount)
            roman += s.letters;
    return roman;
}

ui_font ui_font_of(std::string_view name) { return name == "default" ? ui_font() : uiHost().resolve_font(name); }

std::string ui_font_name(const value& font)
{
    return font.is_text() ? std::string(font.text()) : font_name(font_id(font.asset()));
}
