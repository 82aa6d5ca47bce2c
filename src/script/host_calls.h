#pragma once
// For functions of the game while a script calls them: errors that name the script's line, and the script's limits.

#include <cstddef>
#include <string>

[[noreturn]] void script_raise(const std::string& problem);

// A function calls this before it makes values of so many bytes. Raises an error when that is more than the script may use.
void script_need_memory(std::size_t bytes);

// A function calls this when it works through so many bytes, so that the script's time limit is checked earlier.
void script_count_work(std::size_t bytes);
