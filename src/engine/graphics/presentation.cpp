#include "engine/graphics/presentation.h"

#include "core/clock.h"
#include "core/log.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/recording.h"
#include "engine/system/window.h"
#include "engine/text/text_layout.h"

#include <SDL.h>

namespace {

struct presentation_state {
    surface_id main, screen;           // the screen is what the window will show
    surface_id large_gui, fitted_gui;  // see large_gui_height
    double scaling = 1;
    point followed;  // the size that the main surface was last made for
    bool presented = true;
    point gui{1920, 1080};
    bool in_gui = false;
    bool open = false;

    bool frame_rate = false;
    int pictures = 0, last_pictures = 0;
    double second_start = 0;
};

presentation_state& state()
{
    static presentation_state s;
    return s;
}

// As large as the picture in the window, or it would be blurred on the way there. While the window is minimised, as large as it
// may become.
point wanted_main_size()
{
    const point picture = window_size().y > 0 ? point{picture_rectangle().width(), picture_rectangle().height()}
                                              : point{display_size().y * 16 / 9, display_size().y};
    return {nearest_whole(picture.x * state().scaling), nearest_whole(picture.y * state().scaling)};
}

void replace(surface_id& surface, surface_id by)
{
    free_surface(surface);
    surface = by;
}

void follow_window()
{
    auto& s = state();
    const point wanted = wanted_main_size();
    if (surface_exists(s.main) && wanted == s.followed)
        return;
    s.followed = wanted;
    replace(s.main, create_main_surface(std::max(1, int(wanted.x)), std::max(1, int(wanted.y))));
}

void ensure_size(surface_id& surface, point size)
{
    const int width = std::max(1, int(size.x)), height = std::max(1, int(size.y));
    if (surface_width(surface) != width || surface_height(surface) != height)
        replace(surface, create_surface(width, height));
}

// In a viewport that is no whole multiple of 1920 x 1080, strokes of letters would come out in two widths. There the GUI is drawn
// at the next multiple and scaled down smoothly. In a viewport below 960 x 540 strokes would be missing: there it is drawn at
// that size, which still has them all. 0: it is drawn into the window directly.
int large_gui_height()
{
    constexpr int full = 1080;
    const int height = int(picture_rectangle().height());
    const int unit = height < full / 2 ? full / 2 : full;
    return graphics_ready() && height % unit != 0 ? (height / unit + 1) * unit : 0;
}

void prepare_large_gui()
{
    const int height = large_gui_height();
    if (!height)
        return;
    ensure_size(state().large_gui, {height * 16 / 9.0, double(height)});
    clear_surface(state().large_gui, black, 0);
}

void show_large_gui()
{
    auto& s = state();
    if (!large_gui_height())
        return;
    const rectangle viewport = picture_rectangle();
    ensure_size(s.fitted_gui, {viewport.width(), viewport.height()});
    const canvas from = surface_canvas(s.large_gui), to = surface_canvas(s.fitted_gui);
    copy_framebuffer(from.framebuffer, from.width, from.height, to.framebuffer, to.view);
    set_canvas(surface_canvas(s.screen));
    drawing() = {};
    draw_surface(s.fitted_gui, {viewport.left, viewport.top});
}

canvas gui_canvas()
{
    if (large_gui_height()) {
        canvas where = surface_canvas(state().large_gui);
        where.surface = {};
        where.view = {0, 0, state().gui.x, state().gui.y};
        return where;
    }
    const rectangle picture = picture_rectangle();
    canvas where = surface_canvas(state().screen);
    where.surface = {};
    where.left = int(picture.left);
    where.top = int(picture.top);
    where.width = int(picture.width());
    where.height = int(picture.height());
    where.view = {0, 0, state().gui.x, state().gui.y};
    return where;
}

void draw_frame_rate()
{
    auto& s = state();
    ++s.pictures;
    if (milliseconds() - s.second_start >= 1000) {
        s.last_pictures = s.pictures;
        s.pictures = 0;
        s.second_start = milliseconds();
    }
    if (!s.frame_rate)
        return;
    begin_gui_drawing();
    const gui_scope small(480, 270);
    draw_text({2, 2}, std::to_string(s.last_pictures), {.outline = 1});
}

}

surface_id main_surface()
{
    if (!surface_exists(state().main))
        follow_window();
    return state().main;
}

void set_resolution_scaling(double scaling)
{
    state().scaling = std::clamp(scaling, 0.01, 4.0);
    follow_window();
}

void present_main_surface(bool by_itself) { state().presented = by_itself; }
bool frame_rate_shown() { return state().frame_rate; }
void show_frame_rate(bool yes) { state().frame_rate = yes; }

void begin_picture()
{
    auto& s = state();
    s.open = true;
    drawing() = {};
    forget_recorded();
    follow_window();
    ensure_size(s.screen, window_size());
    prepare_large_gui();
    s.in_gui = false;
    set_canvas(surface_canvas(s.screen));
    clear_canvas(black, 1);
    set_canvas(surface_canvas(s.main));
    clear_canvas(black, 1);
    forget_depth();
}

// The view moves by whole pixels of the surface. Where a room pixel is two or three of them wide, edges would otherwise jump one
// by one, and upright things crawl.
void begin_room_drawing(const rectangle& view)
{
    drawing().depth_test = true;
    canvas where = surface_canvas(main_surface());
    // Rounds so that a picture that fills the view exactly, such as the night, still covers the outermost pixels.
    const auto on_pixel = [](double place, double pixel) { return std::ceil((place + off_the_edge) / pixel - 0.5) * pixel; };
    const double left = on_pixel(view.left, view.width() / where.width), top = on_pixel(view.top, view.height() / where.height);
    where.surface = {};
    where.view = {left, top, left + view.width(), top + view.height()};
    where.room = true;
    state().in_gui = false;
    set_canvas(where);
}

void begin_window_drawing()
{
    auto& s = state();
    drawing().depth_test = drawing().depth_write = false;
    canvas where = surface_canvas(s.screen);
    where.surface = {};
    s.in_gui = false;
    set_canvas(where);
    if (s.presented)
        show_surface(main_surface());
}

void show_surface(surface_id surface)
{
    const canvas from = surface_canvas(surface), to = surface_canvas(state().screen);
    if (graphics_ready() && !from.lost && !to.lost)
        copy_framebuffer(from.framebuffer, from.width, from.height, to.framebuffer, picture_rectangle());
}

void begin_gui_drawing()
{
    drawing().depth_test = drawing().depth_write = false;
    state().gui = {1920, 1080};
    state().in_gui = true;
    set_canvas(gui_canvas());
}

point gui_size() { return state().gui; }

void set_gui_size(double width, double height)
{
    auto& s = state();
    if (s.gui == point{width, height})
        return;
    s.gui = {width, height};
    // A surface that is the target keeps its own coordinates. Then only what gui_size() returns has changed.
    if (s.in_gui && !current_canvas().surface)
        set_canvas(gui_canvas());
}

bool picture_is_open() { return state().open; }

void end_picture()
{
    state().open = false;
    draw_frame_rate();
    show_large_gui();
    flush_quads();
    if (!graphics_ready())
        return;
    if (window_mode() != display_mode::window) {
        glFlush();
        return;
    }
    const canvas screen = surface_canvas(state().screen);
    copy_framebuffer(screen.framebuffer, screen.width, screen.height, 0, {0, double(screen.height), double(screen.width), 0});
    SDL_GL_SwapWindow(window_handle());
}

bool save_screenshot(const std::string& file)
{
    const surface_id screen = state().screen;
    auto pixels = read_surface(screen);
    if (pixels.empty()) {
        trace("No picture to save: ", file);
        return false;
    }
    for (std::size_t i = 3; i < pixels.size(); i += 4)
        pixels[i] = 255;
    return save_image(file, surface_width(screen), surface_height(screen), pixels.data());
}
