/*
 * Joins values into a line and passes it to standard error, then the file callback, then the
 * listener, skipping a callback that isn't set. The fatal variant does the same before it throws,
 * so the line is out even if the exception is caught. Callbacks, echo flag and the texts already
 * asked about share one static state.
 */
#include "core/log.h"

#include <cstdio>
#include <unordered_set>

namespace {

struct log_state {
    log_listener listener, file;
    bool echo = true;
    std::unordered_set<std::string> said;
};

log_state& state()
{
    static log_state s;
    return s;
}

}

std::string join_text(std::initializer_list<value> parts)
{
    std::string text;
    for (const value& part : parts)
        append_text(text, part);
    return text;
}

void debug_output(const std::string& line)
{
    if (state().echo)
        std::fprintf(stderr, "%s\n", line.c_str());
}

void trace_line(const std::string& line)
{
    debug_output(line);
    if (state().file)
        state().file(line);
    if (state().listener)
        state().listener(line);
}

void trace_error_line(const std::string& line)
{
    trace_line(line);
    throw fatal_error(line + "\n ");
}

bool first_time(const std::string& what) { return state().said.insert(what).second; }
void set_log_listener(log_listener listener) { state().listener = std::move(listener); }
void set_log_file(log_listener write) { state().file = std::move(write); }
void set_log_echo(bool to_standard_error) { state().echo = to_standard_error; }
