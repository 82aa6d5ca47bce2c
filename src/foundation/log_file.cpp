/*
 * Copies log lines to a file while the launch option is on. scan_for_log_to_file reads the option
 * and registers keep_line as the log's listener, and the first line to arrive opens the file, so a
 * run without lines creates none.
 */
#include "foundation/log_file.h"

#include "core/clock.h"
#include "core/files.h"
#include "core/find.h"
#include "core/log.h"
#include "engine/system/system.h"

#include <fmt/format.h>

#include <cstdio>
#include <memory>

namespace {

struct close_file {
    void operator()(std::FILE* file) const { std::fclose(file); }
};

// Kept for the whole run. Opened once and flushed after each line, so that a crash loses nothing.
struct {
    bool on = false;
    std::unique_ptr<std::FILE, close_file> file;
} log_file;

std::string file_name()
{
    const calendar_date now = game_clock().now();
    return fmt::format("{}{}-{}-{}_{}-{}-{}.log", file_root_path(file_root::save), now.year, now.month, now.day, now.hour,
        now.minute, now.second);
}

void keep_line(const std::string& line)
{
    // A failed open leaves the pointer null: this line is dropped, and the next one tries again
    // under the name of its own moment.
    if (!log_file.file)
        log_file.file.reset(std::fopen(file_name().c_str(), "wb"));
    if (!log_file.file)
        return;
    std::fwrite((line + "\n").data(), 1, line.size() + 1, log_file.file.get());
    std::fflush(log_file.file.get());
}

}

void scan_for_log_to_file()
{
    const auto& arguments = launch_arguments();
    log_file.on = contains(arguments, "-log_to_file");
    log_file.file.reset();
    set_log_file(log_file.on ? keep_line : log_listener());
}

bool trace_to_file() { return log_file.on; }
