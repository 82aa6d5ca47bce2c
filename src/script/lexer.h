#pragma once
// Cuts a script's text into tokens.

#include "script/dialect.h"
#include "script/errors.h"

#include <string_view>

struct lexeme {
    token kind = token::end;
    std::string_view source;  // as it stands in the text
    std::string_view name;    // of a name, without its quotes
    value content;            // of a literal
    script_place begins, ends;
};

class lexer {
public:
    lexer(std::string_view text, const dialect& language);
    lexeme next();

private:
    char peek(std::size_t ahead = 0) const { return position_ + ahead < text_.size() ? text_[position_ + ahead] : '\0'; }
    bool at_end() const { return position_ >= text_.size(); }
    void advance();  // one character, counting lines and columns
    void advance_over(std::size_t bytes);
    void check_place() const;
    void skip_blanks();

    token read(lexeme& result);
    token read_name(lexeme& result);
    token read_quoted_name(lexeme& result);
    token read_number(lexeme& result);
    token read_digits(lexeme& result, int base);
    token read_colour(lexeme& result);
    token read_character(lexeme& result);
    token read_text(lexeme& result);
    token read_raw_text(lexeme& result);
    token read_operator();

    std::string_view text_;
    const dialect& language_;
    std::size_t position_ = 0;
    script_place place_;
};
