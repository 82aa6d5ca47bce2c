/*
 * Converts places between room, GUI and window through the camera, and tests or clips them against
 * the edges of a view.
 */
#include "game_ui/hud/screen_space.h"

#include "engine/world/camera.h"

point gui_space_to_world_space(point gui) { return gui_to_room(gui, hud_width, hud_height); }
point world_space_to_gui_space(point place) { return room_to_gui(place, hud_width, hud_height); }
point world_space_to_window_space(point place) { return room_to_window(place); }

bool inside_screen(point place, double margin)
{
    const rectangle view = camera_view();
    return rectangle{view.left + margin, view.top + margin, view.left + hud_width - margin, view.top + hud_height - margin}
        .contains(place);
}

point clip_to_view_edge(point from, point to, const rectangle& area, double margin)
{
    constexpr double next_to_nothing = 0.00001;
    const rectangle inner = area.grown(-margin);
    const double dx = to.x == from.x ? next_to_nothing : to.x - from.x;
    const double dy = to.y == from.y ? next_to_nothing : to.y - from.y;
    // The smaller share belongs to the edge that the ray meets first. From 240, 135 towards 340,
    // 135 in a 480 x 270 area with margin 10, x gives 230 / 100 = 2.3 and y a huge share, so the
    // result is 470, 135.
    const double share =
        std::min(((dx > 0 ? inner.right : inner.left) - from.x) / dx, ((dy > 0 ? inner.bottom : inner.top) - from.y) / dy);
    return {std::clamp(from.x + dx * share, inner.left, inner.right), std::clamp(from.y + dy * share, inner.top, inner.bottom)};
}
