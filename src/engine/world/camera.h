#pragma once
// The one camera, and how room, GUI and window map onto each other. The view and every GUI size cover the viewport
// rectangle (window.h); nothing is clamped.

#include "core/geometry.h"

// What of the room is seen, in room pixels: 480 x 270 when a room begins. It may look outside; callers clamp.
rectangle camera_view();
void set_camera(double left, double top, double width, double height);
void move_camera(double left, double top);  // keeps the size

point room_to_window(point p);
point window_to_room(point p);
point window_to_gui(point p, double gui_width, double gui_height);
point room_to_gui(point p, double gui_width, double gui_height);
point gui_to_room(point p, double gui_width, double gui_height);
