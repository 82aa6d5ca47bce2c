/*
 * Keeps the view centred on this instance, which starts in the middle of the room, and returns it
 * to the player when the instance is destroyed.
 */
#include "player/debug_camera.h"

#include "engine/input/input.h"
#include "engine/world/camera.h"
#include "engine/world/rooms.h"
#include "player/camera.h"
#include "player/movement.h"

void camera_test::on_create() { set_position({room_width() / 2, room_height() / 2}); }

void camera_test::on_step()
{
    constexpr double zoom_step = 160, frames_across_the_view = 250;
    width_ = std::max(zoom_step, width_ + zoom_step * (wheel_down() - wheel_up()));
    // Tied to the width, so panning feels equally fast at any zoom: 3840 px give 15.36 px a frame.
    move_by(held_direction() * (width_ / frames_across_the_view));
    const double height = width_ * 9 / 16;
    set_camera(x() - width_ / 2, y() - height / 2, width_, height);
}

void camera_test::on_destroy() { camera_jump_to_player(); }
