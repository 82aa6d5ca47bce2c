#pragma once
// Decides what the view shows: mostly the player and what lies towards the crosshair.

#include "engine/world/instance.h"

class player;

enum class camera_mode : int { raid_start = 0, player = 1, crystal = 4, weapon_look = 5, end_game = 6 };
enum class close_up_phase : int { zoom_in, hold, zoom_out };

class player_camera : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_timer(int number) override;
    void on_end_step() override;

    // How far the aim has moved the view, in px. A shift at the edge of the room doesn't count.
    double lead_over(const player& who) const;

    camera_mode follow = camera_mode::player;
    close_up_phase wl_state = close_up_phase::zoom_in;
    int wl_timer_avv = 0, wl_timer_look = 0;  // frames of the zoom, and of the hold

private:
    void follow_player(const player& who);
    void follow_train();
    void pan_to(const instance* target, point offset, double share);
    void look_at_weapon(player& who);
    void jump_to(point place);
};

double close_up_ease(double share);  // from 0 to 1: fast at first, and gentle at the end

player_camera* the_camera();  // null in the menu

// These do nothing without a camera.
void camera_set_mode(camera_mode mode);  // a close-up begins with its zoom
bool camera_mode_is(camera_mode mode);
void camera_jump_to_player();  // instead of sliding there
// Kicks the view in the direction of 180 degrees less `direction`. The view returns by itself.
void camera_shake(double amount, double direction);
