#pragma once
// The render passes, in the order in which the frame loop goes through them.

#include "core/geometry.h"
#include "engine/graphics/surfaces.h"

void begin_picture();                            // clears the window and the main surface, resets the draw state
void begin_room_drawing(const rectangle& view);  // into the main surface, in room pixels; depth test on
void begin_window_drawing();                     // window pixels, after the room was put into the window
void begin_gui_drawing();                        // GUI units, 1920 x 1080 until changed
void end_picture();                              // shows it
bool picture_is_open();                          // between the first and the last of these

// For post passes, while the window is drawn to: puts their result in the place of the main surface.
void show_surface(surface_id surface);

bool frame_rate_shown();
void show_frame_rate(bool yes);  // frames in the last second, in a corner
