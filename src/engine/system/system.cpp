#include "engine/system/system.h"

#include "core/log.h"
#include "core/text.h"
#include "engine/system/window.h"

#include <SDL2/SDL_events.h>
#include <SDL2/SDL_filesystem.h>
#include <SDL2/SDL_hints.h>
#include <SDL2/SDL_messagebox.h>
#include <SDL2/SDL_misc.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <fstream>
#include <memory>

#if defined(__GNUC__) && !defined(_WIN32)
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#endif

namespace {

struct system_state {
    bool keep = false;
    std::vector<shown_text> shown;
    std::vector<std::string> arguments;
};

system_state& desktop()
{
    static system_state state;
    return state;
}

// Keeps a text when nobody is there to see it, and returns true then. A fatal error may come before the window is open, so for
// that the environment decides.
bool kept(shown_text::kind what, const std::string& text)
{
    const display_mode mode = what == shown_text::kind::fatal_error ? mode_asked_for() : window_mode();
    if (!desktop().keep && mode == display_mode::window)
        return false;
    desktop().shown.push_back({what, text});
    return true;
}

void show_box(shown_text::kind what, const std::string& text)
{
    if (kept(what, text))
        return;
    const bool message = what == shown_text::kind::message;
    const Uint32 look = message ? SDL_MESSAGEBOX_INFORMATION : SDL_MESSAGEBOX_ERROR;
    // The box is a window of its own, and takes no click while the game keeps the pointer to itself.
    SDL_Window* const game = window_handle();
    // SDL_GetWindowMouseGrab() would say no while another window has the focus.
    const SDL_bool pointer_is_kept = SDL_GetWindowFlags(game) & SDL_WINDOW_MOUSE_GRABBED ? SDL_TRUE : SDL_FALSE;
    SDL_SetWindowMouseGrab(game, SDL_FALSE);
    // The game may make room for other programs, but not for its own box. SDL hears only afterwards that the focus was lost.
    const bool makes_room = SDL_GetHintBoolean(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, SDL_FALSE);
    SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
    if (SDL_ShowSimpleMessageBox(look, message ? "Morvast" : "Morvast: error", text.c_str(), game) != 0)
        trace("The box can't be shown.");
    SDL_PumpEvents();
    SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, makes_room ? "1" : "0");
    SDL_SetWindowMouseGrab(game, pointer_is_kept);
}

}

void message_box(const std::string& text)
{
    trace(text);
    show_box(shown_text::kind::message, text);
}

void error_box(const std::string& text)
{
    trace(text);
    show_box(shown_text::kind::error, text);
}

void fatal_error_box(const std::string& text)
{
    // SDL leaves Ctrl+C and `kill` to the game's frames, but there are none any more.
    for (const int request : {SIGINT, SIGTERM})
        if (std::signal(request, SIG_DFL) == SIG_IGN)
            std::signal(request, SIG_IGN);
    show_box(shown_text::kind::fatal_error, text);
}

bool open_url(const std::string& address)
{
    const std::string start = lower(address.substr(0, 8));
    const auto is_plain = [](char c) { return c > ' ' && c < 127 && c != '"' && c != '\''; };
    const bool plain = std::all_of(address.begin(), address.end(), is_plain);
    if (!plain || !(start.starts_with("http://") || start.starts_with("https://"))) {
        trace("Not opened, since it is no address of the web: ", address);
        return false;
    }
    return kept(shown_text::kind::address, address) || SDL_OpenURL(address.c_str()) == 0;
}

void keep_shown_texts(bool keep)
{
    desktop().keep = keep;
    desktop().shown.clear();
}

const std::vector<shown_text>& shown_texts() { return desktop().shown; }

void set_launch_arguments(int count, const char* const* arguments)
{
    desktop().arguments.assign(arguments + std::min(count, 1), arguments + count);
}

const std::vector<std::string>& launch_arguments() { return desktop().arguments; }

std::string player_folder(const std::string& game)
{
    const std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetPrefPath(nullptr, game.c_str()), SDL_free);
    if (path)
        return path.get();
    trace("There is no folder for the player's files: ", SDL_GetError());
    return "saves/";
}

std::string call_stack(int entries)
{
    std::string text;
#if defined(__GNUC__) && !defined(_WIN32)
    void* places[64];
    const int count = std::min(backtrace(places, 64), std::max(entries, 0) + 1);
    for (int i = 1; i < count; ++i) {  // without this function itself
        Dl_info info{};
        dladdr(places[i], &info);
        const char* name = info.dli_sname ? info.dli_sname : info.dli_fname ? info.dli_fname : "?";
        const std::unique_ptr<char, decltype(&std::free)> readable(
            abi::__cxa_demangle(name, nullptr, nullptr, nullptr), std::free);
        const void* start = info.dli_sname ? info.dli_saddr : info.dli_fbase;
        const auto offset = static_cast<const char*>(places[i]) - static_cast<const char*>(start);
        char place[32];
        std::snprintf(place, sizeof place, "+0x%tx\n", offset);
        text += (readable ? readable.get() : name) + std::string(place);
    }
#else
    (void)entries;
#endif
    return text;
}

bool debugger_attached()
{
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("TracerPid:"))
            return parse_number(line.substr(10)) != 0;
    return false;
}
