#pragma once
// Between the room, the HUD's GUI of 480 x 270 that lies over the view, and the window.

#include "core/geometry.h"

constexpr double hud_width = 480, hud_height = 270;

// What bars and icons take at the top left, and the quick slots with their controls at the bottom. Nothing else is read there.
constexpr rectangle vitals_area{0, 0, 260, 38}, quickbar_area{166, 235, 314, hud_height};

point gui_space_to_world_space(point gui);
point world_space_to_gui_space(point place);
point world_space_to_window_space(point place);

// Within 480 x 270 from the view's corner, however far the camera has zoomed. A margin shrinks that on every side.
bool inside_screen(point place, double margin = 0);

// Where the ray from `from` towards `to` leaves the area, shrunk by the margin.
point clip_to_view_edge(point from, point to, const rectangle& area, double margin);
