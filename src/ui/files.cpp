#include "ui/files.h"

#include "core/clock.h"
#include "core/data_formats.h"
#include "core/files.h"
#include "engine/system/window.h"
#include "ui/work.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::string_view screen_folder = "ZU_vuvudad/ui/";

struct screen_file {
    explicit screen_file(std::string path) : path(std::move(path)) {}

    std::string path;
    std::string digest;             // of what was loaded; empty before
    ref<script_function> function;  // none after a failure
};

struct file_state {
    std::vector<std::unique_ptr<screen_file>> files;  // in the order in which they were asked for
    std::size_t looked_at = 0;                        // by ui_follow_file_changes
    bool had_focus = true;
    double last_look = -HUGE_VAL;
} state;

// Screens come from their folder and from nowhere else.
bool is_screen_path(const std::string& path)
{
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
    const std::string before = std::exchange(file.digest, md5(content));
    file.function = {};
    try {
        file.function = script_compile(*script_parse(skip_byte_order_mark(content), screen_dialect), ui().names);
    } catch (const script_error& error) {
        trace("UI: ", file.path, ": ", error.what());
        return false;
    }
    uiTrace("Loaded \"" + file.path + "\" in " + to_text(milliseconds() - start) + " ms (" + before + " -> " + file.digest + ")");
    return true;
}

// Every run begins without a self, whatever the file was doing when it was asked again.
value run(screen_file& file)
{
    const ref<script_function> function = file.function;
    if (!function)
        return {};
    const saved_script_scope around(function->file());
    function->file().set_self({});
    const ui_open_scope open;
    const ui_changed executes(ui().executes_file, true);
    return function->call({}, {});
}

void stamp(record& made, const std::string& path)
{
    static const key origin("__fileOrigin");
    if (!made.write_member(origin, path))
        made.set(origin, path);
}

}

void ui_forget_files() { state = {}; }

std::string ui_path_of(const script_file* script)
{
    for (const auto& file : state.files)
        if (file->function && &file->function->file() == script)
            return file->path;
    return "a screen";
}

void ui_report_script_error(const std::exception& error, const script_file* script)
{
    const std::string line = "UI: " + ui_path_of(script) + ": " + error.what();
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
    value made;
    try {
        made = run(*file);
    } catch (const script_error& error) {
        trace("UI: ", path, ": ", error.what());
        return {};
    }
    if (!made.is_record())
        uiError("There was an error loading \"", path, "\"\nIt did not return a valid UI struct");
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
    return file && file->digest != md5(read_screen(path));
}

std::vector<std::string> uiFileGetArray()
{
    std::vector<std::string> paths;
    for (const auto& file : state.files)
        paths.push_back(file->path);
    return paths;
}

std::vector<std::string> ui_list_screens()
{
    std::vector<std::string> screens, folders{std::string(screen_folder)};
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

// Following changes

namespace {

// Elements that a changed file gave; what lies below one of them comes anew with it.
void list_outdated(const ui_element& element, const std::vector<std::string>& paths, std::vector<ui_element>& outdated)
{
    if (std::find(paths.begin(), paths.end(), element->file_origin().text()) != paths.end()) {
        outdated.push_back(element);
        return;
    }
    for (const ui_element& child : element->children())
        list_outdated(child, paths, outdated);
}

// One file at a look, now and then; all of them when the window gets its focus back, as the editor just had it.
std::vector<std::string> changed_files()
{
    const bool focused = window_focused();
    const bool came_back = !std::exchange(state.had_focus, focused) && focused;
    if (came_back)
        uiTrace("Window back in focus, refreshing all files");
    if (!came_back && milliseconds() - state.last_look <= (focused ? 500 : 16))
        return {};
    state.last_look = milliseconds();

    std::vector<std::string> changed;
    for (std::size_t looks = came_back ? state.files.size() : 1; looks > 0; --looks) {
        state.looked_at = (state.looked_at + 1) % state.files.size();
        const screen_file& file = *state.files[state.looked_at];
        if (const auto content = read_file(place_of(file.path)); content && !file.digest.empty() && md5(*content) != file.digest)
            changed.push_back(file.path);
    }
    return changed;
}

}

void ui_follow_file_changes()
{
    if (state.files.empty())
        return;
    const std::vector<std::string> paths = changed_files();
    if (paths.empty())
        return;
    std::vector<ui_element> outdated;
    for (const std::string& path : paths)
        uiFileLoad(path);
    for (const ui_layer& layer : uiDefaultOnion().layers())
        list_outdated(layer->root, paths, outdated);
    for (const ui_element& element : outdated)
        element->ReplaceFromFile(std::string(element->file_origin().text()));
}
