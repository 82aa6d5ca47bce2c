#pragma once
// UTF-8 text, counted in characters. Malformed bytes count as one character each and never break anything.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

constexpr char32_t bad_character = 0xfffd;

// Reads the character at `position` and moves on; `position` must be inside the text.
char32_t next_character(std::string_view text, std::size_t& position);
void append_character(std::string& text, char32_t character);

// Returns the position in bytes of the first malformed character, or npos when there is none.
std::size_t find_malformed(std::string_view text);
std::string well_formed(std::string_view text);  // with bad_character in the place of malformed bytes

std::size_t character_count(std::string_view text);
std::string substring(std::string_view text, std::size_t first, std::size_t count = std::string::npos);  // in characters

std::string replace_all(std::string_view text, std::string_view what, std::string_view with);
std::string replace_first(std::string_view text, std::string_view what, std::string_view with);
std::vector<std::string> split(std::string_view text, std::string_view separator);  // n separators give n + 1 pieces
std::vector<std::string_view> split_words(std::string_view text);                   // at runs of blanks and line breaks
std::string join(const std::vector<std::string>& pieces, std::string_view separator);
std::string_view trim(std::string_view text);

// These change Latin, Greek and Cyrillic letters and leave all other characters as they are.
char32_t lower_character(char32_t character);
char32_t upper_character(char32_t character);
std::string lower(std::string_view text);
std::string upper(std::string_view text);
std::string string_make_first_lowercase(std::string_view text);
std::string string_make_first_uppercase(std::string_view text);

// Returns the number at the start of the text, after any blanks, or `otherwise` when there is none. The locale doesn't matter.
double parse_number(std::string_view text, double otherwise = 0);
// Writes up to `decimals` decimals, without trailing zeros.
std::string format_number(double number, int decimals);
