/*
 * Splits code or a screen into quoted texts and bare words, each with its line. One pass goes from
 * left to right and skips comments and characters in single quotes, so that quotes inside them
 * don't open a text. For a quoted text it also looks back for the function that it is the first
 * argument of.
 */
#include "words.h"

#include <algorithm>
#include <cctype>

namespace {

// isalnum must not get a negative number, which a byte of UTF-8 text can be as a plain char.
bool belongs_to_word(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// The name before an opening bracket that stands right before `position`.
std::string called_before(std::string_view code, std::size_t position)
{
    while (position > 0 && code[position - 1] == ' ')
        --position;
    // In f(a, "b") a comma stands before the text, so it gets no function.
    if (position == 0 || code[position - 1] != '(')
        return {};
    std::size_t start = --position;
    while (start > 0 && belongs_to_word(code[start - 1]))
        --start;
    return std::string(code.substr(start, position - start));
}

// Behind the comment that begins at `i`, or `i` when there is none.
std::size_t behind_comment(std::string_view code, std::size_t i)
{
    // Stops before the line's end, so that words_of still counts it.
    if (code.substr(i, 2) == "//")
        return std::min(code.find('\n', i), code.size());
    if (code.substr(i, 2) != "/*")
        return i;
    const std::size_t end = code.find("*/", i + 2);
    return end == std::string_view::npos ? code.size() : end + 2;
}

std::size_t end_of_text(std::string_view code, std::size_t i, char quote)
{
    // An unclosed text ends with its line. A backslash skips two characters, which can lead past
    // the end, hence the min below.
    while (i < code.size() && code[i] != quote && code[i] != '\n')
        i += code[i] == '\\' ? 2 : 1;
    return std::min(i, code.size());
}

}

std::vector<source_word> words_of(std::string_view code)
{
    std::vector<source_word> words;
    int line = 1;
    for (std::size_t i = 0; i < code.size();) {
        const std::size_t behind = behind_comment(code, i);
        if (behind != i) {
            line += int(std::count(code.begin() + i, code.begin() + behind, '\n'));
            i = behind;
        } else if (code[i] == '"') {
            const std::size_t end = end_of_text(code, i + 1, '"');
            words.push_back({std::string(code.substr(i + 1, end - i - 1)), called_before(code, i), line, true});
            i = end + 1;
        } else if (code[i] == '\'' && i > 0 && !belongs_to_word(code[i - 1])) {  // not the mark in 10'000
            i = end_of_text(code, i + 1, '\'') + 1;
        } else if (belongs_to_word(code[i])) {
            const std::size_t end = std::find_if_not(code.begin() + i, code.end(), belongs_to_word) - code.begin();
            words.push_back({std::string(code.substr(i, end - i)), {}, line, false});
            i = end;
        } else {
            line += code[i++] == '\n';
        }
    }
    return words;
}
