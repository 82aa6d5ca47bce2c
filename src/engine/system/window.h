#pragma once
// The window, the display, and the viewport: the 16:9 rectangle of the window that shows the game.

#include "core/geometry.h"

#include <functional>
#include <string>
#include <vector>

struct SDL_Window;
union SDL_Event;

enum class display_mode {
    window,    // what a player sees
    headless,  // the same drawing, off screen: no display, no waiting
    recorded,  // no graphics at all: draw calls can be looked at (engine/graphics/recording.h)
};

struct window_options {
    std::string title = "Morvast", icon = "art/icon.png";
    int width = 1920, height = 1080;
    bool fullscreen = false;
    display_mode mode = display_mode::window;  // MORVAST_HEADLESS=1 in the environment turns this into headless
};

// Stops with a message that says what is missing when there is no display or no OpenGL 3.3, unless headless was asked for.
void open_window(const window_options& options = {});
void close_window();
display_mode window_mode();
display_mode mode_asked_for();  // by the environment; a window when it says nothing
void show_window();             // brings it back when it is minimised or behind others
SDL_Window* window_handle();    // null when draw calls are recorded
bool window_on_wayland();

// Called once a frame after the events were taken in: reads size and focus, rebuilds a lost device.
void refresh_window();
void handle_window_event(const SDL_Event& event);
enum class close_request {
    none,
    by_hand,     // the player has closed the window, by its button or by Alt+F4
    by_desktop,  // the session ends, or somebody has sent the program a signal: nobody can be asked
};
close_request take_close_request();                             // gives each request once
void on_window_close(std::function<void(close_request)> body);  // runs instead of end_game()

// Replaces the graphics device. All surfaces are lost; textures and buffers come back by themselves.
void rebuild_device();
const std::vector<std::string>& graphics_errors();  // mistakes the driver found since the window opened; headless only

// Sizes are drawable pixels, also on scaled displays. A minimised window has the size 0.
point window_size();
void set_window_size(int width, int height);  // no larger than the desktop has room for, and in its middle
double window_scale();                        // pixels for one unit of the desktop
bool window_fullscreen();
void set_window_fullscreen(bool yes);
bool window_border();
void set_window_border(bool yes);
void set_window_borderless(bool yes);  // covers the whole display without changing its mode
bool window_borderless();
bool window_focused();
void set_vertical_sync(bool yes);
point display_size();

// Sets what window_size(), window_focused() and display_size() return, for tests that have no window.
void pretend_window(point size, bool focused = true, point display = {1920, 1080});

// The viewport: the part of the window that shows the game. It is 16:9, as large as fits, and in the middle. The camera's view
// and a GUI of any size fill it.
rectangle picture_rectangle();
point window_to_area(point in_window, const rectangle& area);  // the camera's view, or {0, 0, width, height} of the GUI
point area_to_window(point in_area, const rectangle& area);

bool save_screenshot(const std::string& file);  // the last frame shown, as PNG; false with a log line when it failed
