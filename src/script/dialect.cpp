/*
 * Sets up the two dialects as constant data and answers two questions about them: which token a
 * word is, and how tightly an operator binds. Each dialect refers to a table of words and to a
 * list of levels, whose order is the precedence. A spelling may differ in meaning between the
 * tables: `//` starts a comment on screens but is whole division in mods.
 */
#include "script/dialect.h"

#include "core/find.h"

#include <algorithm>

namespace {

using enum token;

// clang-format off
constexpr dialect::word screen_words[] = {
    {":", colon}, {";", semicolon}, {".", dot}, {"...", skipped}, {"//", comment},
    {"=", assign}, {"*=", assign_multiply}, {"/=", assign_divide}, {"-=", assign_subtract}, {"+=", assign_add},
    {"+", add}, {"-", subtract}, {"*", multiply}, {"/", divide}, {"div", whole_divide}, {"%", remainder}, {"mod", remainder},
    {"==", equal}, {"!=", unequal}, {"<", less}, {"<=", less_equal}, {">", greater}, {">=", greater_equal},
    {"!", not_word}, {"not", not_word}, {"&&", and_word}, {"and", and_word}, {"||", or_word}, {"or", or_word},
    {"~", complement}, {"&", bit_and}, {"^", bit_xor}, {"|", bit_or}, {"<<", shift_left}, {">>", shift_right},
    {"|>", pipe_right}, {"<|", pipe_left},
    {"do", do_word}, {"if", if_word}, {"else", else_word}, {"while", while_word}, {"break", break_word},
    {"continue", continue_word}, {"return", return_word}, {"self", self_word}, {"var", let_word}, {"func", function_word},
    {"fn", function_word}, {"build", build_word},
    {"for", for_word}, {"loop", loop_word}, {"new", new_word}, {"constructor", impl_word}, {"params", params_word},
};
// clang-format on

// clang-format off
constexpr dialect::word mod_words[] = {
    {":", colon}, {";", semicolon}, {".", dot}, {"--", comment},
    {"=", assign}, {"*=", assign_multiply}, {"/=", assign_divide}, {"-=", assign_subtract}, {"+=", assign_add},
    {"+", add}, {"-", subtract}, {"*", multiply}, {"/", divide}, {"//", whole_divide}, {"%", remainder},
    {"==", equal}, {"!=", unequal}, {"<", less}, {"<=", less_equal}, {">", greater}, {">=", greater_equal},
    {"!", not_word}, {"and", and_word}, {"or", or_word}, {"xor", xor_word},
    {"~", complement}, {"&", bit_and}, {"^", bit_xor}, {"|", bit_or}, {"<<", shift_left}, {">>", shift_right},
    {"|>", pipe_right}, {"<|", pipe_left},
    {"do", do_word}, {"if", if_word}, {"else", else_word}, {"while", while_word}, {"with", with_word}, {"match", match_word},
    {"break", break_word}, {"continue", continue_word}, {"return", return_word}, {"new", new_word}, {"self", self_word},
    {"let", let_word}, {"function", function_word}, {"func", function_word},
    {"for", for_word}, {"loop", loop_word}, {"impl", impl_word}, {"params", params_word},
};
// clang-format on

constexpr token pipes[] = {pipe_right, pipe_left};
// Equality is looser than order in both dialects, so `a == b < c` means `a == (b < c)`.
constexpr token equalities[] = {equal, unequal};
constexpr token orders[] = {less, less_equal, greater, greater_equal};
constexpr token sums[] = {add, subtract};
constexpr token products[] = {multiply, divide, whole_divide, remainder};

// Both stand on one level, so on screens `and` binds no tighter than `or`, unlike in mods.
constexpr token screen_logic[] = {and_word, or_word};
constexpr token screen_bits[] = {bit_and, bit_xor, bit_or};
constexpr token screen_shifts[] = {shift_left, shift_right};
// A row's position is the number that `level` returns. Here the bit operators are looser than
// equality, so `a & b == c` means `a & (b == c)`; in mods it means `(a & b) == c`.
constexpr std::span<const token> screen_levels[] = {
    screen_logic, pipes, screen_bits, screen_shifts, equalities, orders, sums, products};

constexpr token mod_either[] = {or_word, xor_word};
constexpr token mod_both[] = {and_word};
// Shifts share this level with the other bit operators, but sums bind tighter: `1 << 2 + 1` is 8.
constexpr token mod_bits[] = {bit_and, bit_xor, bit_or, shift_left, shift_right};
constexpr std::span<const token> mod_levels[] = {mod_either, mod_both, pipes, equalities, orders, mod_bits, sums, products};

}

// The word `...` needs `longest_run`, as operators otherwise have at most two characters.
constinit const dialect screen_dialect{.words = screen_words,
    .levels = screen_levels,
    .longest_run = true,
    .more_numbers = false,
    .ends_at_zero = false,
    .limited_places = false,
    .places_after = true,
    .names_are_members = true,
    .truth_as_text = true,
    .time_limit = 100000};

// Mods get one second, a hundredth of what screens get.
constinit const dialect mod_dialect{.words = mod_words,
    .levels = mod_levels,
    .longest_run = false,
    .more_numbers = true,
    .ends_at_zero = true,
    .limited_places = true,
    .places_after = false,
    .names_are_members = false,
    .truth_as_text = false,
    .time_limit = 1000};

token dialect::find(std::string_view text) const
{
    const auto* found = find_in(words, text, &word::text);
    return found ? found->kind : other;
}

// Gives the position of the first row that holds the token: `add` is 6 in both dialects, while
// `xor_word` is 0 in mods and -1 on screens.
int dialect::level(token kind) const
{
    const auto holds = [&](std::span<const token> row) { return contains(row, kind); };
    const auto found = std::find_if(levels.begin(), levels.end(), holds);
    return found == levels.end() ? -1 : static_cast<int>(found - levels.begin());
}
