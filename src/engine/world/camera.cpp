/*
 * Holds the visible rectangle of the room and converts points between room, window and GUI with
 * it. Conversions between room and GUI stretch each axis by itself and don't involve the window.
 */
#include "engine/world/camera.h"

#include "engine/graphics/draw.h"
#include "engine/graphics/surfaces.h"
#include "engine/system/window.h"
#include "engine/world/world_parts.h"

namespace {
constexpr rectangle usual_view{0, 0, 480, 270};
rectangle view = usual_view;

rectangle gui_area(double width, double height) { return {0, 0, width, height}; }
}

rectangle camera_view() { return view; }
void reset_camera() { view = usual_view; }
void set_camera(double left, double top, double width, double height) { view = {left, top, left + width, top + height}; }
void move_camera(double left, double top) { set_camera(left, top, view.width(), view.height()); }

// `of_room_` is read before the target view changes, so the destructor can put it back, also when
// scopes are nested.
exact_view::exact_view(bool is_followed) : of_room_(visible_area()) { set_target_view(is_followed ? view : of_room_); }
exact_view::~exact_view() { set_target_view(of_room_); }

point room_to_window(point p) { return area_to_window(p, view); }
point window_to_room(point p) { return window_to_area(p, view); }
point window_to_gui(point p, double width, double height) { return window_to_area(p, gui_area(width, height)); }

point room_to_gui(point p, double width, double height)
{
    // With a view from 100 to 580 and a GUI 1920 wide, x = 220 gives 120 / 480 * 1920 = 480.
    return {map_value(p.x, view.left, view.right, 0, width), map_value(p.y, view.top, view.bottom, 0, height)};
}

point gui_to_room(point p, double width, double height)
{
    return {map_value(p.x, 0, width, view.left, view.right), map_value(p.y, 0, height, view.top, view.bottom)};
}
