#pragma once
// Converts places between the room, the HUD's GUI and the window. That GUI covers the view and always has 480 x 270 units.

#include "core/geometry.h"

constexpr double hud_width = 480, hud_height = 270;

// The areas of the bars and icons at the top left, and of the quick slots with their controls at the bottom. Nothing else is
// drawn there if it can be avoided.
constexpr rectangle vitals_area{0, 0, 260, 38}, quickbar_area{166, 235, 314, hud_height};
constexpr double rounds_right = 14;  // where the column of rounds at the left of the view ends

point gui_space_to_world_space(point gui);
point world_space_to_gui_space(point place);
point world_space_to_window_space(point place);

// True when a place in the room is within 480 x 270 pixels from the view's corner, whatever the camera's zoom. A margin makes
// that area smaller on every side.
bool inside_screen(point place, double margin = 0);

// Returns the point where the ray from `from` towards `to` leaves the area. A margin makes the area smaller on every side.
point clip_to_view_edge(point from, point to, const rectangle& area, double margin);
