#pragma once
// One file of texts.

#include "core/text_map.h"

#include <optional>
#include <string>
#include <string_view>

using string_table = text_map<std::string>;

// Loads the texts by their keys. Rows whose Number isn't one (see is_key_number) are left out. Returns nothing when a column is
// missing or there is no such file.
std::optional<string_table> load_string_table(const std::string& file);

// Loads the alias map, which leads from an English wording to its key. Returns nothing when there is no such file.
std::optional<string_table> load_alias_map(const std::string& file);

// Five digits, alone or followed by "_" and anything: "00012", "00012_old".
bool is_key_number(std::string_view text);
