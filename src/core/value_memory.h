#pragma once
// What values cost, for code that has to keep scripts within limits.

#include <cstddef>
#include <string_view>

std::size_t value_memory_in_use();         // bytes of all texts, arrays, records and keys
bool is_known_key(std::string_view name);  // false: no record has such a member, and making the key would keep it for good
