#pragma once
// The memory that values take, for code that has to keep scripts within limits.

#include <cstddef>
#include <string_view>

std::size_t value_memory_in_use();  // bytes of all texts, arrays, records and keys
// False when no record has such a member. Code can ask first, as making the key would take memory for the rest of the run.
bool is_known_key(std::string_view name);
