/*
 * Keeps the player's aim as a place in the room. Each begin step turns the pointer's distance from
 * the window's centre into a movement, adds it to the place carried along by the camera, applies
 * the clamps, and then lets the aim assist shift the separate aim point. While a screen takes
 * input, the cursor goes where the free pointer is. Copies of the last frame's view, window size
 * and screen state reveal changes that mustn't be taken for a movement of the hand.
 */
#include "game_ui/aim_cursor.h"

#include "engine/input/input.h"
#include "engine/system/window.h"
#include "engine/world/camera.h"
#include "engine/world/rooms.h"
#include "foundation/settings.h"
#include "game_ui/hud/screen_space.h"
#include "player/input/gamepad.h"
#include "player/local_player.h"
#include "ui/layers.h"
#include "world/families.h"

#include <utility>

namespace {

constinit kind_ref cursor_kind{"cursor"};

point window_centre()
{
    const point size = window_size();
    // Whole pixels, because the movement is measured from this same point. A centre of 682.5 in a
    // window 1365 wide could leave half a pixel of movement in every frame.
    return {std::floor(size.x / 2), std::floor(size.y / 2)};
}

// Does nothing while another window has the focus, since the player needs the pointer there.
void centre_pointer()
{
    if (window_focused())
        hold_mouse(window_centre());
}

point clamp_into(point p, const rectangle& area)
{
    // If the area is turned inside out, the left and top edges win; `std::clamp` would not allow
    // such bounds.
    return {std::max(area.left, std::min(p.x, area.right)), std::max(area.top, std::min(p.y, area.bottom))};
}

bool holds(const rectangle& area, point p)
{
    return area.left <= p.x && p.x <= area.right && area.top <= p.y && p.y < area.bottom;
}

}

void aim_cursor::list_fields(field_table& fields)
{
    fields.add("aa_x", &aim_cursor::aa_x);
    fields.add("aa_y", &aim_cursor::aa_y);
    fields.add("active", &aim_cursor::active);
    fields.add("mouse_sensitivity", &aim_cursor::mouse_sensitivity);
    fields.add("clamp_to_window", &aim_cursor::clamp_to_window);
    fields.add("clamp_to_room", &aim_cursor::clamp_to_room);
    fields.add("clamp_to_distance", &aim_cursor::clamp_to_distance);
    fields.add("clamp_to_distance_x", &aim_cursor::clamp_to_distance_x);
    fields.add("clamp_to_distance_y", &aim_cursor::clamp_to_distance_y);
    fields.add("clamp_to_distance_radius", &aim_cursor::clamp_to_distance_radius);
    fields.add("clamp_to_box", &aim_cursor::clamp_to_box);
    fields.add("clamp_to_box_left", &aim_cursor::clamp_to_box_left);
    fields.add("clamp_to_box_right", &aim_cursor::clamp_to_box_right);
    fields.add("clamp_to_box_top", &aim_cursor::clamp_to_box_top);
    fields.add("clamp_to_box_bottom", &aim_cursor::clamp_to_box_bottom);
    fields.add("aim_assist_on", &aim_cursor::aim_assist_on);
    fields.add("aim_retract_on", &aim_cursor::aim_retract_on);
}

void aim_cursor::on_create()
{
    mouse_sensitivity = gamepad_tuning(key("mouse_sensitivity_ingame"), 1);
    aim_retract_on = gamepad_tuning_flag(key("aim_retract_on"));
    visible = gamepad_tuning_flag(key("aim_assist_debug_overlay"));
    // Without this, the first frame would look like a change of the window's size.
    window_last_frame_ = window_size();
}

void aim_cursor::on_room_start() { capture_pointer(); }
void aim_cursor::on_timer(int) { capture_pointer(); }

// Tries again in the next frame while the pointer is at 0, 0: the system has most likely not reported its place yet.
void aim_cursor::capture_pointer()
{
    if (mouse_room() == point{})
        return set_timer(0, 1);
    stop_timer(0);
    set_position(mouse_room());
    // The view is recorded together with the position, so that the camera's way from the last room
    // doesn't carry the cursor off.
    view_last_frame_ = camera_view();
    on_ui_last_frame_ = false;
    active = true;
    // Centring makes the next movement start from zero. Without a player the pointer stays where
    // it is, and the resync drops the first movement instead.
    if (player_any_exists())
        centre_pointer();
    else
        set_cursor_needs_resync(true);
}

void aim_cursor::on_begin_step()
{
    assisted = nullptr;
    // Has to come before `follow_pointer`, which overwrites `on_ui_last_frame_` and may move the
    // pointer.
    hand_pointer_to_screen();
    const bool playing = active && player_any_exists();
    if (playing)
        follow_pointer();
    // The aim point starts from the raw position in each frame, also when nobody is playing; the
    // assist then shifts it.
    set_aim_point(position());
    if (playing)
        assist();
}

// Moves the aim along with the view at once. Otherwise the player would look back to the old place for a frame.
void aim_cursor::follow_view()
{
    if (!active)
        return;
    // `carried_by_view` also records the new view, so `follow_pointer` doesn't apply the same jump
    // a second time.
    move_to(carried_by_view());
    set_aim_point(position());
}

// Returns the place in the room that keeps the cursor where it was in the picture, also while the view zooms.
point aim_cursor::carried_by_view()
{
    const rectangle now = camera_view(), before = std::exchange(view_last_frame_, now);
    // An empty earlier view has no scale to compare with, so the zoom is 1. Example: the view goes
    // from 0 to 400 to 300 to 500, and a cursor at 100 moves to 300 + 100 * 0.5 = 350, a quarter
    // of the width in both.
    const double zoom = before.width() > 0 ? now.width() / before.width() : 1;
    return point{now.left, now.top} + (position() - point{before.left, before.top}) * zoom;
}

void aim_cursor::follow_pointer()
{
    const point pointer = mouse_room();
    // Movement is scaled with the view. Otherwise a movement during a close-up would take the aim five times as far, once the
    // view is wide again.
    const double zoom = camera_view().width() / hud_width;
    point movement = (mouse_window() - window_centre()) * (mouse_sensitivity * zoom);
    // After a resize the centre is a different point, so the distance from it says nothing about
    // the hand. The size is exchanged first and thus recorded in every frame.
    if (std::exchange(window_last_frame_, window_size()) != window_size() || cursor_needs_resync()) {
        set_cursor_needs_resync(false);
        movement = {};
    }
    // Computed even if the pointer is free, since it keeps the recorded view up to date.
    const point carried = carried_by_view();

    const bool captured = window_focused() && !uiDefaultOnion().HasInputReceiver() && !exists(family::exit_screen)
        && !player_local_state_is(player_state::start, player_state::dead);
    const bool was_free = std::exchange(on_ui_last_frame_, !captured);
    // In the first captured frame after a screen, the pointer is still where the player left it,
    // so its place is taken as it is. It is centred below, and movement counts from the next frame
    // on.
    move_to(captured && !was_free ? carried + movement : pointer);
    if (captured)
        centre_pointer();
}

void aim_cursor::on_end_step() { hand_pointer_to_screen(); }

// When a screen has just opened, puts the system's pointer where the player was aiming.
void aim_cursor::hand_pointer_to_screen()
{
    const bool on_screen = uiDefaultOnion().HasInputReceiver();
    // The exchange stands before the `&&`, so the state is recorded on each call. Begin and end
    // step both call this, which also catches a screen opened during the step.
    const bool just_opened = !std::exchange(ui_last_frame_, on_screen) && on_screen;
    // If the cursor already followed the free pointer, the two are together and nothing has to be
    // moved.
    if (just_opened && active && !on_ui_last_frame_ && local_player() && window_focused())
        place_mouse(world_space_to_window_space(position()));
}

void aim_cursor::move_to(point place)
{
    // The clamps run in turn and a later one has the last word, the room's above all. With a
    // centre of 500, 500 and a radius of 100, a place at 800, 500 first becomes 600, 500.
    const point centre{clamp_to_distance_x, clamp_to_distance_y};
    if (clamp_to_distance && distance(centre, place) > clamp_to_distance_radius)
        place = centre + step_towards(direction(centre, place), clamp_to_distance_radius);
    if (clamp_to_box)
        place = clamp_into(place, {clamp_to_box_left, clamp_to_box_top, clamp_to_box_right, clamp_to_box_bottom});
    if (clamp_to_window)
        place = clamp_into(place, camera_view());
    if (clamp_to_room)
        place = clamp_into(place, {0, 0, room_width(), room_height()});
    set_position(place);
}

void aim_cursor::set_aim_point(point place)
{
    aa_x = place.x;
    aa_y = place.y;
}

aim_cursor* the_cursor() { return first_as<aim_cursor>(cursor_kind, who::asleep_too); }

point aim_point()
{
    const aim_cursor* cursor = the_cursor();
    // Without a cursor, the pointer's place in the room serves as the aim.
    return cursor ? point{cursor->aa_x, cursor->aa_y} : mouse_room();
}

point aim_cursor_position()
{
    const aim_cursor* cursor = the_cursor();
    return cursor ? cursor->position() : mouse_room();
}

void move_cursor_room(point place)
{
    if (aim_cursor* cursor = the_cursor())
        cursor->move_to(place);
}

// Starts from the raw position, so the pull of the assist doesn't slip into it.
void move_cursor_relative(double dx, double dy) { move_cursor_room(aim_cursor_position() + point{dx, dy} * 0.5); }

void move_cursor_screen(point gui) { move_cursor_room(gui_space_to_world_space(gui)); }

void move_cursor_room_with_reset(point place)
{
    move_cursor_room(place);
    // The pointer's distance from the centre would otherwise be added to the new place in the next
    // frame.
    centre_pointer();
}

bool cursor_inside(const rectangle& area) { return holds(area, aim_point()); }
bool mouse_over_hud(const rectangle& area) { return !uiDefaultOnion().HasInputReceiver() && holds(area, aim_cursor_position()); }
