#pragma once
// The mark at the aim point. It shows the weapon's spread, how well the weapon still works at that distance, and whether a wall
// is in the way. While a screen is open, it is the mouse pointer. Its kind is `mouse`.

#include "engine/world/instance.h"

class player;

class crosshair : public instance {
public:
    static constexpr int pointer_frame = 4, aim_frame = 8;

    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override {}  // draws nothing: the inherited one would show the mark in the room as well
    void on_gui_draw() const override;
    void on_gui_end() const override;

    double previous_x = 0, previous_y = 0;   // its position before this frame's step
    bool linea_libera_gun_mouse = true;      // "free line": no wall is between the muzzle and the mark
    double alpha_dot = 1, alpha_factor = 1;  // opacity of the mark for "beyond range", which pulses, and its direction

private:
    void measure_spread(const player& who);
    void draw_spread(point at) const;

    double tick_offset_ = 0;    // pixels from the centre to the lines that show the spread
    double effectiveness_ = 1;  // of a shot at this distance, 0 to 1
    bool beyond_range_ = false;
};

crosshair* the_crosshair();  // null in the menu
