#include "mods/mod_errors.h"

#include "core/files.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "engine/system/system.h"
#include "foundation/helpers.h"
#include "mods/mod_data.h"
#include "mods/mod_warnings.h"
#include "script/waiting.h"

#include <algorithm>
#include <cctype>
#include <ctime>
#include <set>
#include <utility>

namespace {

// The largest number of error windows between two loads. The player has to close each one, and a mistake in a step script may
// cause one with a different text in every frame.
constexpr std::size_t most_windows = 20;

struct reported_errors {
    std::string Mods_Trace_Error;
    std::string passing_error, failed_line;  // the error that is being passed on to the callers, and the line that raised it
    std::set<std::string> windows;
    std::set<std::string> script_errors;
};
run_state<reported_errors> reported;

std::function<void(const std::string&)>& listener()
{
    static std::function<void(const std::string&)> the_listener;
    return the_listener;
}

bool is_new(std::set<std::string>& known, const std::string& text)
{
    return known.size() < most_windows && known.insert(text).second;
}

void write_crash_report(const std::string& text)
{
    const std::time_t now = std::time(nullptr);
    char written[64];
    std::string date(written, std::strftime(written, sizeof written, "%x", std::localtime(&now)));
    std::ranges::replace_if(
        date, [](unsigned char c) { return !std::isalnum(c) && c != '.' && c != '-'; }, '_');
    write_file(file_root_path(file_root::working) + "CrashReport_" + date + ".txt", text);
}

void mark_failed(ModData& mod, const std::string& error)
{
    mod.failed_to_compile = true;
    mod.compile_error = error;
}

// Names the mod whose code runs, and its line. A function of the game that a mod uses as a callback has none.
std::string place_now()
{
    if (!mods_current())
        return {};
    const std::string line = mods_running_line();
    return concat("Mod \"", mods_current_name(), "\" was running ", line.empty() ? mods_current_file() : line);
}

// The place isn't part of the text that is compared with earlier windows, so a wrong id in many lines opens only one. The log
// has the place every time.
void tell(const std::string& message, bool report, const std::string& place = {})
{
    trace(message);
    if (!place.empty())
        trace(place);
    reported->Mods_Trace_Error = message;
    if (listener())
        listener()(message);
    if (!report)
        return;
    const std::string heading = concat("Code failure in: \"", mods_current_file(), "\"\n \n");
    if (!is_new(reported->windows, heading + message))
        return;
    const std::string place_row = place.empty() ? "" : place + "\n";
    write_crash_report(concat("// Trace Error\n", message, "\n\n// Stack Trace\n", place_row, call_stack()));
    script_while_waiting([&] { error_box(concat(heading, message, "\n", place_row, " ")); });
}

}

void mods_trace_error(const std::string& message, bool report)
{
    mods_warn(message, true);
    tell(message, report, place_now());
}

void mods_report_failure(ModData* mod, std::string_view label, std::string_view what, std::string_view error, bool report)
{
    const current_mod_scope scope(mod, label);
    tell(concat("Mod \"", mods_current_name(), "\" ", what, "\n", error), report);
}

void mods_script_throw_error(const std::exception& error)
{
    if (!mods_current())
        return;
    // When a script has run the failing one by `ScriptExecute`, this is called again for the same error. Only the first call
    // knows the line.
    if (std::exchange(reported->passing_error, error.what()) != error.what())
        reported->failed_line = mods_running_line();
    const std::string text = mods_text_with_line(reported->failed_line, error.what());
    mark_failed(*mods_current(), text);
    if (is_new(reported->script_errors, concat(mods_current_name(), mods_current_file(), text)))
        write_crash_report("Error\n" + text);
}

std::string mods_caught_error_text(const std::exception& error)
{
    const bool was_seen = std::exchange(reported->passing_error, {}) == error.what();
    return mods_text_with_line(was_seen ? reported->failed_line : "", error.what());
}

void mods_compile_error(const std::exception& error)
{
    mark_failed(*mods_current(), error.what());
    trace("Mod \"", mods_current_name(), "\" failed to compile.\n", error.what());
    write_crash_report(concat("Trace Error\n", reported->Mods_Trace_Error, "\n\n", error.what()));
}

void mods_forget_shown_errors()
{
    reported->windows.clear();
    reported->script_errors.clear();
    mods_forget_warnings();
}

void set_mod_error_listener(std::function<void(const std::string&)> wanted) { listener() = std::move(wanted); }
