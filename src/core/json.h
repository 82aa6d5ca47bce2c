#pragma once
// JSON text into values and back.

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>

struct json_result {
    value content;
    std::string error;         // empty when all went well
    int line = 0, column = 0;  // of the error, from 1

    bool ok() const { return error.empty(); }
    std::string error_text() const;  // "MESSAGE (line L, column C)"
};

// Never throws. Members keep the order of the text, a repeated key keeps its last value, and nesting deeper than 256 is an
// error. A byte-order mark at the start is skipped.
json_result json_parse(std::string_view text);

// No blanks, members in their order, whole numbers as plain digits, others in the shortest form that reads back the same.
// NaN, infinity, functions, instances and assets become null.
std::string json_write_compact(const value& v);

// Members sorted by character code, one a line, a tab a level, `"key" : value`, numbers with up to 10 decimals, no line feed
// at the end.
std::string json_write_pretty(const value& v);

// The two above cut short what holds itself, lies deeper than 256 levels or comes after 64 MB. This one gives nothing instead.
std::optional<std::string> json_write_whole(const value& v, bool pretty);
