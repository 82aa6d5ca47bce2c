#pragma once
// The differences between the language of screens and that of mods: words, operators with their precedence, and a few rules.

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

// The numbers are part of the error texts that mod authors see.
enum class token : std::uint8_t {
    open_round = 0,
    close_round,
    open_square,
    close_square,
    open_brace,
    close_brace,
    colon,
    semicolon,
    comma,
    dot,
    assign = 12,
    assign_multiply,
    assign_divide,
    assign_subtract,
    assign_add,
    remainder = 18,
    multiply,
    divide,
    whole_divide,
    subtract,
    add,
    equal,
    unequal,
    greater,
    greater_equal,
    less,
    less_equal,
    not_word,
    complement,
    shift_right,
    shift_left,
    bit_and,
    bit_xor,
    bit_or,
    and_word,
    or_word,
    xor_word,
    pipe_right,
    pipe_left,
    do_word,
    if_word,
    else_word,
    while_word,
    for_word,
    loop_word,
    with_word,
    match_word,
    let_word,
    function_word,
    break_word,
    continue_word,
    return_word,
    new_word,
    impl_word,
    self_word,
    params_word,
    name,
    literal,
    build_word,
    skipped,
    comment,
    other,
    end
};
static_assert(static_cast<int>(token::params_word) == 58 && static_cast<int>(token::other) == 64);

struct dialect {
    struct word {
        std::string_view text;
        token kind;
    };

    std::span<const word> words;                     // keywords and operators
    std::span<const std::span<const token>> levels;  // operators between two operands, the loosest level first

    bool longest_run;        // a run of operator characters is one operator; otherwise it has one or two characters
    bool more_numbers;       // 0x, 0b and #colours
    bool ends_at_zero;       // the text ends at its first zero byte
    bool limited_places;     // a line number above 20 bits or a column above 12 bits is an error
    bool places_after;       // a construct's place is where it ends, not where it begins
    bool names_are_members;  // bare names belong to the current self; otherwise to the file
    bool truth_as_text;      // errors show true and false as their text, not by the name of their type
    int time_limit;          // milliseconds

    token find(std::string_view text) const;  // `other` when it is no word
    int level(token kind) const;              // -1 when it doesn't stand between operands
};

extern const dialect screen_dialect;
extern const dialect mod_dialect;
