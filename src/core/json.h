#pragma once
// Reads JSON text into values and writes values as JSON text.

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>

constexpr int json_levels = 256;  // the deepest nesting that is read and written

struct json_result {
    value content;
    std::string error;         // empty when all went well
    int line = 0, column = 0;  // of the error, from 1; 0 when the file itself couldn't be read

    bool ok() const { return error.empty(); }
    std::string error_text() const;  // "MESSAGE (line L, column C)", or the message alone
};

// Never throws. Members keep the order of the text, a repeated key keeps its last value, and nesting deeper than 256 is an
// error. A byte-order mark at the start is skipped.
json_result json_parse(std::string_view text);
json_result json_read(const std::string& path);  // the same for a file

// Writes everything without blanks, members in their order, whole numbers as plain digits and others in the shortest form
// that reads back the same. NaN, infinity, functions, instances and assets become null.
std::string json_write_compact(const value& v);

// Writes one member a line as `"key" : value`, sorted by character code, with a tab for each level. Numbers have up to 10
// decimals, and there is no line feed at the end.
std::string json_write_pretty(const value& v);

// The two functions above write null for a value that lies inside itself or deeper than 256 levels, and leave out what comes
// after 64 MB of text. This one returns nothing in these cases.
std::optional<std::string> json_write_whole(const value& v, bool pretty);
