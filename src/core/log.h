#pragma once
// One log line, one way to stop.

#include "core/value.h"

#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>

// A mistake of ours. The frame loop shows it and ends the game; a guarded region may catch it instead.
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

// For messages that recur: true the first time that this text is asked about in a run.
bool first_time(const std::string& what);

// Lines go to standard error; the foundation adds the log file, tests listen.
using log_listener = std::function<void(const std::string&)>;
void set_log_listener(log_listener listener);
void set_log_file(log_listener write);
void set_log_echo(bool to_standard_error);
void debug_output(const std::string& line);  // to standard error alone
