#pragma once
// For functions of the game while a script calls them: errors that name the script's line, and the script's limits.

#include <cstddef>
#include <string>

[[noreturn]] void script_raise(const std::string& problem);

// Before so many bytes of values are made. Raises an error when the running script may not have them.
void script_need_memory(std::size_t bytes);

// A call that goes through so many bytes brings the next look at the script's time nearer.
void script_count_work(std::size_t bytes);
