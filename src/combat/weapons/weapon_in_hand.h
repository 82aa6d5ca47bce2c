#pragma once
// The weapon that the player holds: its current statistics, its sprite and the close-up.

#include "engine/world/instance.h"
#include "items/loot.h"

class player;

void player_step_update_weapon_stats(player& self);                 // once a frame, before the state handler
double player_reload_time(const player& self, const loot& weapon);  // in frames, for any weapon that the player carries
bool player_action_weapon_closeup();                                // true when it started

// The sprite in the player's hands. Its owner steps and draws it.
class class_player_weapon {
public:
    explicit class_player_weapon(const player& owner);

    void func_end_step();
    void func_draw() const;

    point position() const { return {x, y}; }
    void start_closeup();

    bool draw_before_follow = false;  // behind the body
    bool is_visible = true;
    double x = 0, y = 0;
    double image_xscale = 1, image_yscale = 1, image_angle = 0;
    double off_amount = 0, off_dir = 0, off_angle = 0;  // the kick of a shot: px, its direction, degrees
    double off_angle_switching = 0;                     // 0 to 90 and back during a switch

private:
    void follow_aim();
    void turn_in_closeup();
    double advance_closeup();  // how far the weapon is raised, 0 to 1

    const player& follow_id;
    enum class closeup_phase { lift, hold, lower };
    closeup_phase pl_weap_state = closeup_phase::lift;
    int wl_timer = 0;
    double wl_angle_max = 20, wl_off_x_max = 4, wl_off_y_max = 3;
};

// Draws a weapon with its attachments and outline, its grip on `at`; a negative `x_scale` mirrors it.
// NPCs' weapons use it, too.
void draw_held_weapon(
    key weapon, const ref<record>& mods, point at, double x_scale, double y_scale, double angle, double alpha = 1);
