#include "engine/system/window.h"

#include "core/log.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/images.h"

#include <SDL.h>

#include <cstdlib>

namespace {

constexpr const char* way_out = "Start the game from a desktop, or with MORVAST_HEADLESS=1 to run it without a picture.";

// After a reset the driver may take a while to come back.
constexpr int tries_for_driver = 40;
constexpr int between_tries = 250;  // milliseconds

constexpr int slowest_synced_display = 59;  // pictures a second; with a slower one, some frames would go without a picture

struct window_state {
    display_mode mode = display_mode::recorded;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    unsigned device = 0;  // grows for the whole run
    point size{1920, 1080}, display{1920, 1080};
    point drawable;  // the same as the size, but also known while the window is minimised
    double scale = 1;
    bool focused = true, border = true, borderless = false, fullscreen = false;
    close_request closing = close_request::none;
    bool sync = true, display_keeps_pace = true;
    std::vector<std::string> errors;
};

window_state& state()
{
    static window_state s;
    return s;
}

void GLAPIENTRY hear_device(GLenum, GLenum type, GLuint, GLenum, GLsizei, const GLchar* message, const void*)
{
    if (type != GL_DEBUG_TYPE_ERROR)
        return;
    state().errors.push_back(message);
    trace("OpenGL: ", message);
}

SDL_GLContext create_context()
{
    // Drivers that can report a lost device do so only on request. Others create no context with that
    // request, so it is tried without.
    for (const int answer : {SDL_GL_CONTEXT_RESET_LOSE_CONTEXT, SDL_GL_CONTEXT_RESET_NO_NOTIFICATION}) {
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, answer);
        if (const SDL_GLContext context = SDL_GL_CreateContext(state().window))
            return context;
    }
    return nullptr;
}

void create_device(int tries = 1)
{
    auto& s = state();
    const bool debug = s.mode == display_mode::headless;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_FLAGS, debug ? SDL_GL_CONTEXT_DEBUG_FLAG : 0);
    while (!(s.context = create_context()) && --tries > 0)
        SDL_Delay(between_tries);
    if (!s.context)
        trace_error(s.device == 0 ? "This game needs OpenGL 3.3, which the graphics driver does not offer: "
                                  : "The graphics driver was reset and did not come back: ",
            SDL_GetError());
    ++s.device;
    if (debug) {
        glEnable(GL_DEBUG_OUTPUT);
        glEnable(GL_DEBUG_OUTPUT_SYNCHRONOUS);
        glDebugMessageCallback(hear_device, nullptr);
    }
    set_vertical_sync(s.sync);
}

void drop_device()
{
    forget_queue();
    forget_surfaces();
    SDL_GL_DeleteContext(state().context);
    state().context = nullptr;
}

bool device_lost()
{
    static const bool can_tell = epoxy_gl_version() >= 45 || epoxy_has_gl_extension("GL_KHR_robustness");
    return can_tell && glGetGraphicsResetStatus() != GL_NO_ERROR;
}

void read_display()
{
    SDL_DisplayMode mode;
    if (SDL_GetDesktopDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(state().window)), &mode) != 0)
        return;
    state().display = {double(mode.w), double(mode.h)};
    const bool keeps_pace = mode.refresh_rate == 0 || mode.refresh_rate >= slowest_synced_display;  // 0: it doesn't say
    if (std::exchange(state().display_keeps_pace, keeps_pace) != keeps_pace)
        set_vertical_sync(state().sync);
}

// No larger than what the desktop leaves free; off screen there is no such limit.
point fitting_size(const window_options& options)
{
    SDL_Rect room;
    const point asked{double(options.width), double(options.height)};
    if (state().mode != display_mode::window || SDL_GetDisplayUsableBounds(0, &room) != 0)
        return asked;
    return asked * std::min({1.0, room.w / asked.x, room.h / asked.y});
}

// True when there is a window on a real display. SDL's off-screen display has only 1024 x 768 pixels, and a headless run must
// not shrink to that when it asks for the full screen.
bool on_a_display() { return state().window && state().mode == display_mode::window; }

void set_icon(const std::string& file)
{
    const image icon = on_a_display() ? load_image(file) : image();
    if (!icon)
        return;
    SDL_Surface* const picture = SDL_CreateRGBSurfaceWithFormatFrom(
        icon.pixels.get(), icon.width, icon.height, 32, icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(state().window, picture);
    SDL_FreeSurface(picture);
}

// In full screen the pointer has to stay in the window: a click on another monitor would reach another program. SDL releases it
// while the window has no focus.
void keep_pointer_inside()
{
    if (on_a_display())
        SDL_SetWindowMouseGrab(state().window, state().fullscreen ? SDL_TRUE : SDL_FALSE);
}

// SDL reads the desktop's size only at the start, and believes that a full-screen window has that size again when it is restored.
// Only a change that the window manager reports sets it right. So the window becomes small for a moment, then fills the screen.
void fill_screen_anew()
{
    SDL_SetWindowFullscreen(state().window, 0);
    SDL_SetWindowSize(state().window, 640, 360);
    SDL_SetWindowFullscreen(state().window, SDL_WINDOW_FULLSCREEN_DESKTOP);
}

}

display_mode mode_asked_for()
{
    const char* const given = std::getenv("MORVAST_HEADLESS");
    const std::string_view asked = given ? given : "";
    if (asked.empty() || asked == "0")
        return display_mode::window;
    return asked == "recorded" ? display_mode::recorded : display_mode::headless;
}

void open_window(const window_options& options)
{
    close_window();
    auto& s = state();
    s.mode = options.mode == display_mode::window ? mode_asked_for() : options.mode;
    s.size = {double(options.width), double(options.height)};
    s.display = {1920, 1080};
    s.focused = true;
    s.fullscreen = options.fullscreen;
    s.closing = close_request::none;
    s.errors.clear();
    if (s.mode == display_mode::recorded)
        return;

    // Without this hint SDL takes the driver that the environment names, else the first one that works.
    if (s.mode == display_mode::headless)
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    else
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    // Otherwise SDL locks the pointer by itself once the game has put it back into the middle a few times, and never lets go. In
    // spite of its name, the hint also counts on X11 where SDL 3 stands in for SDL 2.
    SDL_SetHint(SDL_HINT_VIDEO_WAYLAND_EMULATE_MOUSE_WARP, "0");
    // With this extension of X11, SDL 3 hears of each click from the mouse and again from the pointer. Window managers hold the
    // second report back for a moment, so a quick tap would count as two clicks.
    SDL_SetHint("SDL_VIDEO_X11_XINPUT2", "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        trace_error("No display found: ", SDL_GetError(), ". ", way_out);
    // SDL falls back to drawing off screen by itself: the player would see nothing.
    const std::string driver = SDL_GetCurrentVideoDriver();
    if (s.mode == display_mode::window && (driver == "offscreen" || driver == "dummy")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        trace_error("No display found. ", way_out);
    }

    const auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI
        | (options.fullscreen && s.mode == display_mode::window ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    const point size = fitting_size(options);
    s.window =
        SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.x), int(size.y), flags);
    if (!s.window)
        trace_error("The window can't be opened: ", SDL_GetError());
    set_icon(options.icon);
    SDL_ShowCursor(SDL_DISABLE);  // the game draws its own
    SDL_StopTextInput();          // otherwise an input method for Chinese, Japanese or Korean takes the keys
    keep_pointer_inside();
    create_device();
    refresh_window();
}

void close_window()
{
    auto& s = state();
    if (!s.window)
        return;
    drop_device();
    SDL_DestroyWindow(s.window);
    s.window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    s.mode = display_mode::recorded;
}

display_mode window_mode() { return state().mode; }

void show_window()
{
    if (!on_a_display())
        return;
    if (SDL_GetWindowFlags(state().window) & SDL_WINDOW_MINIMIZED)
        SDL_RestoreWindow(state().window);  // one that is maximised would shrink
    SDL_RaiseWindow(state().window);
}

SDL_Window* window_handle() { return state().window; }
bool window_on_wayland() { return state().window && SDL_GetCurrentVideoDriver() == std::string_view("wayland"); }
bool graphics_ready() { return state().context != nullptr; }
unsigned graphics_device() { return state().device; }
const std::vector<std::string>& graphics_errors() { return state().errors; }

void rebuild_device()
{
    if (!graphics_ready())
        return;
    drop_device();
    create_device(tries_for_driver);
}

void refresh_window()
{
    auto& s = state();
    if (!s.window)
        return;
    const auto flags = SDL_GetWindowFlags(s.window);
    int units = 0, width = 0, height = 0;
    SDL_GetWindowSize(s.window, &units, nullptr);
    SDL_GL_GetDrawableSize(s.window, &width, &height);
    s.scale = units > 0 && width > 0 ? double(width) / units : 1;
    const bool minimised = flags & SDL_WINDOW_MINIMIZED, restored = !minimised && s.size.y == 0;
    const point before = std::exchange(s.drawable, {double(width), double(height)});
    if (restored && s.fullscreen && s.drawable != before)
        fill_screen_anew();
    s.size = minimised ? point{} : s.drawable;
    // An off-screen window never gets the focus, but the game in it has to go on.
    s.focused = s.mode == display_mode::headless || (flags & SDL_WINDOW_INPUT_FOCUS);
    if (on_a_display())
        read_display();
    if (device_lost()) {
        trace("The graphics device was lost and is built anew");
        rebuild_device();
    }
}

void handle_window_event(const SDL_Event& event)
{
    // SDL sends both events when the window is closed by hand, and only the second one otherwise.
    if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_CLOSE)
        state().closing = close_request::by_hand;
    else if (event.type == SDL_QUIT && state().closing == close_request::none)
        state().closing = close_request::by_desktop;
}

close_request take_close_request() { return std::exchange(state().closing, close_request::none); }

point window_size() { return state().size; }
double window_scale() { return state().scale; }
bool window_fullscreen() { return state().fullscreen; }
bool window_border() { return state().border; }
bool window_borderless() { return state().borderless; }
bool window_focused() { return state().focused; }
point display_size() { return state().display; }

void set_window_size(int width, int height)
{
    state().size = {double(width), double(height)};
    if (state().window) {
        const point size = state().borderless ? state().size : fitting_size({.width = width, .height = height});
        SDL_SetWindowSize(state().window, int(size.x), int(size.y));
        if (on_a_display() && !state().borderless && !state().fullscreen) {
            const int centred = SDL_WINDOWPOS_CENTERED_DISPLAY(std::max(0, SDL_GetWindowDisplayIndex(state().window)));
            SDL_SetWindowPosition(state().window, centred, centred);
        }
        refresh_window();
    }
}

void set_window_fullscreen(bool yes)
{
    state().fullscreen = yes;
    if (on_a_display())
        SDL_SetWindowFullscreen(state().window, yes ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    keep_pointer_inside();
    if (!yes)
        set_window_border(state().border);  // SDL ignores changes of the border while the window fills the screen
    refresh_window();
}

void set_window_border(bool yes)
{
    state().border = yes;
    if (state().window)
        SDL_SetWindowBordered(state().window, yes ? SDL_TRUE : SDL_FALSE);
}

void set_window_borderless(bool yes)
{
    state().borderless = yes;
    // Without "Borderless", a game that fills the screen is minimised when the player changes to another program. On Wayland it
    // isn't, because some desktops would stay black behind it.
    SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, yes || window_on_wayland() ? "0" : "1");
    set_window_border(!yes);
    if (!yes || !on_a_display())
        return;
    SDL_Rect area;
    if (SDL_GetDisplayBounds(std::max(0, SDL_GetWindowDisplayIndex(state().window)), &area) == 0) {
        SDL_SetWindowPosition(state().window, area.x, area.y);
        set_window_size(area.w, area.h);
    }
}

void set_vertical_sync(bool yes)
{
    state().sync = yes;
    if (state().context)
        SDL_GL_SetSwapInterval(yes && state().display_keeps_pace && state().mode == display_mode::window);
}

void pretend_window(point size, bool focused, point display)
{
    state().size = size;
    state().focused = focused;
    state().display = display;
}

rectangle picture_rectangle()
{
    const point size = state().size;
    const double width = nearest_whole(std::min(size.x, size.y * 16 / 9));
    const double height = nearest_whole(std::min(size.y, size.x * 9 / 16));
    const double left = std::floor((size.x - width) / 2), top = std::floor((size.y - height) / 2);
    return {left, top, left + width, top + height};
}

point window_to_area(point in_window, const rectangle& area)
{
    const rectangle picture = picture_rectangle();
    if (picture.width() <= 0 || picture.height() <= 0)
        return {area.left, area.top};
    return {map_value(in_window.x, picture.left, picture.right, area.left, area.right),
        map_value(in_window.y, picture.top, picture.bottom, area.top, area.bottom)};
}

point area_to_window(point in_area, const rectangle& area)
{
    const rectangle picture = picture_rectangle();
    return {map_value(in_area.x, area.left, area.right, picture.left, picture.right),
        map_value(in_area.y, area.top, area.bottom, picture.top, picture.bottom)};
}
