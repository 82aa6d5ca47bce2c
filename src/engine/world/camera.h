#pragma once
// The camera, and how positions in the room, in the GUI and in the window follow from each other. The view and a GUI of any
// size fill the viewport rectangle (window.h). Nothing is clamped.

#include "core/geometry.h"

// The part of the room that is seen, in room pixels; 480 x 270 when a room begins. It may reach beyond the room: callers that
// don't want that have to clamp it.
rectangle camera_view();
void set_camera(double left, double top, double width, double height);
void move_camera(double left, double top);  // keeps the size

// The room moves by whole pixels of the main surface while the view glides over it. What the view follows would tremble against
// the window's edges then, so its draw handler begins with this and draws exactly where it is:
//     const exact_view scope;
class exact_view {
public:
    explicit exact_view(bool is_followed = true);  // else nothing changes
    ~exact_view();
    exact_view(const exact_view&) = delete;

private:
    rectangle of_room_;
};

point room_to_window(point p);
point window_to_room(point p);
point window_to_gui(point p, double gui_width, double gui_height);
point room_to_gui(point p, double gui_width, double gui_height);
point gui_to_room(point p, double gui_width, double gui_height);
