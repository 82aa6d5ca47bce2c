/*
 * Cuts a script's text into lexemes, one for each call of next(). After the blanks, the first
 * character picks a reader, which moves position_ through advance(), so that line and column stay
 * right, and returns the kind. next() then takes the source and the end place from how far the
 * reader got, and starts over after a comment or a skipped token. The dialect decides which words
 * and operators exist and which forms of numbers are read. What fits no form comes back as
 * token::other, for the caller to deal with.
 */
#include "script/lexer.h"

#include "core/text.h"

#include <algorithm>
#include <limits>

namespace {

constexpr std::string_view operator_characters = "!#$%&*+-./:;<=>?\\^|~@";

// U+0085, "next line", counts as a blank too.
bool begins_with_blank(std::string_view text)
{
    constexpr std::string_view blanks = " \t\n\v\f\r";
    return !text.empty() && (blanks.find(text[0]) != std::string_view::npos || text.starts_with("\xc2\x85"));
}

bool is_letter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }
bool is_digit(char c) { return c >= '0' && c <= '9'; }
bool is_operator(char c) { return c != '\0' && operator_characters.find(c) != std::string_view::npos; }

int digit_value(char c)
{
    if (is_digit(c))
        return c - '0';
    if (c >= 'a' && c <= 'f')
        return c - 'a' + 10;
    if (c >= 'A' && c <= 'F')
        return c - 'A' + 10;
    // Above both bases in use, 2 and 16, so the digit loops stop here, also at the end of the
    // text, where peek() gives a zero byte.
    return 99;
}

// Replaces each escape in the whole text before it looks for the next one. So `\\n` becomes a backslash and a line break.
std::string unescape(std::string_view text)
{
    static constexpr std::pair<std::string_view, std::string_view> escapes[] = {
        {"\\\"", "\""}, {"\\t", "\t"}, {"\\n", "\n"}, {"\\v", "\v"}, {"\\f", "\f"}, {"\\r", "\r"}, {"\\\\", "\\"}};
    std::string result(text);
    for (const auto& [from, to] : escapes)
        result = replace_all(result, from, to);
    return result;
}

}

// Without a zero byte find() gives npos, and substr() then keeps the whole text.
lexer::lexer(std::string_view text, const dialect& language)
    : text_(language.ends_at_zero ? text.substr(0, text.find('\0')) : text), language_(language)
{
}

void lexer::advance()
{
    const char first = text_[position_];
    next_character(text_, position_);
    // A carriage return before a line feed changes neither line nor column, so the pair counts as
    // one line break. peek() already looks at the following character here.
    if (first == '\n' || (first == '\r' && peek() != '\n')) {
        ++place_.line;
        place_.column = 1;
    } else if (first != '\r') {
        ++place_.column;
    }
}

void lexer::advance_over(std::size_t bytes)
{
    for (const std::size_t end = position_ + bytes; position_ < end;)
        advance();
}

void lexer::check_place() const
{
    if (!language_.limited_places)
        return;
    const auto check = [](const std::string& name, std::uint32_t place, int bits) {
        if (place >= 1u << bits)
            throw script_error("argument '" + name + "' is too large (" + std::to_string(place) + ") it must fit within "
                + std::to_string(bits) + " bits");
    };
    // Lines up to 1048575 and columns up to 4095 pass.
    check("row", place_.line, 20);
    check("column", place_.column, 12);
}

void lexer::skip_blanks()
{
    check_place();
    while (begins_with_blank(text_.substr(position_))) {
        advance();
        check_place();
    }
}

lexeme lexer::next()
{
    lexeme result;
    for (;;) {
        skip_blanks();
        result.begins = place_;
        const std::size_t start = position_;
        result.kind = at_end() ? token::end : read(result);
        result.source = text_.substr(start, position_ - start);
        result.ends = place_;
        if (result.kind == token::comment) {
            while (!at_end() && peek() != '\n' && peek() != '\r')
                advance();
        } else if (result.kind != token::skipped) {
            return result;
        }
    }
}

token lexer::read(lexeme& result)
{
    static constexpr std::string_view singles = "()[]{}";
    const char c = peek();
    if (is_letter(c))
        return read_name(result);
    if (is_digit(c))
        return read_number(result);
    // Both `@` and `#` are operator characters too, so raw texts and colours have to be tried
    // before operators.
    if (c == '@' && peek(1) == '"')
        return read_raw_text(result);
    if (c == '#' && language_.more_numbers)
        return read_colour(result);
    if (is_operator(c))
        return read_operator();
    switch (c) {
    case '"': return read_text(result);
    case '`': return read_quoted_name(result);
    case '\'': return read_character(result);
    case ',': advance(); return token::comma;
    }
    advance();
    const auto single = singles.find(c);
    // The position in `singles` is the token itself, so the token type has to begin with these six
    // in the same order: `[` stands at 2 and gives the token of value 2.
    return c != '\0' && single != std::string_view::npos ? static_cast<token>(single) : token::other;
}

token lexer::read_name(lexeme& result)
{
    std::size_t length = 1;
    while (is_letter(peek(length)) || is_digit(peek(length)))
        ++length;
    result.name = text_.substr(position_, length);
    advance_over(length);
    // The dialect's words come first and would win over the literals below. For `undefined` the
    // content keeps its default.
    if (const token word = language_.find(result.name); word != token::other)
        return word;
    if (result.name == "true")
        result.content = true;
    else if (result.name == "false")
        result.content = false;
    else if (result.name == "NaN")
        result.content = std::numeric_limits<double>::quiet_NaN();
    else if (result.name == "infinity")
        result.content = std::numeric_limits<double>::infinity();
    else if (result.name != "undefined")
        return token::name;
    return token::literal;
}

// The name ends before the next backquote or blank, or at the end of the text. A backquote there is skipped.
token lexer::read_quoted_name(lexeme& result)
{
    // The name isn't looked up in the dialect, so a word of the language in backquotes is a plain
    // name.
    advance();
    const std::size_t start = position_;
    while (!at_end() && peek() != '`' && !begins_with_blank(text_.substr(position_)))
        advance();
    result.name = text_.substr(start, position_ - start);
    if (peek() == '`')
        advance();
    return token::name;
}

token lexer::read_number(lexeme& result)
{
    if (language_.more_numbers && peek() == '0') {
        if (peek(1) == 'x' || peek(1) == 'X')
            return read_digits(result, 16);
        if (peek(1) == 'b' || peek(1) == 'B')
            return read_digits(result, 2);
    }
    std::string digits;
    bool point = false;
    // `1_000.5` gives 1000.5. A second point ends the number: `1.2.3` is read as 1.2, and the next
    // lexeme begins at `.3`.
    while (is_digit(peek()) || peek() == '_' || (peek() == '.' && !point)) {
        point |= peek() == '.';
        if (peek() != '_')
            digits += peek();
        advance();
    }
    result.content = parse_number(digits);
    return token::literal;
}

token lexer::read_digits(lexeme& result, int base)
{
    double number = 0;
    // `0x1F` becomes 1 * 16 + 15 = 31. Counting in a double rounds very long numbers instead of
    // wrapping them.
    for (advance_over(2); digit_value(peek()) < base || peek() == '_'; advance())
        if (peek() != '_')
            number = number * base + digit_value(peek());
    result.content = number;
    return token::literal;
}

// The forms are #RGB, #RGBA, #RRGGBB and #RRGGBBAA. Red becomes the low byte of the number.
token lexer::read_colour(lexeme& result)
{
    std::string digits;
    for (advance(); digit_value(peek()) < 16 || peek() == '_'; advance())
        if (peek() != '_')
            digits += peek();
    const bool brief = digits.size() == 3 || digits.size() == 4;
    if (!brief && digits.size() != 6 && digits.size() != 8)
        return token::other;
    double colour = 0, place = 1;
    // In the brief forms one digit stands for two equal ones: `#F80` is 255 + 136 * 256 + 0 =
    // 35071.
    for (std::size_t i = 0; i < digits.size(); i += brief ? 1 : 2, place *= 256)
        colour += place * (digit_value(digits[i]) * 16 + digit_value(digits[brief ? i : i + 1]));
    result.content = colour;
    return token::literal;
}

token lexer::read_character(lexeme& result)
{
    advance();
    if (at_end())
        return token::other;
    // A copy, so that advance_over() makes the real move and counts the place.
    std::size_t position = position_;
    result.content = static_cast<double>(next_character(text_, position));
    advance_over(position - position_);
    if (peek() == '\'')
        advance();
    return token::literal;
}

token lexer::read_text(lexeme& result)
{
    advance();
    const std::size_t start = position_;
    bool escaped = false;
    while (!at_end() && peek() != '"') {
        if (peek() == '\\') {
            // Steps over the backslash, so that the character after it, such as a quote, is taken
            // below without ending the text.
            escaped = true;
            advance();
        }
        if (!at_end())
            advance();
    }
    const std::string_view content = text_.substr(start, position_ - start);
    result.content = escaped ? value(unescape(content)) : value(content);
    if (!at_end())
        advance();
    return token::literal;
}

token lexer::read_raw_text(lexeme& result)
{
    advance_over(2);
    const std::size_t start = position_;
    while (!at_end() && peek() != '"')
        advance();
    result.content = text_.substr(start, position_ - start);
    if (!at_end())
        advance();
    return token::literal;
}

token lexer::read_operator()
{
    // The whole run is one token here, even when the dialect doesn't know it: in `a=-1` it looks
    // up `=-`. Otherwise `=-` is tried first and then `=`, which leaves `-` for the next lexeme.
    if (language_.longest_run) {
        std::size_t length = 1;
        while (is_operator(peek(length)))
            ++length;
        const token kind = language_.find(text_.substr(position_, length));
        advance_over(length);
        return kind;
    }
    for (const std::size_t length : {2, 1}) {
        const std::string_view word = text_.substr(position_, length);
        if (const token kind = language_.find(word); kind != token::other) {
            // At the end of the text the word may be shorter than `length`.
            advance_over(word.size());
            return kind;
        }
    }
    // Moves on even so, or the following call of next() would find the same character again.
    advance();
    return token::other;
}
