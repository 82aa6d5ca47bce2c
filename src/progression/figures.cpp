/*
 * Fills the brackets in translated texts with numbers. text_with_figures() translates first and
 * then finds each bracket; figure_for() splits its content into a name and a form, asks the given
 * source for the number and formats it.
 */
#include "progression/figures.h"

#include "core/clock.h"
#include "core/find.h"
#include "core/geometry.h"
#include "foundation/helpers.h"
#include "foundation/language.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double frames_a_minute = 60 * frames_a_second;

// The part after the colon picks the form. The empty name serves brackets without a colon.
struct figure_form {
    std::string_view name;
    double (*convert)(double);
};
// clang-format off
constexpr figure_form forms[] = {
    {"",         [](double number) { return number; }},
    {"percent",  [](double share)  { return share * 100; }},
    {"change",   [](double factor) { return (factor - 1) * 100; }},
    {"seconds",  [](double frames) { return frames / frames_a_second; }},
    {"a_minute", [](double rate)   { return rate * frames_a_minute; }},
};
// clang-format on

// The number has no sign, as the words around it say "more" or "less".
std::optional<std::string> figure_for(std::string_view placeholder, const figure_source& figure_of)
{
    const std::size_t colon = placeholder.find(':');
    const std::string_view form_name = colon == placeholder.npos ? "" : placeholder.substr(colon + 1);
    const auto* form = find_in(forms, form_name, &figure_form::name);
    const auto number = figure_of(placeholder.substr(0, colon));
    // An unknown form is treated like an unknown number, and the bracket stays in the text.
    if (!number || !form)
        return std::nullopt;
    // Rounds to tenths. For "change", 0.925 gives -7.5, then 75 tenths and "7.5", while 0.75 gives
    // "25" without a decimal. The limit of 1e9 keeps the value within the range of the whole
    // number.
    const auto tenths = static_cast<long long>(nearest_whole(std::min(std::abs(form->convert(*number)), 1e9) * 10));
    return tenths % 10 == 0 ? concat(tenths / 10) : concat(tenths / 10, ".", tenths % 10);
}

}

std::string text_with_figures(std::string_view text, const figure_source& figure_of)
{
    std::string filled = language_get_string(text);
    for (std::size_t open = filled.find('['); open != filled.npos; open = filled.find('[', open + 1)) {
        const std::size_t close = filled.find(']', open);
        if (close == filled.npos)
            break;
        // The view into the text is used up before replace() changes that text. The search then
        // goes on one place after the bracket's start, so a bracket that stays isn't found again.
        if (const auto figure = figure_for(std::string_view(filled).substr(open + 1, close - open - 1), figure_of))
            filled.replace(open, close - open + 1, *figure);
    }
    return filled;
}

std::string description_with_figures(const value& definition)
{
    return text_with_figures(definition["desc"].text(), [&](std::string_view field) {
        // A field that is absent or holds a text gives no number, so its bracket stays.
        const value number = definition[field];
        return number.is_number() ? std::optional(number.number()) : std::nullopt;
    });
}
