/*
 * Loads, runs and checks the script files of screens, and keeps one entry for each path that was
 * asked for. A first run loads the file: it is read, its digest is kept, and the text is parsed
 * and compiled against the shared names. Running then calls the compiled function and stamps the
 * record that it returns with its path. A compile error is kept in the entry, so that a later run
 * can show it.
 */
#include "ui/files.h"

#include "core/clock.h"
#include "core/data_formats.h"
#include "core/files.h"
#include "ui/work.h"

#include <algorithm>

namespace {

constexpr std::string_view screen_folder = "ZU_vuvudad/ui/";

struct screen_file {
    explicit screen_file(std::string path) : path(std::move(path)) {}

    std::string path;
    std::string digest;             // of the text that was loaded; empty until then
    ref<script_function> function;  // none after a failure
    std::string failure;            // a line of its own for the error window
};

struct file_state {
    // Pointers keep an entry at its address when the list grows, because a running screen may ask
    // for another file while run() still refers to its own entry.
    std::vector<std::unique_ptr<screen_file>> files;  // in the order in which they were asked for
} state;

// Screens come from their folder and from nowhere else.
bool is_screen_path(const std::string& path)
{
    // This refuses two dots anywhere, so "a..b.ui" is no screen either.
    return path.starts_with(screen_folder) && path.find("..") == std::string::npos && path.find('\\') == std::string::npos;
}

screen_file* file_at(const std::string& path)
{
    for (const auto& file : state.files)
        if (file->path == path)
            return file.get();
    if (!is_screen_path(path)) {
        trace("UI: \"", path, "\" is no screen: their paths begin with \"", screen_folder, "\"");
        return nullptr;
    }
    return state.files.emplace_back(std::make_unique<screen_file>(path)).get();
}

std::string place_of(const std::string& path) { return file_root_path(file_root::working) + path; }

std::string read_screen(const std::string& path)
{
    const auto content = read_file(place_of(path));
    if (!content)
        uiError("Can't read \"", path, "\"");
    return *content;
}

bool load(screen_file& file)
{
    const double start = milliseconds();
    const std::string content = read_screen(file.path);
    // The digest is set before parsing, so a file that fails to compile counts as loaded. It isn't
    // compiled again at every opening, and uiFileCheckForChanges compares with the text that
    // failed.
    const std::string before = std::exchange(file.digest, md5(content));
    // Without this a failed reload would leave the old function in place, and the screen would run
    // outdated code.
    file.function = {};
    file.failure = {};
    try {
        const auto text = script_parse(skip_byte_order_mark(content), screen_dialect);
        file.function = script_compile(*text, ui().names, "UI: " + file.path);
    } catch (const script_error& error) {
        file.failure = std::string("\n") + error.what();
        trace("UI: ", file.path, ": ", error.what());
        return false;
    }
    uiTrace("Loaded \"" + file.path + "\" in " + to_text(milliseconds() - start) + " ms (" + before + " -> " + file.digest + ")");
    return true;
}

// Runs the file. Each run begins without a `self`, even when the file runs itself again from one of its blocks.
value run(screen_file& file)
{
    // This reference keeps the function alive when the script loads its own file anew, which
    // clears `file.function`.
    const ref<script_function> function = file.function;
    if (!function)
        return {};
    const saved_script_scope around(function->file());
    function->file().set_self({});
    const ui_open_scope open;
    const ui_changed executes(ui().executes_file, true);
    return function->call({}, {});
}

// A function may fail in another file than the one that is run.
std::string line_about(const script_error& error, const std::string& run)
{
    return (error.file.empty() ? run : error.file) + ": " + error.what();
}

void stamp(record& made, const std::string& path)
{
    static const key origin("__fileOrigin");
    // The member is written where the record already has it; otherwise it is added.
    if (!made.write_member(origin, path))
        made.set(origin, path);
}

}

void ui_forget_files() { state = {}; }

void ui_report_script_error(const script_error& error, const script_file& script)
{
    const std::string line = line_about(error, script.name());
    // An error that repeats with the same text is logged once.
    if (first_time(line))
        trace(line);
}

value uiFileExecute(const std::string& path)
{
    screen_file* file = file_at(path);
    if (!file)
        return {};
    if (file->digest.empty())
        load(*file);
    // After a failed compilation there is no function, so `made` stays undefined and the check for
    // a record below reports the stored failure. An error during the run returns earlier and
    // doesn't get there.
    value made;
    try {
        made = run(*file);
    } catch (const script_error& error) {
        trace(line_about(error, "UI: " + path));
        return {};
    }
    if (!made.is_record())
        uiError("There was an error loading \"", path, "\"\nIt did not return a valid UI struct", file->failure);
    stamp(*made.as_record(), path);
    return made;
}

bool uiFileLoad(const value& paths)
{
    if (const array* list = paths.as_array())
        return std::count_if(list->items.begin(), list->items.end(), [](const value& path) { return !uiFileLoad(path); }) == 0;
    screen_file* file = file_at(std::string(paths.text()));
    return file && load(*file);
}

bool uiFileCheckForChanges(const std::string& path)
{
    const screen_file* file = file_at(path);
    // A file that was never loaded has an empty digest, which no md5 equals, so it counts as
    // changed.
    return file && file->digest != md5(read_screen(path));
}

std::vector<std::string> ui_list_screens()
{
    std::vector<std::string> screens, folders{std::string(screen_folder)};
    // The list grows while it is walked, hence the index and the copy of the name: push_back may
    // move the strings and would leave a reference or iterator dangling.
    for (std::size_t i = 0; i < folders.size(); ++i) {
        const std::string folder = folders[i];
        const folder_list found = list_folder(place_of(folder));
        for (const std::string& name : found.folders)
            folders.push_back(folder + name + "/");
        for (const std::string& name : found.files)
            if (name.ends_with(".ui"))
                screens.push_back(folder + name);
    }
    return screens;
}
