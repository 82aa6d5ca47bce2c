#pragma once
// One file of texts.

#include "core/text_map.h"

#include <optional>
#include <string>
#include <string_view>

using string_table = text_map<std::string>;

// Key to text, of the rows whose Number is a code; nothing when a column is missing or there is no such file.
std::optional<string_table> load_string_table(const std::string& file);

// English wording to key, from a file without a header; nothing when there is none.
std::optional<string_table> load_alias_map(const std::string& file);

// Five digits, alone or followed by "_" and anything: "00012", "00012_old".
bool is_key_number(std::string_view text);
