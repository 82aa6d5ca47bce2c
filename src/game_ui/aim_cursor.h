#pragma once
// The one place in the room that the player aims at. During play, the game holds the system's pointer in the middle of the
// window and only takes its movement. While a screen is open, the pointer is free and the cursor follows it.

#include "engine/world/instance.h"

// The instance's own position is the raw one, which mouse and stick move; `aa_x` and `aa_y` add the aim assist. The boot screen
// creates the only cursor, which then exists all the time and is awake in the pause too.
class aim_cursor : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_room_start() override;
    void on_timer(int) override;
    void on_begin_step() override;
    void on_end_step() override;
    void on_draw() const override;  // for developers: shows what the aim assist does

    void move_to(point place);  // limited by the clamps below
    void follow_view();         // to be called when the camera's view has jumped

    double aa_x = 0, aa_y = 0;  // the aim point: the raw position, pulled by the aim assist
    bool active = false;        // the pointer has been captured in this room
    double mouse_sensitivity = 1;

    bool clamp_to_window = true, clamp_to_room = false, clamp_to_distance = false, clamp_to_box = false;
    double clamp_to_distance_x = 500, clamp_to_distance_y = 500, clamp_to_distance_radius = 100;
    double clamp_to_box_left = 200, clamp_to_box_right = 800, clamp_to_box_top = 400, clamp_to_box_bottom = 600;

    bool aim_assist_on = true, aim_retract_on = false;
    double aim_assist_precision_distance = 0, aim_assist_precision_amount = 0;
    double aim_assist_radial_angle = 0, aim_assist_radial_amount = 0;
    handle<> assisted;  // the NPC that the assist pulls towards in this frame

private:
    void capture_pointer();
    void follow_pointer();
    point carried_by_view();
    void hand_pointer_to_screen();
    void set_aim_point(point place);
    void assist();
    void assist_precisely();
    void assist_radially(point from);

    rectangle view_last_frame_;
    point window_last_frame_;
    bool on_ui_last_frame_ = false;  // the cursor followed the free pointer
    bool ui_last_frame_ = false;     // a screen took input
};

aim_cursor* the_cursor();  // null before the boot screen has made it

point aim_point();            // with the aim assist; everything that aims reads it. It is up to date from the begin step on
point aim_cursor_position();  // the raw position, without the aim assist

// These do nothing without a cursor.
void move_cursor_relative(double dx, double dy);  // by half of the given distance; the kick of a shot uses it
void move_cursor_room(point place);
void move_cursor_screen(point gui);             // in a GUI of 480 x 270
void move_cursor_room_with_reset(point place);  // also puts the system's pointer into the middle of the window

// True when the cursor is inside an area, given in room pixels. Unlike in `rectangle::contains`, the right edge belongs to it.
bool cursor_inside(const rectangle& area);   // asks for the aim point
bool mouse_over_hud(const rectangle& area);  // asks for the raw position; false while a screen takes input

// True when the aim assist may help against this NPC: only on raids, and only when it is visible and not friendly.
bool enemy_can_be_targeted(const instance& npc);
