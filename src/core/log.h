#pragma once
// Writes lines to the log, and stops the game when its own code made a mistake.

#include "core/value.h"

#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>

// Thrown for a mistake in the game's own code. `main` shows its message and ends the program, unless code that runs scripts
// or reads the files of a mod catches it before.
class fatal_error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

std::string join_text(std::initializer_list<value> parts);

void trace_line(const std::string& line);
[[noreturn]] void trace_error_line(const std::string& line);

// Joins its values without separator and writes one line to the debug output, and to the log file when the run keeps one.
template <typename... Parts> void trace(const Parts&... parts) { trace_line(join_text({value(parts)...})); }

// Logs its message, then throws fatal_error.
template <typename... Parts> [[noreturn]] void trace_error(const Parts&... parts)
{
    trace_error_line(join_text({value(parts)...}));
}

// True only the first time that this text is asked about. It keeps messages from repeating.
bool first_time(const std::string& what);

// Lines go to standard error unless the echo is off. foundation/ also writes them to the log file, and tests listen to them.
using log_listener = std::function<void(const std::string&)>;
void set_log_listener(log_listener listener);
void set_log_file(log_listener write);
void set_log_echo(bool to_standard_error);
void debug_output(const std::string& line);  // to standard error alone
